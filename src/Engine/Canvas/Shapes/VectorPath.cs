/*
 * Builds outlines from lines, curves and arcs but stores only points, so that Raster has to deal
 * with nothing but straight edges. All contours stand one behind another in points, and starts
 * holds the index at which each begins. MoveTo opens a contour; the other drawing methods go on
 * from pen, add points without repeating the one they start from, and leave pen at their end.
 * Parse drives these methods from text.
 */
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>Lines and curves, kept as straight pieces that are short enough to look round.</summary>
sealed class VectorPath(float flatness = 0.05f)
{
    readonly List<Vector2> points = [];
    readonly List<int> starts = [];
    Vector2 pen;

    /// <summary>The number of separate lines in the path.</summary>
    public int Count => starts.Count;

    /// <summary>
    /// The span looks straight into the list, so it is good only until points are added or removed.
    /// The last contour ends with the list.
    /// </summary>
    public ReadOnlySpan<Vector2> Contour(int index)
    {
        int start = starts[index];
        int end = index + 1 < starts.Count ? starts[index + 1] : points.Count;
        return CollectionsMarshal.AsSpan(points)[start..end];
    }

    /// <summary>
    /// pen keeps its place, so MoveTo has to come next: it sets pen and opens a contour.
    /// </summary>
    public void Clear()
    {
        points.Clear();
        starts.Clear();
    }

    public void MoveTo(Vector2 to)
    {
        // Noted before the point is added, so the index is that of the new point and no contour is
        // empty.
        starts.Add(points.Count);
        points.Add(to);
        pen = to;
    }

    public void LineTo(Vector2 to)
    {
        points.Add(to);
        pen = to;
    }

    public void QuadTo(Vector2 control, Vector2 to)
    {
        Vector2 from = pen;
        // A quarter of this length is how far the middle of the curve lies from the straight line
        // between its ends. From (0, 0) by (10, 20) to (20, 0) that is 10, which gives 15 steps at
        // a flatness of 0.05.
        int steps = Steps((from - (2 * control) + to).Length() / 4);
        for (int i = 1; i <= steps; i++)
        {
            float t = i / (float)steps;
            points.Add(Vector2.Lerp(Vector2.Lerp(from, control, t), Vector2.Lerp(control, to, t), t));
        }

        pen = to;
    }

    public void CubicTo(Vector2 first, Vector2 second, Vector2 to)
    {
        Vector2 from = pen;
        // The greater of the two bends, times 0.75, is an upper limit for the distance between the
        // curve and a single straight line.
        int steps = Steps(MathF.Max((from - (2 * first) + second).Length(), (first - (2 * second) + to).Length()) * 0.75f);
        for (int i = 1; i <= steps; i++)
        {
            float t = i / (float)steps;
            float u = 1 - t;
            points.Add((u * u * u * from) + (3 * u * u * t * first) + (3 * u * t * t * second) + (t * t * t * to));
        }

        pen = to;
    }

    /// <summary>Part of a circle around the pen's way, as in the path notation of vector graphics.</summary>
    public void ArcTo(float radius, bool large, bool clockwise, Vector2 to)
    {
        Vector2 from = pen;
        Vector2 half = (to - from) / 2;
        float reach = half.Length();
        // Without a distance between the ends there is no direction to place the centre by, and
        // the division by reach below would fail.
        if (reach < 1e-5f)
            return;
        // A circle that is too small to touch both ends grows until it just does, which makes a
        // half circle.
        radius = MathF.Max(radius, reach);
        float height = MathF.Sqrt(MathF.Max(0, (radius * radius) - (reach * reach)));
        var side = new Vector2(-half.Y, half.X) / reach;
        // Two circles pass through both ends, and the flags choose one. From (0, 0) to (10, 0)
        // with radius 13, height is 12; the small clockwise arc has its centre at (5, 12), below
        // the line as y runs down.
        Vector2 center = from + half + (side * (large == clockwise ? -height : height));
        float start = MathF.Atan2(from.Y - center.Y, from.X - center.X);
        float sweep = MathF.Atan2(to.Y - center.Y, to.X - center.X) - start;
        // Atan2 may jump by a full turn between the ends. As y runs down, growing angles are
        // clockwise.
        if (clockwise && sweep < 0)
            sweep += MathF.Tau;
        else if (!clockwise && sweep > 0)
            sweep -= MathF.Tau;
        // A piece over the angle a strays from the circle by about radius × a² / 8; solved for a,
        // this gives the greatest angle that keeps to flatness.
        int steps = Math.Max(2, (int)MathF.Ceiling(MathF.Abs(sweep) / MathF.Sqrt(8 * flatness / radius)));
        for (int i = 1; i <= steps; i++)
        {
            float angle = start + (sweep * i / steps);
            points.Add(center + (radius * new Vector2(MathF.Cos(angle), MathF.Sin(angle))));
        }

        pen = to;
    }

