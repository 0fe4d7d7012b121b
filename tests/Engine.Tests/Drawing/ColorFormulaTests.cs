using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public sealed class ColorFormulaTests
{
    [Fact]
    public void A_formula_gives_the_colours_of_its_lookup()
    {
        Picture lookup = ColorFormula.OwnColors();
        for (int i = 0; i < lookup.Pixels.Length; i += 4)
        {
            // Dark colours turn blue, and light ones fade.
            int grey = (lookup.Pixels[i] + lookup.Pixels[i + 1] + lookup.Pixels[i + 2]) / 3;
            lookup.Pixels[i] = (byte)((lookup.Pixels[i] + grey) / 2);
            lookup.Pixels[i + 2] = (byte)(lookup.Pixels[i + 2] + ((255 - lookup.Pixels[i + 2]) * (255 - grey) / 1020));
        }

        Vector4[] formula = ColorFormula.Find(lookup)!;

        // Red 3, green 12 and blue 7 of 15.
        var (r, g, b) = (3 / 15f, 12 / 15f, 7 / 15f);
        float[] terms = [1, r, g, b, r * r, g * g, b * b, r * g, g * b, b * r];
        Vector4 color = Enumerable.Range(0, ColorFormula.Terms).Aggregate(Vector4.Zero, (sum, i) => sum + (formula[i] * terms[i]));
        int at = ((12 * 256) + (7 * 16) + 3) * 4;
        for (int part = 0; part < 3; part++)
            Assert.Equal(lookup.Pixels[at + part], color[part] * 255, 2f);
    }

    [Fact]
    public void A_lookup_without_a_formula_stays_a_lookup()
    {
        Picture lookup = ColorFormula.OwnColors();
        lookup.Pixels[2000] ^= 64;
        Assert.Null(ColorFormula.Find(lookup));
    }
}
