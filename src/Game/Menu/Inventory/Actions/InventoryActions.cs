using System.Collections.Immutable;

namespace Quorvane.Zandrove.Inventory;

/// <summary>All that can be done with things, in the order of the menu: what players most often want comes first.</summary>
static class InventoryActions
{
    public static ImmutableArray<IInventoryAction> All { get; } =
    [
        new OpenItemAction(), new BuyItemAction(), new EquipItemAction(), new UnequipItemAction(), new InspectItemAction(), new CraftItemAction(),
        new SellItemAction(), new FindItemOnMarketplaceAction(),
    ];
}
