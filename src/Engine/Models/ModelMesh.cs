using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>Triangles with what the renderer needs at each corner. Fewer than 65,536 corners, because indices have 16 bits.</summary>
public sealed class ModelMesh
{
    public const int MostVertices = 65_535;

    public ModelMesh(string name, Vector3[] positions, ushort[] indices)
    {
        if (positions.Length > MostVertices)
            throw new ArgumentException($"\"{name}\" has {positions.Length} corners; split it so that no part has more than {MostVertices}.");
        Name = name;
        Positions = positions;
        Indices = indices;
        Bounds = Bounds.Around(positions);
    }

    public string Name { get; }

    /// <summary>The name that the file gives to its material; it tells the renderer how to light the mesh.</summary>
    public string Material { get; init; } = "";

    public Vector3[] Positions { get; }

    /// <summary>Three corners for each triangle, clockwise when seen from the front.</summary>
    public ushort[] Indices { get; }

    /// <summary>Null where light is baked.</summary>
    public Vector3[]? Normals { get; init; }

    /// <summary>Display colours, red in the lowest byte; alpha holds the ambient occlusion. Null is white.</summary>
    public uint[]? Colors { get; init; }

    public Vector2[]? Coordinates { get; init; }

    /// <summary>Two bone numbers for each corner, in the lowest bytes.</summary>
    public uint[]? Joints { get; init; }

    /// <summary>Their shares, which add up to 255, the greater first.</summary>
    public uint[]? Weights { get; init; }

    /// <summary>In the mesh's own space; for skinned meshes in the rest pose.</summary>
    public Bounds Bounds { get; }

    /// <summary>
    /// The same surface without its looks. Corners that differ in nothing else become one, which leaves a third of them. Normals are those along
    /// which the surface grows; see <see cref="FindWaysOut"/>.
    /// </summary>
    internal ModelMesh ToShape()
    {
        var numbers = new Dictionary<(Vector3, uint, uint), ushort>(Positions.Length / 2);
        var kept = new List<int>(Positions.Length / 2);
        var indices = new ushort[Indices.Length];
        for (int i = 0; i < indices.Length; i++)
        {
            int corner = Indices[i];
            var key = (Positions[corner], Joints?[corner] ?? 0, Weights?[corner] ?? 0);
            if (!numbers.TryGetValue(key, out indices[i]))
            {
                numbers.Add(key, indices[i] = (ushort)kept.Count);
                kept.Add(corner);
            }
        }

        Dictionary<Vector3, Vector3> waysOut = FindWaysOut();
        return new ModelMesh(Name, [.. kept.Select(i => Positions[i])], indices)
        {
            Normals = [.. kept.Select(i => waysOut[Positions[i]])],
            Joints = Joints == null ? null : [.. kept.Select(i => Joints[i])],
            Weights = Weights == null ? null : [.. kept.Select(i => Weights[i])],
        };
    }

    /// <summary>
    /// For each place with corners, how they have to move so that all sides there go outwards by 1. The more pointed the place, the farther, up to
    /// a limit. All corners in one place go the same way: the surface stays closed.
    /// </summary>
    Dictionary<Vector3, Vector3> FindWaysOut()
    {
        const float farthest = 1.5f;
        var sides = new Dictionary<Vector3, (Vector3 Sum, float Angles)>(Positions.Length / 3);
        for (int i = 0; i < Indices.Length; i++)
        {
            int first = i - (i % 3);
            Vector3 corner = Positions[Indices[i]];
            Vector3 toNext = Vector3.Normalize(Positions[Indices[first + ((i + 1) % 3)]] - corner), toLast = Vector3.Normalize(Positions[Indices[first + ((i + 2) % 3)]] - corner);
            Vector3 normal = Vector3.Normalize(Vector3.Cross(toNext, toLast));
            ref (Vector3 Sum, float Angles) all = ref CollectionsMarshal.GetValueRefOrAddDefault(sides, corner, out _);
            if (!float.IsFinite(normal.X))
                continue;   // a triangle without an area

            // By their angles: it makes no difference into how many triangles a side is cut.
            float angle = MathF.Acos(Math.Clamp(Vector3.Dot(toNext, toLast), -1, 1));
            all = (all.Sum + (normal * angle), all.Angles + angle);
        }

        return sides.ToDictionary(static side => side.Key, static side =>
        {
            var (sum, angles) = side.Value;
            float length = sum.Length();
            return length < 0.01f * angles || length == 0 ? default : sum / length * Math.Min(angles / length, farthest);
        });
    }

    public override string ToString() => Name;
}
