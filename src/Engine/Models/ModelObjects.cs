namespace Quorvane.Engine;

public static class ModelObjects
{
    /// <summary>Marks a part that stands for another one in the distance.</summary>
    internal const string FarSuffix = "_LOD1";

    /// <summary>
    /// Makes scene objects of a model: one root with the given name and an object for every part below it, so that bones,
    /// sockets and movable pieces are found by name. Parts with meshes get a renderer.
    /// </summary>
    public static SceneObject Place(this Model model, string name, SceneObject? parent = null, int layer = 0)
    {
        var root = new SceneObject(name, parent, active: false) { Layer = layer };
        var objects = new SceneObject[model.Parts.Count];
        for (int i = 0; i < objects.Length; i++)
        {
            ModelPart part = model.Parts[i];
            var item = new SceneObject(part.Name, part.Parent < 0 ? root : objects[part.Parent]) { Layer = layer };
            item.Transform.SetLocalPose(part.Position, part.Rotation);
            item.Transform.LocalScale = part.Scale;
            objects[i] = item;
        }

        Transform[]? bones = model.Skeleton == null ? null : BonesOf(model, objects);
        for (int i = 0; i < objects.Length; i++)
        {
            ModelPart part = model.Parts[i];
            if (part.Name.EndsWith(FarSuffix, StringComparison.Ordinal))
                continue;
            foreach (ModelMesh mesh in part.Meshes)
            {
                objects[i].Add<Renderer>(part.IsSkinned
                    ? new SkinnedMeshRenderer { Mesh = mesh, MiddleMesh = part.MiddleMesh, FarMesh = FarMeshOf(model, part), Skeleton = model.Skeleton, Bones = bones }
                    : new MeshRenderer { Mesh = mesh });
            }
        }

        root.Active = true;
        return root;
    }

    static ModelMesh? FarMeshOf(Model model, ModelPart part) => model.Find(part.Name + FarSuffix)?.Meshes.FirstOrDefault();

    static Transform[] BonesOf(Model model, SceneObject[] objects) =>
    [
        .. model.Skeleton!.Bones.Select(bone => Array.Find(objects, o => o.Name == bone)?.Transform
            ?? throw new InvalidDataException($"{model.Name} has no part for its bone \"{bone}\".")),
    ];
}
