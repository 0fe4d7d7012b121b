using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>All that stands still in a level, in one component. A hit tells the layer and surface of the part that was hit.</summary>
public sealed class LevelCollider : Collider
{
    LevelSolids? solids;

    public LevelSolids? Solids
    {
        get => solids;
        set => Change(ref solids, value);
    }

    internal override void Build(Vector3 scale)
    {
        if (Solids == null)
            return;

        foreach (LevelBox box in Solids.Boxes)
        {
            Parts.Add(new ColliderPart(this, new BoxShape(Vector3.Abs(box.Size * scale)))
            {
                Layer = box.Layer ?? Owner.Layer,
                Surface = box.Surface,
                Offset = box.Center * scale,
                Turn = box.Rotation,
            });
        }

        foreach (LevelMesh mesh in Solids.Meshes)
        {
            Parts.Add(new ColliderPart(this, [.. TriangleShape.CreateAllShapes(mesh.Mesh.Scaled(scale).Shape)])
            {
                Layer = mesh.Layer ?? Owner.Layer,
                Surface = mesh.Surface,
            });
        }
    }
}
