/*
 * Builds a bar 232 units wide for three attackers, lets one frame pass, then walks its texts in
 * order to see that each ends in its number, fits its own place and starts no earlier than the one
 * before it ends.
 */
using System.Text;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Look;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Hud;

public sealed class DamageBarTests
{
    /// <summary>Of three attackers one read "Player…" three times, and no number.</summary>
    [Theory]
    [InlineData("Player 2", "Player 6", "Player 8")]
    [InlineData("Wolfgang_the_3rd", "Al", "MMMMMMMMMMMMMMMM")]
    [InlineData("🦊🦊🦊🦊🦊🦊🦊🦊", "x🦊🦊🦊🦊🦊🦊🦊", "Player 8")]
    public void The_numbers_of_three_attackers_are_read_in_full(params string[] attackers)
    {
        const float width = 232;
        using var test = new TestWorld();
        DamageBar bar = DamageBar.Add(new SceneObject("Screen").With(new Canvas()), Rectangle.At(Corner.Bottom, 0, 0, width, 29));
        bar.ShowShares([(attackers[0], 48), (attackers[1], 9), (attackers[2], 43)], 100, Colors.Tr);
        test.Step();

        float free = 0;
        foreach (var (text, damage) in bar.Owner.GetAllBelow<Text>().Zip(["48", "9", "43"]))
        {
            Assert.EndsWith(" " + damage, text.Value, StringComparison.Ordinal);
            // A fox is two chars, and a cut between them leaves a lone surrogate, which
            // EnumerateRunes gives as ReplacementChar. The x before the foxes shifts the pairs by
            // one, so cuts after an even count of chars show as well.
            Assert.DoesNotContain(Rune.ReplacementChar, text.Value.EnumerateRunes());   // half of a letter
            Assert.True(text.NaturalWidth <= text.Rectangle.SizeDelta.X, $"\"{text.Value}\" is cut.");
            Assert.True(text.Rectangle.Position.X >= free, $"\"{text.Value}\" lies over the name before.");
            free = text.Rectangle.Position.X + text.Rectangle.SizeDelta.X;
        }

        Assert.InRange(free, 0, width + 1);
    }
}
