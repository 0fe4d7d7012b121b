using System.Numerics;

namespace Quorvane.Engine;

/// <summary>A named place in a model, often with a mesh. Bones and sockets are parts too.</summary>
/// <param name="Parent">Number of the parent part, or −1.</param>
/// <param name="Surface">What bullets and steps meet there, if the file says so.</param>
public sealed record ModelPart(
    string Name, int Parent, Vector3 Position, Quaternion Rotation, Vector3 Scale, ModelMesh[] Meshes, bool IsSkinned, string? Surface)
{
    /// <summary>See <see cref="SkinnedMeshRenderer.MiddleMesh"/>.</summary>
    public ModelMesh? MiddleMesh { get; init; }

    /// <summary>Its mesh is a cube with edges of 1, which position, rotation and scale make into a box.</summary>
    public bool IsBox { get; init; }

    /// <summary>From 0 to 31, if the file puts a collider on a layer of its own.</summary>
    public int? Layer { get; init; }

    public override string ToString() => Name;
}
