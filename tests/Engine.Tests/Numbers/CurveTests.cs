/*
 * Pins down how a Curve is evaluated inside and outside its points, and that reading one from JSON
 * refuses points whose x goes back.
 */
using System.Numerics;
using System.Text;
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class CurveTests
{
    [Theory]
    [InlineData(CurveWrap.Hold, 1.25f, 1)]
    [InlineData(CurveWrap.Hold, -3, 0)]
    [InlineData(CurveWrap.Repeat, 1.25f, 0.25f)]
    [InlineData(CurveWrap.Repeat, -0.25f, 0.75f)]
    [InlineData(CurveWrap.Mirror, 1.25f, 0.75f)]
    [InlineData(CurveWrap.Mirror, -0.25f, 0.25f)]
    public void Beyond_its_ends_a_curve_does_what_its_wrap_says(CurveWrap wrap, float time, float value)
    {
        // The line's value equals its time, so each expected value is the wrapped time itself:
        // 1.25 repeats as 0.25 and mirrors as 2 - 1.25 = 0.75.
        Curve line = Curve.Line(new Vector2(0, 0), new Vector2(1, 1)) with { Wrap = wrap };
        Assert.Equal(value, line.Evaluate(time), 4);
    }

    [Fact]
    public void A_smooth_curve_meets_its_points_and_stays_between_them()
    {
        // The steep rise to 1 followed by a level stretch is where a smooth curve with careless
        // tangents would overshoot.
        var curve = new Curve { Points = [new(0, 0), new(0.1f, 1), new(0.8f, 1), new(1, 0.2f)] };
        foreach (Vector2 point in curve.Points)
            Assert.Equal(point.Y, curve.Evaluate(point.X), 5);
        for (float time = 0; time < 1; time += 0.01f)
            Assert.InRange(curve.Evaluate(time), -1e-5f, 1 + 1e-5f);
    }

    [Fact]
    public void Points_out_of_order_are_refused()
    {
        byte[] json = Encoding.UTF8.GetBytes("""{ "points": [[0, 0], [1, 1], [0.5, 2]] }""");
        var error = Assert.Throws<AssetException>(() => DataFile.Parse<Curve>(json, "curve.json"));
        Assert.Contains("[0.5, 2] comes too late", error.Message, StringComparison.Ordinal);
    }
}
