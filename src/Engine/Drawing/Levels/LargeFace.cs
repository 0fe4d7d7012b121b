using System.Numerics;

namespace Quorvane.Engine;

/// <summary>A large flat part of a level without dents or holes: a triangle, or two that share a side. It hides what is behind it.</summary>
/// <param name="Triangle">One of its triangles, by its number in the level.</param>
/// <param name="Corners">In order.</param>
/// <param name="Normal">Towards those who see it.</param>
/// <param name="Area">Square metres.</param>
readonly record struct LargeFace(int Triangle, Vector3[] Corners, Vector3 Normal, float Area)
{
    public const int MostCorners = 4;

    const float LeastArea = 0.7f;

    /// <summary>Metres by which the fourth corner may lie beside the plane of the others.</summary>
    const float Flatness = 0.001f;

    public Vector3 Centre => (Corners[0] + Corners[2]) / 2;

    public static LargeFace[] Find(LevelTriangles triangles)
    {
        var faces = new List<LargeFace>();

        // Triangles that are still alone, by their sides.
        var alone = new Dictionary<(Vector3 From, Vector3 To), (int Triangle, Vector3 Third)>();
        var joined = new HashSet<int>();
        for (int i = 0; i < triangles.Count; i++)
        {
            var (a, b, c) = triangles[i];
            if (TryJoin(i, a, b, c) || TryJoin(i, b, c, a) || TryJoin(i, c, a, b))
                continue;
            alone[(a, b)] = (i, c);
            alone[(b, c)] = (i, a);
            alone[(c, a)] = (i, b);
        }

        for (int i = 0; i < triangles.Count; i++)
        {
            var (a, b, c) = triangles[i];
            if (!joined.Contains(i))
                Add(i, [a, b, c]);
        }

        return [.. faces];

        bool TryJoin(int triangle, Vector3 from, Vector3 to, Vector3 third)
        {
            if (!alone.TryGetValue((to, from), out var other) || joined.Contains(other.Triangle))
                return false;
            Vector3 normal = Vector3.Normalize(Vector3.Cross(to - from, third - from));
            bool isFlat = MathF.Abs(Vector3.Dot(normal, other.Third - from)) < Flatness;
            if (!isFlat || !IsCorner(third, from, other.Third, normal) || !IsCorner(other.Third, to, third, normal))
                return false;
            joined.Add(triangle);
            joined.Add(other.Triangle);
            Add(triangle, [from, other.Third, to, third]);
            return true;
        }

        void Add(int triangle, Vector3[] corners)
        {
            Vector3 twice = Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]);
            if (corners.Length == MostCorners)
                twice += Vector3.Cross(corners[2] - corners[0], corners[3] - corners[0]);
            float area = twice.Length() / 2;
            if (area >= LeastArea)
                faces.Add(new LargeFace(triangle, corners, twice / (2 * area), area));
        }
    }

    /// <summary>Whether the way round a face turns inwards here.</summary>
    static bool IsCorner(Vector3 before, Vector3 at, Vector3 after, Vector3 normal) => Vector3.Dot(Vector3.Cross(at - before, after - at), normal) > 0;
}
