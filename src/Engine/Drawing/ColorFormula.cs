using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// A lookup of colours as a formula, for renderers that have no graphics card: to work out a colour takes them half as long as to look it up.
/// </summary>
static class ColorFormula
{
    /// <summary>The constant, red, green, blue, their squares, and red × green, green × blue and blue × red.</summary>
    public const int Terms = 10;

    const int Steps = 16;

    /// <summary>Of 255. Nobody sees less.</summary>
    const double LargestError = 2;

    /// <summary>The lookup that leaves all colours as they are.</summary>
    public static Picture OwnColors()
    {
        var lookup = new Picture(Steps * Steps, Steps);
        for (int i = 0; i < Steps * Steps * Steps; i++)
        {
            ReadOnlySpan<int> color = [i % Steps, i / (Steps * Steps), i / Steps % Steps, Steps - 1];
            for (int part = 0; part < 4; part++)
                lookup.Pixels[(i * 4) + part] = (byte)(color[part] * 255 / (Steps - 1));
        }

        return lookup;
    }

    /// <returns>What each term adds to red, green and blue. Null for a lookup that such a formula doesn't describe.</returns>
    public static Vector4[]? Find(Picture lookup)
    {
        if (lookup.Width != Steps * Steps || lookup.Height != Steps)
            return null;

        // The best formula for all colours at once: the method of least squares.
        var sums = new double[Terms, Terms + 3];
        Span<double> terms = stackalloc double[Terms];
        for (int i = 0; i < Steps * Steps * Steps; i++)
        {
            Write(terms, i);
            for (int row = 0; row < Terms; row++)
            {
                for (int column = 0; column < Terms; column++)
                    sums[row, column] += terms[row] * terms[column];
                for (int part = 0; part < 3; part++)
                    sums[row, Terms + part] += terms[row] * lookup.Pixels[(i * 4) + part] / 255;
            }
        }

        Solve(sums);
        var found = new Vector4[Terms];
        for (int row = 0; row < Terms; row++)
            found[row] = new Vector4((float)sums[row, Terms], (float)sums[row, Terms + 1], (float)sums[row, Terms + 2], 0);
        for (int i = 0; i < Steps * Steps * Steps; i++)
        {
            Write(terms, i);
            Vector4 color = default;
            for (int row = 0; row < Terms; row++)
                color += found[row] * (float)terms[row];
            for (int part = 0; part < 3; part++)
            {
                if (Math.Abs((Math.Clamp(color[part], 0, 1) * 255) - lookup.Pixels[(i * 4) + part]) > LargestError)
                    return null;
            }
        }

        return found;
    }

    /// <param name="pixel">Of the lookup: its squares lie side by side.</param>
    static void Write(Span<double> terms, int pixel)
    {
        double red = pixel % Steps / (Steps - 1.0), blue = pixel / Steps % Steps / (Steps - 1.0), green = pixel / (Steps * Steps) / (Steps - 1.0);
        ReadOnlySpan<double> values = [1, red, green, blue, red * red, green * green, blue * blue, red * green, green * blue, blue * red];
        values.CopyTo(terms);
    }

    /// <summary>Turns the left part of the equations into ones on the diagonal; on the right, the answers stand then.</summary>
    static void Solve(double[,] equations)
    {
        int columns = equations.GetLength(1);
        for (int pivot = 0; pivot < Terms; pivot++)
        {
            double share = 1 / equations[pivot, pivot];
            for (int column = pivot; column < columns; column++)
                equations[pivot, column] *= share;
            for (int row = 0; row < Terms; row++)
            {
                double times = row == pivot ? 0 : equations[row, pivot];
                for (int column = pivot; times != 0 && column < columns; column++)
                    equations[row, column] -= times * equations[pivot, column];
            }
        }
    }
}
