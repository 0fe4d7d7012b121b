using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Holds objects that are not shown now, switched off, until they go back to where they came from.</summary>
public sealed class Trash : LazySingleton<Trash>
{
    readonly Dictionary<SceneObject, List<SceneObject>> parked = [];

    /// <summary>Takes an object from under its parent. One that is parked already stays so.</summary>
    public void Park(SceneObject item)
    {
        ArgumentNullException.ThrowIfNull(item);
        SceneObject parent = item.Parent ?? throw new ArgumentException($"{item.Path} has no parent to be restored to.", nameof(item));
        if (parent == Owner)
            return;
        if (!parked.TryGetValue(parent, out List<SceneObject>? items))
            parked.Add(parent, items = []);
        items.Add(item);
        item.Active = false;
        item.SetParent(Owner, PoseChange.KeepLocal);
    }

    /// <summary>Puts an object under a parent from which something was parked before, and switches it on.</summary>
    public void Restore(SceneObject item, SceneObject parent)
    {
        if (!parked.TryGetValue(parent, out List<SceneObject>? items))
            throw new InvalidOperationException($"Nothing was parked from under {parent.Path}.");
        items.Remove(item);
        item.SetParent(parent, PoseChange.KeepLocal);
        item.Active = true;
    }
}
