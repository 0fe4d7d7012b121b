using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Nothing is better than an arcane thing, so those can't be crafted into one.</summary>
sealed class CraftItemAction : IInventoryAction
{
    public string Title => LocalizedTerms.Inventory.Craft;

    public bool IsAvailableForItem(InventoryItem thing) => thing.Definition!.GetRarity() is > ItemRarity.None and < ItemRarity.Arcane;

    public void RunForItem(InventoryItem thing) => CraftController.Instance?.Show(thing);
}
