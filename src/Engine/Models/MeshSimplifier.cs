using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// Takes triangles out of a mesh as long as its surface and the edges between its colours stay nearly where they are. One corner after the
/// other moves onto a neighbour, the least missed first, and then hangs on the neighbour's bones.
/// </summary>
sealed class MeshSimplifier
{
    /// <summary>Cosine of the angle by which a triangle may turn at most.</summary>
    const float LeastAgreement = 0.8f;

    /// <summary>Cosine below which two corners in one place belong to different sides of an edge.</summary>
    const float SameSide = 0.95f;

    /// <summary>Of 255, in each part of a colour: the sides of one thing have shades that differ as much.</summary>
    const int SameColor = 30;

    /// <summary>A share of a thing's size. Eyes and buckles would vanish before the coat around them has lost a triangle.</summary>
    const float MostOfSize = 0.1f;

    readonly ModelMesh mesh;
    readonly float mostError;

    /// <summary>The corner of the mesh at each corner of each triangle, and the point where it lies.</summary>
    readonly int[] corners, points;

    /// <summary>One corner of the mesh that lies there.</summary>
    readonly List<int> places = [];
    readonly List<List<int>> trianglesOf = [];
    readonly List<Distances> surfaces = [];
    readonly List<int> versions = [];

    /// <summary>The square of how far each point may move.</summary>
    double[] limits = [];
    readonly List<(int Corner, int Point)> moved = [];
    readonly PriorityQueue<Move, double> moves = new();

    MeshSimplifier(ModelMesh mesh, float mostError)
    {
        this.mesh = mesh;
        this.mostError = mostError;
        corners = [.. mesh.Indices.Select(static i => (int)i)];
        points = new int[corners.Length];
    }

    /// <param name="mostError">Metres by which the surface may move.</param>
    public static ModelMesh Simplify(ModelMesh mesh, float mostError)
    {
        var simplifier = new MeshSimplifier(mesh, mostError);
        simplifier.FindPoints();
        simplifier.FindLimits();
        simplifier.FindSurfaces();
        for (int point = 0; point < simplifier.places.Count; point++)
            simplifier.Offer(point);
        while (simplifier.moves.TryDequeue(out Move move, out _))
            simplifier.Take(move);
        return simplifier.ToMesh();
    }

    /// <summary>Corners that differ only in their looks lie in one point.</summary>
    void FindPoints()
    {
        var numbers = new Dictionary<(Vector3, uint, uint), int>();
        for (int i = 0; i < corners.Length; i++)
        {
            int corner = corners[i];
            var key = (mesh.Positions[corner], mesh.Joints?[corner] ?? 0, mesh.Weights?[corner] ?? 0);
            if (!numbers.TryGetValue(key, out int point))
            {
                numbers.Add(key, point = places.Count);
                places.Add(corner);
                trianglesOf.Add([]);
                surfaces.Add(default);
                versions.Add(0);
            }

            points[i] = point;
            trianglesOf[point].Add(i / 3);
        }
    }

    /// <summary>Small things keep their shape: points that triangles join, whatever their colours, are one thing.</summary>
    void FindLimits()
    {
        limits = new double[places.Count];
        var thing = new List<int>();
        for (int first = 0; first < limits.Length; first++)
        {
            if (limits[first] > 0)
                continue;
            thing.Clear();
            thing.Add(first);
            limits[first] = double.MaxValue;
            for (int i = 0; i < thing.Count; i++)
            {
                foreach (int triangle in trianglesOf[thing[i]])
                {
                    foreach (int point in points.AsSpan(triangle * 3, 3))
                    {
                        if (limits[point] > 0)
                            continue;
                        limits[point] = double.MaxValue;
                        thing.Add(point);
                    }
                }
            }

            float size = Bounds.Around([.. thing.Select(PositionOf)]).Size.Length();
            double limit = Math.Min(mostError, size * MostOfSize);
            foreach (int point in thing)
                limits[point] = limit * limit;
        }
    }

