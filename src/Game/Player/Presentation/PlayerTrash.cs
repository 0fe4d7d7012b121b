/*
 * Moves registered models under its own object and back to the parent noted at registration.
 * Register has to come first, as Park and Restore throw for an unknown map.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Where a player's models wait while they are not bound: hidden, and their animators off.</summary>
public sealed class PlayerTrash : LazySingleton<PlayerTrash>
{
    /// <summary>
    /// Registering again replaces the entry, so don't do it while a model is parked: its parent
    /// would then be the trash.
    /// </summary>
    readonly Dictionary<BipedMap, Entry> entries = [];

    /// <summary>Remembers where a model belongs.</summary>
    public void Register(BipedMap map) => entries[map] = new Entry(
        map.GetRequiredComponent<Animator>(),
        map.GetRequiredComponent<SkinnedMeshLodGroup>(),
        map.Owner.Parent ?? throw new ArgumentException($"{map} has no parent to be restored to.", nameof(map)));

    public void Park(BipedMap map)
    {
        Entry entry = entries[map];
        entry.LodGroup.SetVisible(false);
        entry.Animator.Enabled = false;
        map.Owner.SetParent(Owner, PoseChange.KeepLocal);
    }

    public void Restore(BipedMap map)
    {
        Entry entry = entries[map];
        // Moved before it is shown, the reverse of Park.
        map.Owner.SetParent(entry.Parent, PoseChange.KeepLocal);
        entry.LodGroup.SetVisible(true);
        entry.Animator.Enabled = true;
    }

    sealed record Entry(Animator Animator, SkinnedMeshLodGroup LodGroup, SceneObject Parent);
}
