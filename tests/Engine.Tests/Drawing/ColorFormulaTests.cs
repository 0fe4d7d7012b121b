/*
 * Checks that ColorFormula.Find turns a lookup picture into a haze and a tone that show nearly the
 * same colours. The lookup is painted with the known Grade, so the expected colours can be
 * calculated without it. Blended goes from unchanged colours at 0 to the full grade at 1.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public sealed class ColorFormulaTests
{
    [Theory]
    [InlineData(1, 1)]
    [InlineData(16, 16)]
    public void A_picture_that_is_no_lookup_changes_no_colours(int width, int height) =>
        Assert.Equal(ColorFormula.OwnColors, ColorFormula.Find(new Picture(width, height)));

    /// <summary>A death without a graphics card: half as much colour, a blue touch, and a haze over what is dark.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.4f)]
    [InlineData(1)]
    public void The_world_is_drawn_in_the_colours_of_a_lookup(float blend)
    {
        var haze = new Vector3(0.2f, 0.1f, 0.3f);
        var lookup = new Picture(256, 16);
        for (int i = 0; i < 256 * 16; i++)
        {
            // The lookup is a row of 16 squares: red grows along each square, green with the rows,
            // blue from square to square. Pixel 291 has red 3, green 1 and blue 2, each of 15.
            Vector3 graded = Grade(new Vector3(i % 16, i / 256, i / 16 % 16) / 15) * 255;
            ReadOnlySpan<byte> pixel = [(byte)MathF.Round(graded.X), (byte)MathF.Round(graded.Y), (byte)MathF.Round(graded.Z), 255];
            pixel.CopyTo(lookup.Pixels.AsSpan(i * 4));
        }

        ColorFormula formula = ColorFormula.Find(lookup).Blended(blend);

        Vector3[] colors = [Vector3.Zero, Vector3.One, new(0.9f, 0.2f, 0.1f), new(0.3f, 0.5f, 0.8f)];
        foreach (Vector3 color in colors)
        {
            Vector3 seen = formula.Haze + ((Vector3.One - formula.Haze) * formula.Tone(color));
            Assert.True(Vector3.Distance(seen, Vector3.Lerp(color, Grade(color), blend)) < 0.01f, $"{color} is shown as {seen}.");
        }

        Vector3 Grade(Vector3 color)
        {
            var grey = new Vector3((color.X + color.Y + color.Z) / 3);
            // Black becomes the haze itself, and white becomes (0.84, 0.91, 1).
            return haze + ((Vector3.One - haze) * Vector3.Lerp(grey, color, 0.5f) * new Vector3(0.8f, 0.9f, 1));
        }
    }
}