    /// <summary>Each point belongs to the planes of its triangles, and where the surface ends or changes its colour, to a plane along that edge.</summary>
    void FindSurfaces()
    {
        for (int triangle = 0; triangle < corners.Length / 3; triangle++)
        {
            Vector3 normal = NormalOf(triangle, -1, default);
            for (int i = 0; i < 3; i++)
            {
                int from = points[(triangle * 3) + i], to = points[(triangle * 3) + ((i + 1) % 3)];
                CollectionsMarshal.AsSpan(surfaces)[from].Add(normal, PositionOf(from));
                if (from == to || IsWithin(triangle, from, to))
                    continue;
                Vector3 along = PositionOf(to) - PositionOf(from);
                Vector3 side = Vector3.Normalize(Vector3.Cross(along, normal));
                if (!float.IsFinite(side.X))
                    continue;
                CollectionsMarshal.AsSpan(surfaces)[from].Add(side, PositionOf(from));
                CollectionsMarshal.AsSpan(surfaces)[to].Add(side, PositionOf(from));
            }
        }
    }

    /// <summary>Whether a triangle of the same colour goes on behind an edge.</summary>
    bool IsWithin(int triangle, int from, int to)
    {
        foreach (int other in trianglesOf[from])
        {
            if (other != triangle && Has(other, to) && Differ(corners[other * 3], corners[triangle * 3]) <= SameColor)
                return true;
        }

        return false;
    }

    /// <summary>By how much the colours of two corners differ at most, of 255.</summary>
    int Differ(int corner, int other)
    {
        int most = 0;
        for (int shift = 0; shift < 24 && mesh.Colors is { } colors; shift += 8)
            most = Math.Max(most, Math.Abs((int)(colors[corner] >> shift & 255) - (int)(colors[other] >> shift & 255)));
        return most;
    }

    bool Has(int triangle, int point) => points.AsSpan(triangle * 3, 3).Contains(point);

    Vector3 PositionOf(int point) => mesh.Positions[places[point]];

    /// <summary>As it is, or as it would be if a point lay elsewhere. Not a number for a triangle without an area.</summary>
    Vector3 NormalOf(int triangle, int movedPoint, Vector3 place)
    {
        Vector3 Find(int i) => points[(triangle * 3) + i] is var point && point == movedPoint ? place : PositionOf(point);
        Vector3 a = Find(0);
        return Vector3.Normalize(Vector3.Cross(Find(1) - a, Find(2) - a));
    }

    void Offer(int point)
    {
        foreach (int triangle in trianglesOf[point])
        {
            for (int i = 0; i < 3; i++)
            {
                int other = points[(triangle * 3) + i];
                if (other == point)
                    continue;
                Offer(point, other);
                Offer(other, point);
            }
        }
    }

    void Offer(int from, int to)
    {
        double error = surfaces[from].To(PositionOf(to));
        if (error <= limits[from])
            moves.Enqueue(new Move(from, to, versions[from], versions[to]), error);
    }

    void Take(Move move)
    {
        var (from, to, fromVersion, toVersion) = move;
        if (versions[from] != fromVersion || versions[to] != toVersion || !IsPossible(from, to))
            return;
        moved.Clear();
        foreach (int triangle in trianglesOf[from])
        {
            if (Has(triangle, to))
            {
                for (int i = triangle * 3; i < (triangle * 3) + 3; i++)
                {
                    if (points[i] != from)
                        trianglesOf[points[i]].Remove(triangle);
                    points[i] = -1;
                }

                continue;
            }

            int corner = (triangle * 3) + points.AsSpan(triangle * 3, 3).IndexOf(from);
            corners[corner] = FindCorner(corners[corner], to);
            moved.Add((corner, to));
        }

        foreach (var (corner, point) in moved)
        {
            points[corner] = point;
            trianglesOf[point].Add(corner / 3);
        }

        trianglesOf[from].Clear();
        CollectionsMarshal.AsSpan(surfaces)[to].Add(surfaces[from]);
        versions[from]++;
        versions[to]++;
        Offer(to);
    }

