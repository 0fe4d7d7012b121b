using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// What a lookup does to colours, as far as it can be done while the world is drawn: a renderer without a graphics card would take half as
/// long again to change them afterwards.
/// </summary>
/// <param name="Tones">Multiplies the colours of things, as the screen shows them.</param>
/// <param name="Haze">Lies over the whole picture then: so bright is what was black.</param>
readonly record struct ColorFormula(Matrix4x4 Tones, Vector3 Haze)
{
    const int Steps = 16;

    public static ColorFormula OwnColors { get; } = new(Matrix4x4.Identity, Vector3.Zero);

    /// <summary>
    /// The best formula for all colours of the lookup at once: the method of least squares. A picture that is no lookup, as one that can't be
    /// read, changes nothing.
    /// </summary>
    public static ColorFormula Find(Picture lookup)
    {
        if (lookup is not { Width: Steps * Steps, Height: Steps })
            return OwnColors;
        ReadOnlySpan<byte> pixels = lookup.Pixels;
        var haze = new Vector3(pixels[0], pixels[1], pixels[2]) / 255;
        Vector3 brighter = Above(haze);
        Matrix4x4 squares = default, products = default;
        for (int i = 0; i < Steps * Steps * Steps; i++)
        {
            // Its squares lie side by side: blue grows from one to the next.
            var own = new Vector3(i % Steps, i / (Steps * Steps), i / Steps % Steps) / (Steps - 1);
            Vector3 graded = ((new Vector3(pixels[i * 4], pixels[(i * 4) + 1], pixels[(i * 4) + 2]) / 255) - haze) / brighter;
            squares += Product(own, own);
            products += Product(own, graded);
        }

        squares.M44 = 1;
        return Matrix4x4.Invert(squares, out Matrix4x4 inverse) ? new(inverse * products, haze) : OwnColors;
    }

    /// <summary>Between a picture's own colours (0) and those of the formula (1).</summary>
    public ColorFormula Blended(float share)
    {
        Vector3 haze = Haze * share, brighter = Above(haze);
        return new((Tones * Matrix4x4.CreateScale(Above(Haze) * share / brighter)) + Matrix4x4.CreateScale(new Vector3(1 - share) / brighter), haze);
    }

    /// <summary>The tones of a colour as the screen shows it.</summary>
    public Vector3 Tone(Vector3 color) => Vector3.Max(Vector3.TransformNormal(color, Tones), Vector3.Zero);

    /// <summary>How much brighter a colour can still be.</summary>
    static Vector3 Above(Vector3 haze) => Vector3.Max(Vector3.One - haze, new Vector3(1 / 255f));

    static Matrix4x4 Product(Vector3 rows, Vector3 columns) =>
        new(rows.X * columns.X, rows.X * columns.Y, rows.X * columns.Z, 0,
            rows.Y * columns.X, rows.Y * columns.Y, rows.Y * columns.Z, 0,
            rows.Z * columns.X, rows.Z * columns.Y, rows.Z * columns.Z, 0,
            0, 0, 0, 0);
}
