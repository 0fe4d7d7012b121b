/*
 * Moves the mesh's bounds by the transform; without a mesh they are default.
 */
namespace Quorvane.Engine;

/// <summary>Shows a rigid mesh.</summary>
public sealed class MeshRenderer : Renderer
{
    public override Bounds Bounds => Mesh == null ? default : Mesh.Bounds.Transformed(Transform.Matrix);
}
