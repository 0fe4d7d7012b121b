using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The order in which players see their things.</summary>
static class ItemOrder
{
    const int EachRarity = 10;

    /// <summary>
    /// What is new comes first: skins, the rarest before the others, then cases, boxes, and the rest. Below it cases and boxes stand before
    /// skins, since they wait to be opened. What is equal stays in the order in which it came.
    /// </summary>
    public static IEnumerable<InventoryItem> InOrder(this IEnumerable<InventoryItem> things) => things.OrderByDescending(RankOf);

    static int RankOf(InventoryItem thing)
    {
        int skin = ItemKinds.IsSkinId(thing.Definition!.Id) ? 3 + (int)thing.Definition.GetRarity() : 0;
        int container = thing.Definition.IsCase() ? 2 : thing.Definition.IsBox() ? 1 : 0;
        return thing.IsNew() ? (2 * EachRarity * EachRarity) + skin + container : (EachRarity * container) + skin;
    }
}
