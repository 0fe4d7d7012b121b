using System.Numerics;
using System.Runtime.Intrinsics;

namespace Quorvane.Engine;

/// <summary>
/// Draws the distances of a level in all directions around an eye, in six square pictures, to find out which surfaces it sees. Triangles that
/// turn their backs hide nothing, as in the game.
/// </summary>
/// <param name="surfaces">Their triangles lie near each other: one box tells of most that nothing of them is seen.</param>
sealed class Panorama(Panorama.Surface[] surfaces)
{
    const int Side = 256, TileSide = 8, Tiles = Side / TileSide;
    const int Faces = 6;
    const float Step = 2f / Side;

    /// <summary>Nearer than this, nothing has a place in a picture.</summary>
    const float Nearest = 0.01f;

    /// <summary>One divided by the distance along the picture's own axis: 0 is endlessly far.</summary>
    readonly float[] nearness = new float[Faces * Side * Side];

    /// <summary>The farthest of each tile.</summary>
    readonly float[] tiles = new float[Faces * Tiles * Tiles];

    /// <summary>Neighbours see much the same: what the last eye saw hides most of the rest.</summary>
    readonly List<int> seen = [];
    readonly List<int> seenTriangles = [];
    readonly bool[] isCandidate = new bool[surfaces.Length];
    Vector3 eye;

    /// <summary>The triangles that an eye sees. What shows a part of a pixel counts, too: from a step further it may be more.</summary>
    public IReadOnlyList<int> Look(Vector3 from)
    {
        eye = from;
        Array.Clear(nearness);
        Array.Clear(isCandidate);
        foreach (int surface in seen)
        {
            isCandidate[surface] = true;
            Draw(surfaces[surface].Triangles, isTest: false);
        }

        FindFarthest();
        for (int i = 0; i < surfaces.Length; i++)
        {
            if (isCandidate[i] || !MayShow(surfaces[i].Bounds))
                continue;
            isCandidate[i] = true;
            Draw(surfaces[i].Triangles, isTest: false);
        }

        seen.Clear();
        seenTriangles.Clear();
        for (int i = 0; i < surfaces.Length; i++)
        {
            if (!isCandidate[i])
                continue;
            int before = seenTriangles.Count;
            for (int k = 0; k < surfaces[i].Triangles.Length; k++)
            {
                if (Draw(surfaces[i].Triangles.AsSpan(k, 1), isTest: true))
                    seenTriangles.Add(surfaces[i].First + k);
            }

            if (seenTriangles.Count > before)
                seen.Add(i);
        }

        return seenTriangles;
    }

    /// <summary>Whether nothing stands before a point.</summary>
    public bool Sees(Vector3 point)
    {
        Vector3 way = point - eye;
        int face = FaceOf(way);
        Vector3 turned = Turn(way, face);
        int x = Math.Min((int)(((turned.X / turned.Z) + 1) / Step), Side - 1), y = Math.Min((int)(((turned.Y / turned.Z) + 1) / Step), Side - 1);
        return turned.Z == 0 || nearness[(((face * Side) + y) * Side) + x] * turned.Z < 1;
    }

    /// <summary>The picture in which something lies.</summary>
    static int FaceOf(Vector3 way)
    {
        Vector3 size = Vector3.Abs(way);
        if (size.X > Math.Max(size.Y, size.Z))
            return way.X > 0 ? 0 : 1;
        return size.Y > size.Z ? (way.Y > 0 ? 2 : 3) : (way.Z > 0 ? 4 : 5);
    }

    /// <summary>Into the space of a picture: z is the way that it faces.</summary>
    static Vector3 Turn(Vector3 v, int face) => face switch
    {
        0 => new(v.Y, v.Z, v.X),
        1 => new(v.Y, v.Z, -v.X),
        2 => new(v.Z, v.X, v.Y),
        3 => new(v.Z, v.X, -v.Y),
        4 => v,
        _ => new(v.X, v.Y, -v.Z),
    };

