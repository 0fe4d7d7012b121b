/*
 * Tests each limit with the values on both sides of it: 129 still gives three bars and 130 two,
 * where a bar counts when its colour is not Colors.Chosen.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Xunit;

namespace Quorvane.Zandrove.Tests.Ui;

public class SignalTests
{
    [Theory]
    [InlineData(129, 3)]
    [InlineData(130, 2)]
    [InlineData(249, 2)]
    [InlineData(250, 1)]
    public void A_line_has_a_bar_less_from_130_and_from_250_milliseconds(int milliseconds, int bars)
    {
        using var ui = new UiFixture();
        SignalView signal = ui.Root.AddSignal("Signal", Rectangle.Fill());
        signal.Show(milliseconds);
        Assert.Equal(bars, signal.Bars.Count(static bar => bar.Color != Colors.Chosen));
    }
}
