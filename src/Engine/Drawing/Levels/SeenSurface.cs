using System.Numerics;

namespace Quorvane.Engine;

/// <summary>All that is seen of a level, in a tree of boxes: a look meets a few of tens of thousands of triangles.</summary>
sealed class SeenSurface
{
    const int TrianglesInLeaf = 4;

    /// <summary>Three for each triangle. Neighbours in space are neighbours here.</summary>
    readonly Vector3[] corners;
    readonly uint[] colors;

    /// <summary>The first one is empty, the second holds everything, and box n holds the boxes 2 n and 2 n + 1. The leaves are the last half.</summary>
    readonly Bounds[] boxes;

    /// <param name="meshes">Those without colours are never seen.</param>
    public SeenSurface(IEnumerable<ModelMesh> meshes)
    {
        var triangles = new List<(Vector3 A, Vector3 B, Vector3 C, uint Color)>();
        foreach (ModelMesh mesh in meshes)
        {
            for (int i = 0; mesh.Colors is { } shades && i < mesh.Indices.Length; i += 3)
            {
                ushort first = mesh.Indices[i];
                triangles.Add((mesh.Positions[first], mesh.Positions[mesh.Indices[i + 1]], mesh.Positions[mesh.Indices[i + 2]], shades[first]));
            }
        }

        Vector3[] centres = [.. triangles.Select(static t => (t.A + t.B + t.C) / 3)];
        var all = Bounds.Around(centres);
        uint[] places = [.. centres.Select(centre => PlaceOnCurve((centre - all.Least) / Vector3.Max(all.Size, new Vector3(1e-3f))))];
        int[] order = [.. Enumerable.Range(0, centres.Length)];
        Array.Sort(places, order);

        // Not by SelectMany: it doesn't know how long the row becomes, and borrows buffers. Each thread that ever loaded a level kept 3 MB of them.
        corners = new Vector3[order.Length * 3];
        colors = new uint[order.Length];
        for (int i = 0; i < order.Length; i++)
            (corners[3 * i], corners[(3 * i) + 1], corners[(3 * i) + 2], colors[i]) = triangles[order[i]];

        int leaves = (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(1, colors.Length / TrianglesInLeaf));
        boxes = new Bounds[2 * leaves];
        for (int i = 0; i < leaves; i++)
            boxes[leaves + i] = Bounds.Around(corners.AsSpan(StartOf(i) * 3, (StartOf(i + 1) - StartOf(i)) * 3));
        for (int i = leaves - 1; i > 0; i--)
            boxes[i] = new Bounds(Vector3.Min(boxes[2 * i].Least, boxes[(2 * i) + 1].Least), Vector3.Max(boxes[2 * i].Greatest, boxes[(2 * i) + 1].Greatest));
    }

    /// <summary>Where a look meets a triangle first, from either side.</summary>
    /// <param name="reach">Metres that count; then those to the triangle.</param>
    public bool TrySee(Vector3 from, Vector3 way, ref float reach, out Color color)
    {
        int seen = Find(from, way, ref reach, isAnyEnough: false);
        color = seen < 0 ? default : Color.Unpack(colors[seen]);
        return seen >= 0;
    }

    /// <summary>Whether anything stands in the way of a look: that is known sooner than what it is.</summary>
    public bool Hides(Vector3 from, Vector3 way, float reach) => Find(from, way, ref reach, isAnyEnough: true) >= 0;

    /// <returns>The triangle that is met, or −1.</returns>
    int Find(Vector3 from, Vector3 way, ref float reach, bool isAnyEnough)
    {
        int leaves = boxes.Length / 2, waiting = 1, seen = -1;
        Vector3 perMetre = Vector3.One / way;
        Span<int> boxesToOpen = stackalloc int[33];   // one for each level of the tree, at most
        boxesToOpen[0] = 1;
        while (waiting > 0)
        {
            int box = boxesToOpen[--waiting];
            if (!IsCrossed(boxes[box], from, perMetre, reach))
                continue;
            if (box < leaves)
            {
                boxesToOpen[waiting++] = 2 * box;
                boxesToOpen[waiting++] = (2 * box) + 1;
                continue;
            }

            for (int i = StartOf(box - leaves), end = StartOf(box - leaves + 1); i < end; i++)
            {
                float distance = DistanceTo(corners[3 * i], corners[(3 * i) + 1], corners[(3 * i) + 2], from, way);
                if (distance >= reach)
                    continue;
                (reach, seen) = (distance, i);
                if (isAnyEnough)
                    return seen;
            }
        }

        return seen;
    }

    /// <summary>The same as <see cref="Bounds.IsCrossed"/>, without its divisions: hundreds of boxes lie around each look.</summary>
    static bool IsCrossed(in Bounds box, Vector3 from, Vector3 perMetre, float reach)
    {
        Vector3 first = (box.Least - from) * perMetre, second = (box.Greatest - from) * perMetre;
        Vector3 enters = Vector3.Min(first, second), leaves = Vector3.Max(first, second);
        return !(MathF.Max(enters.X, MathF.Max(enters.Y, MathF.Max(enters.Z, 0))) > MathF.Min(leaves.X, MathF.Min(leaves.Y, MathF.Min(leaves.Z, reach))));
    }

    /// <summary>The first triangle of a leaf.</summary>
    int StartOf(int leaf) => (int)((long)leaf * colors.Length / (boxes.Length / 2));

    /// <summary>
    /// Metres along the way to a triangle; infinite if it isn't met. Triangles reach a little over their edges: a look that meets the
    /// edge between two of them must not pass through.
    /// </summary>
    static float DistanceTo(Vector3 a, Vector3 b, Vector3 c, Vector3 from, Vector3 way)
    {
        Vector3 ab = b - a, ac = c - a;
        Vector3 across = Vector3.Cross(way, ac);
        float size = Vector3.Dot(ab, across);
        if (MathF.Abs(size) < 1e-9f)
            return float.PositiveInfinity;
        Vector3 away = from - a;
        float u = Vector3.Dot(away, across) / size;
        Vector3 turned = Vector3.Cross(away, ab);
        float v = Vector3.Dot(way, turned) / size;
        float distance = Vector3.Dot(ac, turned) / size;
        const float over = 1e-4f;
        return u >= -over && v >= -over && u + v <= 1 + over && distance > 0 ? distance : float.PositiveInfinity;
    }

    /// <summary>Along a curve through a cube that seldom leaps: the bits of the three coordinates in turn.</summary>
    static uint PlaceOnCurve(Vector3 share)
    {
        Vector3 steps = share * 1023;
        return (Spread((uint)steps.X) << 2) | (Spread((uint)steps.Y) << 1) | Spread((uint)steps.Z);

        static uint Spread(uint bits)
        {
            bits = (bits | (bits << 16)) & 0x030000FF;
            bits = (bits | (bits << 8)) & 0x0300F00F;
            bits = (bits | (bits << 4)) & 0x030C30C3;
            return (bits | (bits << 2)) & 0x09249249;
        }
    }
}
