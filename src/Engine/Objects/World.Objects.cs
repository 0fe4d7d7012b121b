using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

public sealed partial class World
{
    readonly List<EngineObject> marked = [];
    readonly List<SiblingList> untidy = [];
    long objectCount;

    /// <summary>The first active object of this name in the loaded scenes, or null.</summary>
    public SceneObject? Find(string name)
    {
        foreach (SceneObject item in Scenes.AllObjects())
        {
            if (item.ActiveInHierarchy && item.Name == name && item.Exists())
                return item;
        }

        return null;
    }

    /// <summary>The first component of a class or interface in the loaded scenes, or null.</summary>
    public T? FindComponent<T>(bool includeInactive = false)
        where T : class
    {
        foreach (SceneObject item in Scenes.AllObjects())
        {
            if ((includeInactive || item.ActiveInHierarchy) && item.Exists() && item.Get<T>() is { } found)
                return found;
        }

        return null;
    }

    /// <summary>All components of a class or interface in the loaded scenes, in the order of their objects' creation.</summary>
    public List<T> FindComponents<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        foreach (SceneObject item in Scenes.AllObjects())
        {
            if ((includeInactive || item.ActiveInHierarchy) && item.Exists())
                item.GetAll(found);
        }

        return found;
    }

    /// <summary>
    /// Destroys an object with all below it, or a single component. It stops existing at once and gets no further step;
    /// its disabled and destroyed calls come at the end of the frame.
    /// </summary>
    public void Destroy(EngineObject? item)
    {
        if (!item.Exists())
            return;
        switch (item)
        {
            case SceneObject sceneObject:
                sceneObject.MarkDestroyed();
                break;
            case Component component:
                component.MarkDestroyed();
                break;
            default:
                item.IsDestroyed = true;
                break;
        }

        marked.Add(item);
    }

    /// <summary>Destroys an object with all below it, or a single component, inside this call.</summary>
    public void DestroyNow(EngineObject? item)
    {
        switch (item)
        {
            case SceneObject sceneObject:
                sceneObject.Remove();
                break;
            case Component component:
                component.Owner.Remove(component);
                break;
            case not null:
                item.IsDestroyed = true;
                break;
        }
    }

    /// <summary>For what was destroyed with its parent and then left it.</summary>
    internal void RemoveLater(SceneObject item) => marked.Add(item);

    /// <summary>Some of them are destroyed, and leave the list when the sweep is over.</summary>
    internal void TidyLater(SiblingList siblings)
    {
        if (siblings.HasGone)
            return;
        siblings.HasGone = true;
        untidy.Add(siblings);
    }

    /// <summary>Changes whenever an object gets another parent.</summary>
    internal int HierarchyVersion { get; set; }

    internal long NextObjectNumber() => ++objectCount;

    internal void LogFailure(Component? component, string call, Exception e) =>
        Log.LogError(e, "{Component}: {Call} failed", component, call);

    void DestroyMarked()
    {
        // What a destroyed call destroys goes in the same sweep.
        for (int i = 0; i < marked.Count; i++)
        {
            if (marked[i] is SceneObject item)
                item.Remove(amongMany: true);
            else
                DestroyNow(marked[i]);
        }

        marked.Clear();
        foreach (SiblingList siblings in untidy)
            siblings.RemoveGone();
        untidy.Clear();
    }
}
