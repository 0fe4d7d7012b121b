/*
 * Takes off an item that can be worn and is worn now, with progress shown; EquipItemAction covers
 * the opposite state.
 */
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

sealed class UnequipItemAction : IInventoryAction
{
    public string Title => LocalizedTerms.Inventory.Unequip;

    public bool IsAvailableForItem(InventoryItem thing) => thing.Definition!.CanBeWorn() && thing.IsEquipped();

    public void RunForItem(InventoryItem thing) => UiTaskRunner.RunWithProgress(InventoryManager.Instance.SetEquipped(thing, false));
}
