using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Shapes that are rasterised into the atlas at the size at which they are shown.</summary>
public sealed partial class Painter
{
    /// <summary>Larger shapes are drawn enlarged, so that they fit into the atlas.</summary>
    const int LargestCorner = 480;

    /// <summary>Pixels. Lines with so large a bow are drawn in strips, each roughly so high.</summary>
    const int LargeBow = 24, BowStrip = 12;

    readonly VectorPath scaledPath = new();

    internal void Rounded(Area area, float radius, float outline, float blur, Color color)
    {
        PixelArea to = ToPixels(area);
        int blurPixels = (int)MathF.Ceiling(blur * Scale);
        if (blurPixels > 0)
            to = new PixelArea(to.Left - blurPixels, to.Top - blurPixels, to.Right + blurPixels, to.Bottom + blurPixels);
        float shorter = MathF.Floor(MathF.Min(to.Width, to.Height) + 0.01f);
        float round = MathF.Min(MathF.Round(radius * Scale * 4) / 4, (shorter / 2) - blurPixels);
        float line = outline == 0 ? 0 : MathF.Max(1, MathF.Round(outline * Scale * 4) / 4);
        if (round < 0.25f && line == 0 && blurPixels == 0)
        {
            Quad(to, new PixelArea(2, 2, 2, 2), PictureSource.Atlas(0), color);
            return;
        }

        // Corners of this many pixels and one row between them, which is stretched.
        int corner = Math.Min((int)MathF.Ceiling(MathF.Max(round, line)) + (2 * blurPixels), (int)shorter / 2);
        int shown = corner;
        if (corner > LargestCorner)
        {
            float part = LargestCorner / (float)corner;
            (corner, round, line, blurPixels) = (LargestCorner, round * part, line * part, (int)(blurPixels * part));
        }

        var key = new ShapeKey(typeof(RoundedShape), (int)(round * 4) | (corner << 16), (int)(line * 4) | (blurPixels << 16));
        if (!Atlas.TryFind(key, out ShapePlace place))
        {
            RasterizeRounded((corner * 2) + 1, round, line, blurPixels);
            place = Atlas.Add(key, raster, 0, 0);
        }

        if (place.Width == 0)
            return;
        Span<float> toX = [to.Left, to.Left + shown, to.Right - shown, to.Right];
        Span<float> toY = [to.Top, to.Top + shown, to.Bottom - shown, to.Bottom];

        // The stretched row is read in its middle, where its neighbours don't shine through.
        float middleX = place.X + corner + 0.5f, middleY = place.Y + corner + 0.5f;
        Span<float> fromX = [place.X, place.X + corner, middleX, middleX, place.X + corner + 1, place.X + place.Width];
        Span<float> fromY = [place.Y, place.Y + corner, middleY, middleY, place.Y + corner + 1, place.Y + place.Height];
        PictureSource source = PictureSource.Atlas(place.Page);
        bool isLargeBow = line > 0 && blurPixels == 0 && shown == corner && round >= LargeBow;
        for (int y = 0; y < 3; y++)
        {
            for (int x = 0; x < 3; x++)
            {
                if (x == 1 && y == 1 && line > 0)
                    continue;
                var part = new PixelArea(toX[x], toY[y], toX[x + 1], toY[y + 1]);
                var read = new PixelArea(fromX[x * 2], fromY[y * 2], fromX[(x * 2) + 1], fromY[(y * 2) + 1]);
                if (x != 1 && y != 1 && isLargeBow)
                    LineCorner(part, read, round, line, x == 0, y == 0, source, color);
                else
                    Quad(part, read, source, color);
            }
        }
    }

    /// <summary>A corner of an outline, in strips that leave out what is empty on both sides of its bow.</summary>
    /// <param name="to">As large as what is read.</param>
    /// <param name="read">Its place in the atlas.</param>
    /// <param name="round">The bow's radius in pixels.</param>
    /// <param name="line">Its width.</param>
    /// <param name="isLeft">On which side the corner is.</param>
    /// <param name="isTop">At which end.</param>
    /// <param name="source">The atlas.</param>
    /// <param name="color">Of the line.</param>
    void LineCorner(in PixelArea to, in PixelArea read, float round, float line, bool isLeft, bool isTop, in PictureSource source, Color color)
    {
        int strips = (int)(to.Height / BowStrip) + 1;
        float from = 0;
        for (int i = 1; i <= strips; i++)
        {
            float end = i == strips ? to.Height : MathF.Ceiling(to.Height * (1 - MathF.Cos(i * MathF.PI / 2 / strips)));
            float outer = MathF.Max(MathF.Floor(InsetOfBow(round, round - end)) - 1, 0);
            float inner = MathF.Min(MathF.Ceiling(InsetOfBow(round - line, round - from) + line) + 1, to.Width);
            var offset = new PixelArea(isLeft ? outer : to.Width - inner, isTop ? from : to.Height - end, isLeft ? inner : to.Width - outer, isTop ? end : to.Height - from);
            Quad(Move(offset, to), Move(offset, read), source, color);
            from = end;
        }

        static PixelArea Move(in PixelArea part, in PixelArea whole) =>
            new(whole.Left + part.Left, whole.Top + part.Top, whole.Left + part.Right, whole.Top + part.Bottom);
    }

