/*
 * Gathers, for each cell and way, the box around its triangles, whether one faces the sun, and
 * limits on their normals and planes. Find feeds each triangle to Take; Faces then tests an eye
 * against those limits alone. It may say true needlessly.
 */
using System.Numerics;

namespace Quorvane.Engine;

/// <summary>The triangles of a cell that face roughly the same way.</summary>
struct LevelSide(Vector3 centre)
{
    Vector3 leastNormal = Vector3.One;
    Vector3 greatestNormal = -Vector3.One;
    /// <summary>
    /// Stays infinite while no triangle is taken, so Faces is false for an empty side.
    /// </summary>
    float leastDistance = float.PositiveInfinity;

    /// <summary>Some of it faces the sun.</summary>
    public bool IsInSun { get; private set; }

    public Bounds Bounds { get; private set; }

    /// <summary>In the order that <see cref="LevelTriangles"/> has.</summary>
    public static LevelSide[] Find(ModelMesh[] cells, LevelTriangles triangles, Vector3 towardsSun)
    {
        var sides = new LevelSide[triangles.SideCount];
        for (int number = 0; number < sides.Length; number++)
        {
            // Side 8 is way 2 of cell 1.
            var side = new LevelSide(cells[number / LevelTriangles.Ways].Bounds.Centre);
            var (first, end) = triangles.Side(number);
            for (int i = first; i < end; i++)
            {
                var (a, b, c) = triangles[i];
                side.Take(Vector3.Normalize(Vector3.Cross(b - a, c - a)), Bounds.Around([a, b, c]), a, towardsSun);
            }

            // A struct is copied here, so this must follow the last Take.
            sides[number] = side;
        }

        return sides;
    }

    /// <summary>False only if the eye is behind all of their planes.</summary>
    public readonly bool Faces(Vector3 eye)
    {
        Vector3 way = eye - centre;
        // Bounds every normal's product with the way from above: normals (1, 0, 0) and (0.8, 0,
        // 0.6) with way (10, 0, -5) give 10 and 5, the sum here 10.
        Vector3 most = Vector3.Max(leastNormal * way, greatestNormal * way);
        return most.X + most.Y + most.Z > leastDistance - 0.001f;
    }

    void Take(Vector3 normal, in Bounds triangle, Vector3 point, Vector3 towardsSun)
    {
        // Read before leastDistance changes; otherwise the default box would pull in the world's
        // origin.
        bool isFirst = float.IsPositiveInfinity(leastDistance);
        Bounds = isFirst ? triangle : new Bounds(Vector3.Min(Bounds.Least, triangle.Least), Vector3.Max(Bounds.Greatest, triangle.Greatest));
        IsInSun |= Vector3.Dot(normal, towardsSun) > 0;
        leastNormal = Vector3.Min(leastNormal, normal);
        greatestNormal = Vector3.Max(greatestNormal, normal);
        leastDistance = Math.Min(leastDistance, Vector3.Dot(normal, point - centre));
    }
}
