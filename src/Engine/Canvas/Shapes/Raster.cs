/*
 * Computes smooth-edged coverage for filled and stroked paths, with buffers that serve one shape
 * after another. Begin sets the size and empties the result, then Fill and Stroke may follow in
 * any order, and Coverage shows what they left. Both keep the greater of the old and the new value
 * of a pixel, so overlapping parts don't add up. Fill lets AddEdge collect signed changes in sums
 * and adds them up along each row, while Stroke goes by the distance of pixels from each line.
 */
using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Turns shapes into coverage: for each pixel, how much of it lies inside. Rows run from the top.</summary>
sealed class Raster
{
    float[] sums = new float[4096];
    float[] coverage = new float[4096];

    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>From 0 to 1 for each pixel, row after row.</summary>
    public Span<float> Coverage => coverage.AsSpan(0, Width * Height);

    public void Begin(int width, int height)
    {
        Width = width;
        Height = height;
        int size = (width * height) + 2;
        // Both buffers have the same length, so one test is enough. Growing replaces the arrays: a
        // span taken from Coverage before no longer shows the current shape.
        if (sums.Length < size)
        {
            Array.Resize(ref sums, size);
            Array.Resize(ref coverage, size);
        }

        Array.Clear(coverage, 0, size);
    }

    /// <summary>Fills a path whose points are pixels, y down. Exact areas, so small letters keep their weight.</summary>
    public void Fill(VectorPath path)
    {
        Array.Clear(sums, 0, (Width * Height) + 2);
        for (int contour = 0; contour < path.Count; contour++)
        {
            ReadOnlySpan<Vector2> points = path.Contour(contour);
            for (int i = 1; i < points.Length; i++)
                AddEdge(points[i - 1], points[i]);
            // Only a closed outline brings the sum of a row back to 0 behind the shape. If the
            // path is closed already, this edge has no height and AddEdge drops it.
            AddEdge(points[^1], points[0]);
        }

        for (int y = 0; y < Height; y++)
        {
            float sum = 0;
            for (int i = y * Width; i < (y + 1) * Width; i++)
            {
                sum += sums[i];
                // Contours that run the same way add up and are cut at 1. An inner one that runs
                // the other way brings the sum back to 0, which leaves a hole.
                coverage[i] = MathF.Max(coverage[i], MathF.Min(1, MathF.Abs(sum)));
            }
        }
    }

    /// <summary>Draws a path with a round pen.</summary>
    public void Stroke(VectorPath path, float width)
    {
        float reach = width / 2;
        for (int contour = 0; contour < path.Count; contour++)
        {
            ReadOnlySpan<Vector2> points = path.Contour(contour);
            // A contour of one point still gives one round dot. The end isn't joined to the start
            // here.
            for (int i = 0; i < Math.Max(1, points.Length - 1); i++)
                StrokeLine(points[i], points[Math.Min(i + 1, points.Length - 1)], reach);
        }
    }

    void StrokeLine(Vector2 from, Vector2 to, float reach)
    {
        Vector2 least = Vector2.Min(from, to) - new Vector2(reach + 1);
        Vector2 greatest = Vector2.Max(from, to) + new Vector2(reach + 1);
        Vector2 way = to - from;
        float length = way.LengthSquared();
        for (int y = Math.Max(0, (int)least.Y); y < Math.Min(Height, (int)greatest.Y + 1); y++)
        {
            for (int x = Math.Max(0, (int)least.X); x < Math.Min(Width, (int)greatest.X + 1); x++)
            {
                var pixel = new Vector2(x + 0.5f, y + 0.5f);
                // As length is squared, this is the share of the way at which the line is nearest
                // to the pixel. Limiting it to 0 to 1 makes the ends round.
                float along = length == 0 ? 0 : Math.Clamp(Vector2.Dot(pixel - from, way) / length, 0, 1);
                // With a reach of 1, a pixel centre 0.5 from the line gets 1, at 1 it gets 0.5,
                // and from 1.5 on 0.
                float inside = reach + 0.5f - Vector2.Distance(pixel, from + (way * along));
                ref float place = ref coverage[(y * Width) + x];
                place = MathF.Max(place, Math.Clamp(inside, 0, 1));
            }
        }
    }

    /// <summary>
    /// Adds what an edge changes in each row: summed up from the left, the changes give the covered area of every pixel.
    /// </summary>
    void AddEdge(Vector2 from, Vector2 to)
    {
        if (from.Y == to.Y)
            return;
        float direction = 1;
        if (from.Y > to.Y)
        {
            (from, to) = (to, from);
            direction = -1;
        }

        float slope = (to.X - from.X) / (to.Y - from.Y);
        float x = from.X;
        // Skips what lies above the first row: x moves to where the edge enters it.
        if (from.Y < 0)
            x -= from.Y * slope;
        int last = Math.Min(Height, (int)MathF.Ceiling(to.Y));
        for (int y = Math.Max(0, (int)from.Y); y < last; y++)
        {
            int row = y * Width;
            float height = MathF.Min(y + 1, to.Y) - MathF.Max(y, from.Y);
            float nextX = x + (slope * height);
            float area = height * direction;
            (float left, float right) = x < nextX ? (x, nextX) : (nextX, x);
            // An edge left of the raster counts from column 0 on, so a shape that is cut off there
            // stays filled.
            left = Math.Clamp(left, 0, Width);
            right = Math.Clamp(right, 0, Width);
            int first = (int)left;
            int end = (int)MathF.Ceiling(right);
            if (end <= first + 1)
            {
                // Within one column the mean position decides: from 2.25 to 2.75 over a full row,
                // columns 2 and 3 get 0.5 each, so the sum is 0.5, then 1.
                float middle = (left + right) / 2 - first;
                Add(row, first, area * (1 - middle));
                Add(row, first + 1, area * middle);
            }
            else
            {
                // The edge crosses several pixels of this row.
                float part = 1 / (right - left);
                // The first and last pixel are covered by triangles. From 0.5 to 2.5 over a full
                // row, part is 0.5, start and finish are 0.0625, and the sums become 0.0625, 0.5,
                // 0.9375 and 1.
                float inFirst = 1 - (left - first);
                float start = 0.5f * part * inFirst * inFirst;
                float inLast = right - end + 1;
                float finish = 0.5f * part * inLast * inLast;
                Add(row, first, area * start);
                if (end == first + 2)
                {
                    Add(row, first + 1, area * (1 - start - finish));
                }
                else
                {
                    // second and before are running totals, after the second pixel and after the
                    // last but one; what is added is the difference to the total so far.
                    float second = part * (1.5f - (left - first));
                    Add(row, first + 1, area * (second - start));
                    for (int i = first + 2; i < end - 1; i++)
                        Add(row, i, area * part);
                    float before = second + ((end - first - 3) * part);
                    Add(row, end - 1, area * (1 - before - finish));
                }

                Add(row, end, area * finish);
            }

            x = nextX;
        }
    }

    void Add(int row, int x, float value)
    {
        // What begins right of the last pixel covers nothing.
        if (x < Width)
            sums[row + x] += value;
    }
}
