using System.Numerics;

namespace Quorvane.Engine;

/// <summary>The bones that a skinned mesh refers to by number.</summary>
public sealed class Skeleton(string[] bones, Matrix4x4[] inverseBinds)
{
    public IReadOnlyList<string> Bones { get; } = bones;

    /// <summary>From the mesh's space into each bone's, as they were when the mesh was bound.</summary>
    internal Matrix4x4[] InverseBinds { get; } = inverseBinds;
}