    bool IsPossible(int from, int to)
    {
        foreach (int triangle in trianglesOf[from])
        {
            if (!Has(triangle, to) && !(Vector3.Dot(NormalOf(triangle, -1, default), NormalOf(triangle, from, PositionOf(to))) >= LeastAgreement))
                return false;
        }

        return true;
    }

    /// <summary>The corner at a point that looks like another one, or that one itself: it is then moved there.</summary>
    int FindCorner(int like, int point)
    {
        foreach (int triangle in trianglesOf[point])
        {
            int corner = corners[(triangle * 3) + points.AsSpan(triangle * 3, 3).IndexOf(point)];
            if (Differ(corner, like) == 0 && (mesh.Normals == null || Vector3.Dot(mesh.Normals[corner], mesh.Normals[like]) > SameSide))
                return corner;
        }

        return like;
    }

    ModelMesh ToMesh()
    {
        var numbers = new Dictionary<(int Corner, int Point), ushort>();
        var kept = new List<(int Corner, int Place)>();
        var indices = new List<ushort>();
        for (int i = 0; i < corners.Length; i++)
        {
            if (points[i] < 0)
                continue;
            if (!numbers.TryGetValue((corners[i], points[i]), out ushort number))
            {
                numbers.Add((corners[i], points[i]), number = (ushort)kept.Count);
                kept.Add((corners[i], places[points[i]]));
            }

            indices.Add(number);
        }

        return new ModelMesh(mesh.Name, [.. kept.Select(k => mesh.Positions[k.Place])], [.. indices])
        {
            Material = mesh.Material,
            Normals = mesh.Normals == null ? null : [.. kept.Select(k => mesh.Normals[k.Corner])],
            Colors = mesh.Colors == null ? null : [.. kept.Select(k => mesh.Colors[k.Corner])],
            Coordinates = mesh.Coordinates == null ? null : [.. kept.Select(k => mesh.Coordinates[k.Corner])],
            Joints = mesh.Joints == null ? null : [.. kept.Select(k => mesh.Joints[k.Place])],
            Weights = mesh.Weights == null ? null : [.. kept.Select(k => mesh.Weights[k.Place])],
        };
    }

    /// <param name="FromVersion">Of both points when this was offered: whoever has changed since is offered anew.</param>
    readonly record struct Move(int From, int To, int FromVersion, int ToVersion);

    /// <summary>The sum of the squares of how far a place is from some planes.</summary>
    struct Distances
    {
        double xx, xy, xz, xw, yy, yz, yw, zz, zw, ww;

        public void Add(Vector3 normal, Vector3 on)
        {
            if (!float.IsFinite(normal.X))
                return;
            double x = normal.X, y = normal.Y, z = normal.Z, w = -((x * on.X) + (y * on.Y) + (z * on.Z));
            (xx, xy, xz, xw) = (xx + (x * x), xy + (x * y), xz + (x * z), xw + (x * w));
            (yy, yz, yw) = (yy + (y * y), yz + (y * z), yw + (y * w));
            (zz, zw, ww) = (zz + (z * z), zw + (z * w), ww + (w * w));
        }

        public void Add(in Distances other)
        {
            (xx, xy, xz, xw) = (xx + other.xx, xy + other.xy, xz + other.xz, xw + other.xw);
            (yy, yz, yw) = (yy + other.yy, yz + other.yz, yw + other.yw);
            (zz, zw, ww) = (zz + other.zz, zw + other.zw, ww + other.ww);
        }

        public readonly double To(Vector3 place)
        {
            double x = place.X, y = place.Y, z = place.Z;
            return (xx * x * x) + (yy * y * y) + (zz * z * z) + ww
                + (2 * ((xy * x * y) + (xz * x * z) + (yz * y * z) + (xw * x) + (yw * y) + (zw * z)));
        }
    }
}
