using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// Takes finished screens out of scenes that exist only to hold them. What was loaded waits, switched off, under this
/// object, until somebody takes it.
/// </summary>
public sealed class ScenePrefab : LazySingleton<ScenePrefab>
{
    /// <summary>Name of the object whose canvas holds everything that waits.</summary>
    public const string CanvasName = "Canvas";

    public override void OnCreated()
    {
        SceneObject canvas = World.Find(CanvasName)
            ?? throw new InvalidOperationException($"No scene has an object named \"{CanvasName}\" to keep screens under.");
        canvas.GetRequiredComponent<Canvas>();
        Owner.SetParent(canvas, PoseChange.KeepLocal);
        Owner.SiblingIndex = 0;   // behind everything else on the canvas
    }

    /// <summary>Loads a scene, keeps the first active T of each of its roots, and unloads the rest.</summary>
    public IEnumerator<Wait> Load<T>(string sceneName)
        where T : Component
    {
        Scene? scene = World.Scenes.Find(sceneName);
        if (scene == null)
        {
            SceneLoad load = World.Scenes.LoadAdditive(sceneName);
            yield return Wait.For(load);
            scene = load.Task.GetAwaiter().GetResult();
        }

        foreach (SceneObject root in scene.Roots.ToArray())
        {
            if (root.GetBelow<T>() is not { } found)
                continue;
            found.Owner.Active = false;
            found.Owner.SetParent(Owner, PoseChange.KeepLocal);
        }

        yield return Wait.For(World.Scenes.Unload(scene));
    }

    /// <summary>Hands out a T that waits here, and puts it under a parent.</summary>
    public T Take<T>(SceneObject parent, bool active)
        where T : Component
    {
        T found = Owner.GetBelow<T>(includeInactive: true)
            ?? throw new InvalidOperationException($"No {typeof(T).FullName} is waiting. Load the scene that holds it first.");
        found.Owner.SetParent(parent, PoseChange.KeepLocal);
        found.Owner.Active = active;
        return found;
    }
}