    /// <summary>How far a quarter of a circle is from the side that it touches, so far from its middle. Beyond its end, nothing is nearer.</summary>
    static float InsetOfBow(float radius, float up) => up >= radius ? float.PositiveInfinity : radius - MathF.Sqrt((radius * radius) - (MathF.Max(up, 0) * MathF.Max(up, 0)));

    internal void Icon(Icon icon, Area area, Color color)
    {
        float size = MathF.Min(area.Width, area.Height);
        float sharp = MathF.Min(SharpScale(), 2 * LargestCorner / size);
        int pixels = Math.Max(1, (int)MathF.Round(size * sharp));
        var key = new ShapeKey(icon, 0, pixels);
        if (!Atlas.TryFind(key, out ShapePlace place))
        {
            RasterizeIcon(icon, pixels);
            place = Atlas.Add(key, raster, 0, 0);
        }

        float shown = pixels * Scale / sharp;
        Vector2 center = ToLocalPixel(area.Center);
        float left = Snap(center.X - (shown / 2)), top = Snap(center.Y - (shown / 2));
        Quad(
            new PixelArea(left, top, left + shown, top + shown),
            new PixelArea(place.X, place.Y, place.X + place.Width, place.Y + place.Height),
            PictureSource.Atlas(place.Page),
            color);
    }

    /// <summary>
    /// Pixels in a unit for rasterising. An element that grows or shrinks for a moment is drawn from few sizes instead of
    /// filling the atlas with one for each frame.
    /// </summary>
    float SharpScale()
    {
        float ratio = Scale / canvasScale;
        if (MathF.Abs(ratio - 1) < 0.002f || ratio == 0)
            return canvasScale;
        float step = ratio <= 1 ? 1 : ratio <= 1.5f ? 1.5f : MathF.Ceiling(ratio);
        return canvasScale * step;
    }

    void RasterizeRounded(int size, float radius, float line, int blur)
    {
        raster.Begin(size, size);
        Span<float> coverage = raster.Coverage;
        float half = (size / 2f) - blur;
        for (int y = 0; y < size; y++)
        {
            for (int x = 0; x < size; x++)
            {
                float dx = MathF.Abs(x + 0.5f - (size / 2f)) - half + radius;
                float dy = MathF.Abs(y + 0.5f - (size / 2f)) - half + radius;
                float distance = new Vector2(MathF.Max(dx, 0), MathF.Max(dy, 0)).Length() + MathF.Min(MathF.Max(dx, dy), 0) - radius;
                float inside = Math.Clamp(0.5f - distance, 0, 1);
                if (blur > 0)
                {
                    float depth = Math.Clamp((blur - distance) / (2 * blur), 0, 1);
                    inside = depth * depth * (3 - (2 * depth));
                }
                else if (line > 0)
                {
                    inside -= Math.Clamp(0.5f - distance - line, 0, 1);
                }

                coverage[(y * size) + x] = inside;
            }
        }
    }

    void RasterizeIcon(Icon icon, int pixels)
    {
        float scale = pixels / Quorvane.Engine.Icon.Grid;
        VectorPath path = VectorPath.Parse(icon.Path, 0.1f / scale);
        scaledPath.Clear();
        for (int i = 0; i < path.Count; i++)
        {
            ReadOnlySpan<Vector2> points = path.Contour(i);
            scaledPath.MoveTo(points[0] * scale);
            foreach (Vector2 point in points[1..])
                scaledPath.LineTo(point * scale);
        }

        raster.Begin(pixels, pixels);
        if (icon.Stroke > 0)
            raster.Stroke(scaledPath, MathF.Max(1, icon.Stroke * scale));
        else
            raster.Fill(scaledPath);
    }
}