    void FindFarthest()
    {
        for (int tile = 0; tile < tiles.Length; tile++)
        {
            int first = (tile / Tiles * TileSide * Side) + (tile % Tiles * TileSide);
            var farthest = Vector256.Create(nearness, first);
            for (int row = 1; row < TileSide; row++)
                farthest = Vector256.Min(farthest, Vector256.Create(nearness, first + (row * Side)));
            Vector128<float> half = Vector128.Min(farthest.GetLower(), farthest.GetUpper());
            tiles[tile] = Math.Min(Math.Min(half[0], half[1]), Math.Min(half[2], half[3]));
        }
    }

    /// <summary>False only if all of a box lies behind what is drawn.</summary>
    bool MayShow(in Bounds box)
    {
        Vector3 least = box.Least - eye, greatest = box.Greatest - eye;
        for (int face = 0; face < Faces; face++)
        {
            Vector3 a = Turn(least, face), b = Turn(greatest, face);
            var (low, high) = (Vector3.Min(a, b), Vector3.Max(a, b));
            if (high.Z <= 0 || low.X > high.Z || high.X < -high.Z || low.Y > high.Z || high.Y < -high.Z)
                continue;
            if (low.Z < Nearest)
                return true;
            float near = 1 / low.Z, far = 1 / high.Z;
            int left = TileOf(low.X * (low.X < 0 ? near : far), -1), right = TileOf(high.X * (high.X > 0 ? near : far), 1);
            int top = TileOf(low.Y * (low.Y < 0 ? near : far), -1), bottom = TileOf(high.Y * (high.Y > 0 ? near : far), 1);
            for (int y = top; y <= bottom; y++)
            {
                for (int x = left; x <= right; x++)
                {
                    if (tiles[(((face * Tiles) + y) * Tiles) + x] < near)
                        return true;
                }
            }
        }

        return false;
    }

    /// <summary>The tile of a place in a picture, one pixel further.</summary>
    static int TileOf(float place, int further) => (int)Math.Clamp((((place + 1) / Step) + further) / TileSide, 0, Tiles - 1);

    /// <summary>Draws triangles, or only tests whether they show anywhere.</summary>
    bool Draw(ReadOnlySpan<Triangle> triangles, bool isTest)
    {
        foreach (ref readonly Triangle triangle in triangles)
        {
            Vector3 a = triangle.A - eye;
            float height = Vector3.Dot(triangle.Normal, a);
            if (height >= 0)
                continue;
            Vector3 b = triangle.B - eye, c = triangle.C - eye;
            var (ab, bc, ca) = (Vector3.Cross(b, a), Vector3.Cross(c, b), Vector3.Cross(a, c));
            Vector3 plane = triangle.Normal / height;

            // Most triangles lie in one picture.
            int first = FaceOf(a), last = first;
            if (FaceOf(b) != first || FaceOf(c) != first)
                (first, last) = (0, Faces - 1);
            for (int face = first; face <= last; face++)
            {
                var (ta, tb, tc) = (Turn(a, face), Turn(b, face), Turn(c, face));
                if (!IsOutside(ta, tb, tc) && Draw(face, ta, tb, tc, Turn(ab, face), Turn(bc, face), Turn(ca, face), Turn(plane, face), isTest))
                    return true;
            }
        }

        return false;
    }

    static bool IsOutside(Vector3 a, Vector3 b, Vector3 c) =>
        (a.X > a.Z && b.X > b.Z && c.X > c.Z) || (a.X < -a.Z && b.X < -b.Z && c.X < -c.Z)
        || (a.Y > a.Z && b.Y > b.Z && c.Y > c.Z) || (a.Y < -a.Z && b.Y < -b.Z && c.Y < -c.Z);

