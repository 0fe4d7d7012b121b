/*
 * Measures the colours of the health field as a player would see them. GroundOf lays the half
 * transparent field on the dock and the dock on white, and Contrast compares two such colours by
 * their brightness. ShowVitals gets the seconds that have passed, so the tests drive the flash of
 * a hit themselves, without stepping the world.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Hud;

public sealed class PlayerStatsViewTests
{
    /// <summary>White figures stood on pale grey just when everybody looks at them.</summary>
    [Fact]
    public void A_hit_is_seen_and_the_number_is_read_in_every_frame_of_it()
    {
        // The ratio that WCAG asks for text of usual size at level AA.
        const double readable = 4.5;
        using var ui = new UiFixture();
        PlayerStatsView vitals = PlayerStatsView.Add(ui.Root);
        SceneObject field = vitals.Owner.FindBelow("Health")!;
        Text number = field.FindBelow("Number")!.Require<Text>();
        vitals.ShowVitals(100, 100);
        Color atRest = Ground();
        vitals.ShowVitals(60, 100, 1 / 60f);
        Assert.True(Contrast(Ground(), atRest) > 1.5, "Nobody notices the hit.");
        for (int frame = 0; frame < 30; frame++)
        {
            Assert.True(Contrast(number.Color, Ground()) > readable, $"{number.Color} on {Ground()} in frame {frame}");
            vitals.ShowVitals(60, 100, 1 / 60f);
        }

        // The flash must be over after these 31 frames, about half a second, and 60 of 100 alone
        // must not tint the field.
        Assert.Equal(atRest, Ground());

        Color Ground() => GroundOf(field);
    }

    /// <summary>With 23 of 100 left, the field looked as if all were well.</summary>
    [Fact]
    public void The_field_warns_before_little_is_left()
    {
        using var ui = new UiFixture();
        PlayerStatsView vitals = PlayerStatsView.Add(ui.Root);
        SceneObject field = vitals.Owner.FindBelow("Health")!;
        // Health falls from value to value, and a fall makes the field flash. The second call,
        // with health unchanged, gives the flash time to end, so that the lasting tint is
        // measured.
        int[] reds = [.. new[] { 100, 45, 23, 20 }.Select(health =>
        {
            vitals.ShowVitals(health, 100, seconds: 1);
            vitals.ShowVitals(health, 100, seconds: 1);
            return GroundOf(field).R - GroundOf(field).G;
        })];
        Assert.True(reds[0] < reds[1] - 20 && reds[1] < reds[2] - 20 && reds[2] < reds[3] - 20, string.Join(", ", reds));
    }

    /// <summary>Before snow, which shines through the dock.</summary>
    static Color GroundOf(SceneObject field) => Lay(field.Require<Image>().Color, Lay(Colors.Dock, Color.White));

    /// <summary>
    /// The alpha of the upper colour becomes its weight: 51 of 255 gives a fifth of it.
    /// </summary>
    static Color Lay(Color above, Color below) => Color.Blend(below, above.WithAlpha(1), above.A / 255f);

    /// <summary>From 1 to 21, as guidelines for readable text measure it.</summary>
    static double Contrast(Color one, Color other)
    {
        double a = Brightness(one), b = Brightness(other);
        // White on black gives 1.05 / 0.05 = 21, and equal colours give 1, whichever comes first.
        return (Math.Max(a, b) + 0.05) / (Math.Min(a, b) + 0.05);
    }

    static double Brightness(Color color) => (0.2126 * Linear(color.R)) + (0.7152 * Linear(color.G)) + (0.0722 * Linear(color.B));

    /// <summary>
    /// Undoes the sRGB curve, which is a straight line for the darkest values.
    /// </summary>
    static double Linear(byte part) => part <= 10 ? part / 255.0 / 12.92 : Math.Pow(((part / 255.0) + 0.055) / 1.055, 2.4);
}
