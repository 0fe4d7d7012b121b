using Quorvane.Engine;

namespace Quorvane.Zandrove;

public static class CanvasLookup
{
    /// <summary>The canvas on which an object lies, or null.</summary>
    public static Canvas? FindCanvas(this SceneObject sceneObject) => sceneObject.GetAbove<Canvas>();
}