    /// <summary>
    /// A look (x, y, 1) meets the triangle where it is in front of the three planes through the eye and an edge. Each holds along one
    /// stretch of a row, so nothing needs cutting, however near a triangle is. A test moves the edges outwards by a pixel.
    /// </summary>
    bool Draw(int face, Vector3 a, Vector3 b, Vector3 c, Vector3 ab, Vector3 bc, Vector3 ca, Vector3 plane, bool isTest)
    {
        float more = isTest ? Step : 0;
        var (least, greatest) = (-Vector2.One, Vector2.One);
        float nearest = float.PositiveInfinity;
        if (Math.Min(a.Z, Math.Min(b.Z, c.Z)) > Nearest)
        {
            Vector2 pa = new Vector2(a.X, a.Y) / a.Z, pb = new Vector2(b.X, b.Y) / b.Z, pc = new Vector2(c.X, c.Y) / c.Z;
            least = Vector2.Max(least, Vector2.Min(pa, Vector2.Min(pb, pc)) - new Vector2(more));
            greatest = Vector2.Min(greatest, Vector2.Max(pa, Vector2.Max(pb, pc)) + new Vector2(more));
            nearest = 1.001f / Math.Min(a.Z, Math.Min(b.Z, c.Z));
        }

        (ab, bc, ca) = (Widen(ab, more), Widen(bc, more), Widen(ca, more));
        for (int row = PixelFrom(least.Y), last = Math.Min(PixelFrom(greatest.Y), Side - 1); row <= last; row++)
        {
            float y = ((row + 0.5f) * Step) - 1;
            float start = least.X, end = greatest.X;
            Keep(ab, y, ref start, ref end);
            Keep(bc, y, ref start, ref end);
            Keep(ca, y, ref start, ref end);
            if (start > end)
                continue;
            int left = PixelFrom(start), right = Math.Min(PixelFrom(end), Side);
            int pixel = (((face * Side) + row) * Side) + left;
            float near = (plane.X * (((left + 0.5f) * Step) - 1)) + (plane.Y * y) + plane.Z;
            Span<float> pixels = nearness.AsSpan(pixel, Math.Max(0, right - left));
            if (!isTest)
                Draw(pixels, near, plane.X * Step);
            else if (Shows(pixels, near, plane.X * Step, nearest))
                return true;
        }

        return false;
    }

    /// <summary>Keeps what is nearer in a stretch of a row.</summary>
    static void Draw(Span<float> pixels, float near, float step)
    {
        int x = 0;
        for (; x + Vector256<float>.Count <= pixels.Length; x += Vector256<float>.Count)
        {
            Span<float> eight = pixels[x..];
            Vector256.Max(Vector256.Create<float>(eight), Vector256.CreateSequence(near + (x * step), step)).CopyTo(eight);
        }

        for (; x < pixels.Length; x++)
            pixels[x] = Math.Max(pixels[x], near + (x * step));
    }

    static bool Shows(ReadOnlySpan<float> pixels, float near, float step, float nearest)
    {
        for (int x = 0; x < pixels.Length; x++)
        {
            if (Math.Min((near + (x * step)) * 1.001f, nearest) > pixels[x])
                return true;
        }

        return false;
    }

    static Vector3 Widen(Vector3 edge, float by) => edge with { Z = edge.Z + (by * (MathF.Abs(edge.X) + MathF.Abs(edge.Y))) };

    /// <summary>Shortens a stretch of a row to what lies in front of a plane.</summary>
    static void Keep(Vector3 plane, float y, ref float start, ref float end)
    {
        float rest = (plane.Y * y) + plane.Z;
        if (plane.X > 0)
            start = Math.Max(start, -rest / plane.X);
        else if (plane.X < 0)
            end = Math.Min(end, -rest / plane.X);
        else if (rest < 0)
            end = -2;
    }

    /// <summary>The first pixel whose middle lies at a place or after it.</summary>
    static int PixelFrom(float place) => (int)MathF.Ceiling(((place + 1) / Step) - 0.5f);

    /// <param name="Normal">Of any length.</param>
    public readonly record struct Triangle(Vector3 A, Vector3 B, Vector3 C, Vector3 Normal);

    /// <param name="First">The number of the first triangle; the others follow it.</param>
    public sealed record Surface(int First, Triangle[] Triangles, Bounds Bounds);
}
