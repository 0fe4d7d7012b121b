namespace Quorvane.Engine;

/// <summary>
/// What a model file (binary glTF) holds, in the game's left-handed space: parts with their meshes, bones and clips. It never changes,
/// needs no window, and may be shared by worlds and threads.
/// </summary>
public sealed class Model
{
    internal Model(string name, ModelPart[] parts, Skeleton? skeleton, Dictionary<string, AnimationClip> clips)
    {
        Name = name;
        Parts = parts;
        Skeleton = skeleton;
        Clips = clips;
    }

    /// <summary>Its path in the assets folder.</summary>
    public string Name { get; }

    /// <summary>Parents come before their children.</summary>
    public IReadOnlyList<ModelPart> Parts { get; }

    /// <summary>The bones that move the skinned meshes, or null.</summary>
    public Skeleton? Skeleton { get; }

    public IReadOnlyDictionary<string, AnimationClip> Clips { get; }

    /// <summary>The part of this name, or null.</summary>
    public ModelPart? Find(string partName)
    {
        foreach (ModelPart part in Parts)
        {
            if (part.Name == partName)
                return part;
        }

        return null;
    }

    public override string ToString() => Name;
}
