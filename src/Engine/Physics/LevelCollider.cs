using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>A box of a level, relative to the level's object.</summary>
/// <param name="Center">The middle of the box.</param>
/// <param name="Size">Full edge lengths.</param>
/// <param name="Rotation">About the middle.</param>
/// <param name="Layer">From 0 to 31.</param>
/// <param name="Surface">What it is made of.</param>
public readonly record struct LevelBox(Vector3 Center, Vector3 Size, Quaternion Rotation, int Layer, string Surface);

/// <summary>A closed mesh of a level, relative to the level's object.</summary>
/// <param name="Mesh">Worlds that show the same level may share it.</param>
/// <param name="Layer">From 0 to 31.</param>
/// <param name="Surface">What it is made of.</param>
public readonly record struct LevelMesh(CollisionMesh Mesh, int Layer, string Surface);

/// <summary>All that stands still in a level, in one component. A hit tells the layer and surface of the part that was hit.</summary>
public sealed class LevelCollider : Collider
{
    /// <summary>Fill it before the component is added.</summary>
    public List<LevelBox> Boxes { get; } = [];

    /// <summary>Fill it before the component is added.</summary>
    public List<LevelMesh> Meshes { get; } = [];

    internal override void Build(Vector3 scale)
    {
        foreach (LevelBox box in Boxes)
        {
            Parts.Add(new ColliderPart(this, new BoxShape(Vector3.Abs(box.Size * scale)))
            {
                Layer = box.Layer,
                Surface = box.Surface,
                Offset = box.Center * scale,
                Turn = box.Rotation,
            });
        }

        foreach (LevelMesh mesh in Meshes)
        {
            Parts.Add(new ColliderPart(this, [.. TriangleShape.CreateAllShapes(mesh.Mesh.Scaled(scale).Shape)])
            {
                Layer = mesh.Layer,
                Surface = mesh.Surface,
            });
        }
    }
}