    /// <summary>
    /// Shifts the stored points but not pen, so it belongs after the drawing is finished.
    /// </summary>
    public void Move(Vector2 way)
    {
        foreach (ref Vector2 point in CollectionsMarshal.AsSpan(points))
            point += way;
    }

    /// <summary>Leads the line back to where it began.</summary>
    public void Close()
    {
        // Needs an open contour. Stroke draws the last side only if it is stored, so the start is
        // added again unless the pen's line already ended there.
        Vector2 start = points[starts[^1]];
        if (points[^1] != start)
            points.Add(start);
        pen = start;
    }

    /// <summary>Reads the path notation of vector graphics: M L H V C Q A Z, lower case for relative values; arcs are parts of circles.</summary>
    public static VectorPath Parse(string text, float flatness = 0.05f)
    {
        var path = new VectorPath(flatness);
        int at = 0;
        char command = 'M';
        while (SkipBlanks(text, ref at))
        {
            if (char.IsAsciiLetter(text[at]))
                command = text[at++];
            // Taken once before the points are read, so all points of a relative curve count from
            // where the curve begins.
            Vector2 origin = char.IsAsciiLetterLower(command) ? path.pen : default;
            switch (char.ToUpperInvariant(command))
            {
                case 'M':
                    path.MoveTo(origin + Point());
                    // Further pairs of numbers after a move are lines.
                    command = command == 'm' ? 'l' : 'L';
                    break;
                case 'L': path.LineTo(origin + Point()); break;
                case 'H': path.LineTo(new Vector2(origin.X + Number(), path.pen.Y)); break;
                case 'V': path.LineTo(new Vector2(path.pen.X, origin.Y + Number())); break;
                case 'Q': path.QuadTo(origin + Point(), origin + Point()); break;
                case 'C': path.CubicTo(origin + Point(), origin + Point(), origin + Point()); break;
                case 'A':
                    float radius = Number();
                    // The second radius and the rotation are read only to get past them. The flags
                    // are read as numbers too, so they must be separated.
                    Number();
                    Number();
                    path.ArcTo(radius, Number() != 0, Number() != 0, origin + Point());
                    break;
                case 'Z': path.Close(); break;
                default: throw new FormatException($"\"{command}\" at {at} is no path command: {text}");
            }
        }

        return path;

        Vector2 Point() => new(Number(), Number());

        float Number()
        {
            SkipBlanks(text, ref at);
            int start = at;
            if (at < text.Length && text[at] is '-' or '+')
                at++;
            // A second dot or a sign ends the number: "1.5.5-2" gives 1.5, 0.5 and -2. Exponents
            // aren't read. Where no digit stands, parsing fails and the exception names the place.
            bool hasDot = false;
            while (at < text.Length && (char.IsAsciiDigit(text[at]) || (text[at] == '.' && !hasDot)))
                hasDot |= text[at++] == '.';
            return float.TryParse(text.AsSpan(start, at - start), NumberStyles.Float, CultureInfo.InvariantCulture, out float value)
                ? value
                : throw new FormatException($"A number is missing at {start}: {text}");
        }
    }

    static bool SkipBlanks(string text, ref int at)
    {
        while (at < text.Length && text[at] is ' ' or ',' or '\n')
            at++;
        return at < text.Length;
    }

    /// <summary>
    /// Splitting a curve into n pieces divides its distance from the straight lines by n², hence
    /// the root. Above 64 pieces, flatness is no longer kept.
    /// </summary>
    int Steps(float bend) => Math.Clamp((int)MathF.Ceiling(MathF.Sqrt(bend / flatness)), 1, 64);
}
