using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Effects;

/// <summary>Copies of somebody and their weapon, in the pose in which they are now. They stay when the player is gone.</summary>
static class Likeness
{
    /// <param name="parent">Gets the copy, and the bones below it.</param>
    public static SkinnedMeshRenderer Copy(SkinnedMeshRenderer seen, SceneObject parent) => parent.Add(new SkinnedMeshRenderer
    {
        Mesh = seen.Mesh, Material = seen.Material, Skeleton = seen.Skeleton, Bones = [.. seen.Bones!.Select(bone => Copy(bone, parent))],
    });

    /// <summary>All pieces that are seen.</summary>
    public static List<MeshRenderer> Copy(WeaponController? weapon, SceneObject parent)
    {
        List<MeshRenderer> copies = [];
        foreach (MeshRenderer part in weapon?.Owner.GetAllBelow<MeshRenderer>() ?? [])
        {
            if (part.Enabled)
                copies.Add(Copy(part.Transform, parent).Owner.Add(new MeshRenderer { Mesh = part.Mesh, Material = part.Material, CastsShadow = part.CastsShadow }));
        }

        return copies;
    }

    public static Transform Copy(Transform part, SceneObject parent)
    {
        Transform copy = new SceneObject(part.Owner.Name, parent) { Layer = parent.Layer }.Transform;
        copy.SetPose(part.Position, part.Rotation);
        copy.LocalScale = part.Scale;
        return copy;
    }
}
