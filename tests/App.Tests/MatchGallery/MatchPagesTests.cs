using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MatchGallery;

/// <summary>The screens of a match as their visitors use them.</summary>
public class MatchPagesTests
{
    static TestScreen Open(string page)
    {
        var screen = new TestScreen($"Gallery {page}");
        screen.Until(() => screen.World.FindComponent<GameView>() != null, 5);
        screen.Step(30);
        return screen;
    }

    [Theory]
    [InlineData("Parts")]
    [InlineData("Scope")]
    [InlineData("Sight")]
    [InlineData("Fingers")]
    [InlineData("Killer")]
    [InlineData("Arms race")]
    [InlineData("Pause")]
    public void Every_page_opens_without_errors(string page)
    {
        using TestScreen screen = Open(page);
        screen.World.Canvases.Paint();
    }

    [Fact]
    public void One_click_buys_what_the_player_can_pay_and_does_not_have()
    {
        using TestScreen screen = Open("Shop");
        screen.Click("Rifles");
        Assert.True(screen.Shows("Point at a weapon to see what it can do"), "There are no details yet.");
        screen.Click("AKR12");
        Assert.False(screen.Shows("Point at a weapon to see what it can do"), "Its details are shown.");
        Assert.True(screen.Shows("$950"), "3450 less 2500 are left.");
        screen.Click("AKR12");
        Assert.True(screen.Shows("$950"), "Nobody pays twice.");
        screen.Click("AWM");
        Assert.True(screen.Shows("$950"), "It is too dear.");
        Assert.True(screen.Shows("$4400"), "But one may look at it.");
        screen.Strike(Key.Escape);
        Assert.Null(screen.World.FindComponent<WeaponBuyView>());
    }

    [Fact]
    public void A_fourth_kill_takes_the_place_of_the_oldest_and_all_are_gone_after_three_seconds()
    {
        using TestScreen screen = Open("Fight");
        screen.Click("Kill feed");
        Assert.Equal(3, CountLines());
        screen.Click("Kill feed");
        Assert.Equal(3, CountLines());
        screen.Step(60 * 4);
        Assert.Equal(0, CountLines());

        int CountLines() => screen.World.FindComponents<KillLogItemView>().Count(line => line.IsRunning);
    }
}
