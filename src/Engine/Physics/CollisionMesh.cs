using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>
/// Triangles for collisions. It never changes, so several worlds may share one. Triangles have one side: their corners
/// run clockwise for who looks at them. Close the mesh, or things reach its inside from behind.
/// </summary>
public sealed class CollisionMesh
{
    readonly Vector3[] corners;
    readonly int[] indices;

    /// <param name="corners">The corners' positions.</param>
    /// <param name="triangles">Three indices of corners for each triangle. Triangles without an area are left out.</param>
    public CollisionMesh(ReadOnlySpan<Vector3> corners, ReadOnlySpan<int> triangles)
    {
        this.corners = corners.ToArray();
        indices = triangles.ToArray();
        Shape = TriangleMesh.Create(corners, triangles, ignoreDegenerated: true);
    }

    public ReadOnlySpan<Vector3> Corners => corners;

    /// <summary>Three indices of corners for each triangle.</summary>
    public ReadOnlySpan<int> Triangles => indices;

    internal TriangleMesh Shape { get; }

    internal CollisionMesh Scaled(Vector3 scale) =>
        scale == Vector3.One ? this : new CollisionMesh(Array.ConvertAll(corners, corner => corner * scale), indices);
}
