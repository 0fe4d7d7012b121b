using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

sealed class EquipItemAction : IInventoryAction
{
    public string Title => LocalizedTerms.Inventory.Equip;

    public bool IsAvailableForItem(InventoryItem thing) => thing.Definition!.CanBeWorn() && !thing.IsEquipped();

    /// <summary>The next one waits for the answer: however fast somebody clicks, each place holds one thing.</summary>
    public void RunForItem(InventoryItem thing) => UiTaskRunner.RunWithProgress(InventoryManager.Instance.SetEquipped(thing, true));
}
