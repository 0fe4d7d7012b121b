using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>
/// Triangles that rays and movers meet. Thin bodies fall through triangles: give ground that bodies rest on thick boxes
/// or hulls. As a trigger a mesh notices only what touches its surface.
/// </summary>
public sealed class MeshCollider : Collider
{
    CollisionMesh? mesh;

    public CollisionMesh? Mesh
    {
        get => mesh;
        set => Change(ref mesh, value);
    }

    internal override void Build(Vector3 scale)
    {
        if (Mesh != null)
            AddPart(scale, [.. TriangleShape.CreateAllShapes(Mesh.Scaled(scale).Shape)]);
    }
}
