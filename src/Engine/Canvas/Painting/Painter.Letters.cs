using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Letters: each is rasterised for the size and the part of a pixel at which it stands.</summary>
public sealed partial class Painter
{
    /// <summary>Above this size in pixels a quarter of a pixel can't be seen, and edges need no help.</summary>
    const float LargeText = 36;
    const int Phases = 4;

    /// <summary>Larger letters are drawn enlarged, so that they fit into the atlas.</summary>
    const float LargestText = 600;

    readonly VectorPath glyphPath = new(6);
    readonly VectorPath letterPath = new();

    /// <summary>Draws one letter with its pen at a point of the element.</summary>
    internal void Letter(FontFace face, int glyph, float size, Vector2 pen, Color color)
    {
        if (!TryColor(color, out Color faded))
            return;
        float sharp = MathF.Min(SharpScale(), LargestText / size);
        float pixels = MathF.Round(size * sharp * 8) / 8;
        Vector2 at = ToLocalPixel(pen);
        float baseline = Snap(at.Y);
        int phase = 0;
        float column = at.X;
        if (IsUpright && sharp == Scale)
        {
            column = MathF.Floor(at.X);
            phase = (int)(((at.X - column) * Phases) + 0.5f);
            if (pixels > LargeText)
                phase = phase >= Phases / 2 ? Phases : 0;
            if (phase == Phases)
            {
                phase = 0;
                column++;
            }
        }

        var key = new ShapeKey(face, glyph | (phase << 20), (int)(pixels * 8));
        if (!Atlas.TryFind(key, out ShapePlace place))
            place = RasterizeLetter(key, face, glyph, pixels, phase / (float)Phases);
        if (place.Width == 0)
            return;
        float shown = Scale / sharp;
        float left = column + (place.OffsetX * shown), top = baseline + (place.OffsetY * shown);
        Quad(
            new PixelArea(left, top, left + (place.Width * shown), top + (place.Height * shown)),
            new PixelArea(place.X, place.Y, place.X + place.Width, place.Y + place.Height),
            PictureSource.Atlas(place.Page),
            faded);
    }

    ShapePlace RasterizeLetter(in ShapeKey key, FontFace face, int glyph, float pixels, float shift)
    {
        glyphPath.Clear();
        face.AddOutline(glyph, glyphPath);
        if (glyphPath.Count == 0)
        {
            raster.Begin(0, 0);
            return Atlas.Add(key, raster, 0, 0);
        }

        float scale = pixels / face.UnitsPerEm;
        var fit = new VerticalFit(face, pixels, isOn: pixels <= LargeText && !face.IsForeign(glyph));
        letterPath.Clear();
        Vector2 least = new(float.MaxValue), greatest = new(float.MinValue);
        for (int i = 0; i < glyphPath.Count; i++)
        {
            ReadOnlySpan<Vector2> points = glyphPath.Contour(i);
            for (int k = 0; k < points.Length; k++)
            {
                var point = new Vector2((points[k].X * scale) + shift, -fit.Apply(points[k].Y * scale));
                least = Vector2.Min(least, point);
                greatest = Vector2.Max(greatest, point);
                if (k == 0)
                    letterPath.MoveTo(point);
                else
                    letterPath.LineTo(point);
            }
        }

        int left = (int)MathF.Floor(least.X), top = (int)MathF.Floor(least.Y);
        raster.Begin((int)MathF.Ceiling(greatest.X) - left, (int)MathF.Ceiling(greatest.Y) - top);
        letterPath.Move(new Vector2(-left, -top));
        raster.Fill(letterPath);
        return Atlas.Add(key, raster, left, top);
    }

    /// <summary>
    /// Moves the heights at which small and capital letters end onto whole pixels, and flattens the round letters that
    /// reach a little beyond them. Without it small text looks blurred at its upper edge.
    /// </summary>
    readonly struct VerticalFit
    {
        const float Overshoot = 0.02f;
        const float Kept = 0.25f;

        readonly float over, small, smallFitted, capital, capitalFitted;

        public VerticalFit(FontFace face, float pixels, bool isOn)
        {
            over = isOn ? Overshoot * pixels : 0;
            small = face.XHeight * pixels;
            capital = face.CapHeight * pixels;
            smallFitted = isOn ? MathF.Max(1, MathF.Round(small)) : small;
            capitalFitted = isOn ? MathF.Max(smallFitted + 1, MathF.Round(capital)) : capital;
        }

        public float Apply(float y)
        {
            if (y < -over)
                return y + (over * (1 - Kept));
            if (y < 0)
                return y * Kept;
            if (y < small)
                return y / small * smallFitted;
            float flat = over * Kept;
            if (y < small + over)
                return smallFitted + ((y - small) * Kept);
            if (y < capital)
                return smallFitted + flat + ((y - small - over) / (capital - small - over) * (capitalFitted - smallFitted - flat));
            return y < capital + over ? capitalFitted + ((y - capital) * Kept) : capitalFitted + flat + y - capital - over;
        }
    }
}
