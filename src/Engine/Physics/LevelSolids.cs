using System.Numerics;

namespace Quorvane.Engine;

/// <summary>A box of a level, relative to the level's object.</summary>
/// <param name="Center">The middle of the box.</param>
/// <param name="Size">Full edge lengths.</param>
/// <param name="Rotation">About the middle.</param>
/// <param name="Surface">What it is made of.</param>
/// <param name="Layer">From 0 to 31; without one, that of the level's object.</param>
public readonly record struct LevelBox(Vector3 Center, Vector3 Size, Quaternion Rotation, string Surface, int? Layer = null);

/// <summary>A closed mesh of a level, relative to the level's object.</summary>
/// <param name="Mesh">Its triangles look outwards.</param>
/// <param name="Surface">What it is made of.</param>
/// <param name="Layer">From 0 to 31; without one, that of the level's object.</param>
public readonly record struct LevelMesh(CollisionMesh Mesh, string Surface, int? Layer = null);

/// <summary>The shapes of everything that stands still in a level. They never change, so all worlds share them.</summary>
public sealed record LevelSolids(IReadOnlyList<LevelBox> Boxes, IReadOnlyList<LevelMesh> Meshes)
{
    /// <summary>Has it ready for a <see cref="LevelCollider"/> at the origin, on any thread: sorting thousands of shapes takes a while.</summary>
    /// <param name="layer">Of the level's object.</param>
    public void Prepare(int layer) => StandingLevel.Of(this, new LevelPlace(default, Quaternion.Identity, Vector3.One, layer));

    /// <summary>Takes a model whose parts are closed shapes with a surface each, as levels have it beside what is seen.</summary>
    public static LevelSolids From(Model model)
    {
        var boxes = new List<LevelBox>();
        var meshes = new List<LevelMesh>();
        foreach (ModelPart part in model.Parts)
        {
            if (part.Meshes.Length == 0)
                continue;
            if (part.Parent >= 0)
                throw new AssetException($"{model.Name}: \"{part.Name}\" lies under another part; colliders lie side by side.");
            string surface = part.Surface
                ?? throw new AssetException($"{model.Name}: \"{part.Name}\" has no surface; name one in its property \"surface\".");
            if (part.IsBox)
            {
                boxes.Add(new LevelBox(part.Position, Vector3.Abs(part.Scale), part.Rotation, surface, part.Layer));
                continue;
            }

            foreach (ModelMesh mesh in part.Meshes)
            {
                Vector3[] corners = Array.ConvertAll(mesh.Positions, c => part.Position + Vector3.Transform(c * part.Scale, part.Rotation));
                meshes.Add(new LevelMesh(new CollisionMesh(corners, Array.ConvertAll(mesh.Indices, i => (int)i)), surface, part.Layer));
            }
        }

        return new LevelSolids(boxes, meshes);
    }
}
