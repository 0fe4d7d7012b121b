using Quorvane.Engine;

namespace Quorvane.Zandrove;

public static class LayerUtil
{
    /// <summary>A child of this name, else the first one further down, depth first. Null if there is none.</summary>
    public static SceneObject? FindDeep(this SceneObject sceneObject, string name)
    {
        if (sceneObject.FindChild(name) is { } child)
            return child;
        foreach (SceneObject below in sceneObject.Children)
        {
            if (below.FindDeep(name) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>Moves an object with all below it, active or not, to one layer.</summary>
    public static void SetLayerRecursively(this SceneObject sceneObject, int layer)
    {
        sceneObject.Layer = layer;
        foreach (SceneObject child in sceneObject.Children)
            child.SetLayerRecursively(layer);
    }
}
