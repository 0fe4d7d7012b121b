using Quorvane.Engine;

namespace Quorvane.Zandrove.Match.Level;

/// <summary>What hides players and effects from each other, and stops bullets.</summary>
public static partial class LevelObjects
{
    static void AddOccluders(LevelFile level, SceneObject root)
    {
        var occluders = new SceneObject("Occluders", root) { Layer = Layers.DynamicOcclusion };
        foreach (LevelBounds box in level.Occluders)
            occluders.Add(new BoxCollider { Center = box.Centre, Size = box.Size, IsTrigger = true });
        occluders.Add(new LevelCover([.. level.Occluders.Select(static box => box.Box)]));
    }
}
