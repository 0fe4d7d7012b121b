using System.Numerics;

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

    /// <summary>Four bone numbers for each corner, one a byte.</summary>
    public uint[]? Joints { get; init; }

    /// <summary>Four shares that add up to 255, one a byte, the greatest first.</summary>
    public uint[]? Weights { get; init; }

    /// <summary>In the mesh's own space; for skinned meshes in the rest pose.</summary>
    public Bounds Bounds { get; }

    public override string ToString() => Name;
}
