/*
 * Sorts a list of items once, in the constructor, into the lookups and numbers that the properties
 * then give out; these aren't updated afterwards.
 */
using Quorvane.Vorn;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What the player owned at one moment, and what follows from it.</summary>
sealed class OwnedThings
{
    readonly Dictionary<WeaponId, SkinDefinition> skins = [];
    readonly HashSet<int> definitions = [];

    public OwnedThings(object? source, InventoryItem[] items)
    {
        (Source, Items) = (source, items);
        foreach (InventoryItem item in items)
        {
            int id = item.Definition!.Id;
            definitions.Add(id);
            if (ItemStateFlags.IsNew(item.Flags))
                NewCount++;
            // New things are counted before this, worn or not; what follows takes only worn ones.
            if (!ItemStateFlags.IsEquipped(item.Flags))
                continue;
            // Of two worn skins for one weapon the later in the list wins, as does the later badge
            // or sound.
            if (SkinFile.Load().ById.TryGetValue(id, out SkinDefinition? skin))
                skins[skin.WeaponId] = skin;
            else if (ItemKinds.IsBadgeId(id))
                BadgeId = id;
            else if (ItemKinds.IsSoundId(id))
                SoundId = id;
        }
    }

    /// <summary>What they were read from.</summary>
    public object? Source { get; }

    public IReadOnlyList<InventoryItem> Items { get; }

    public int NewCount { get; }

    /// <summary>
    /// 0 when no badge is worn.
    /// </summary>
    public int BadgeId { get; }

    public int SoundId { get; }

    public IReadOnlyDictionary<WeaponId, SkinDefinition> Skins => skins;

    public IReadOnlySet<int> Definitions => definitions;
}
