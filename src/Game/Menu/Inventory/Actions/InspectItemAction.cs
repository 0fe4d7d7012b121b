using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Skins are turned and looked at; of cases and boxes in the shop one sees what may be in them.</summary>
sealed class InspectItemAction : IInventoryAction
{
    public string Title => LocalizedTerms.Inventory.Inspect;

    public bool IsAvailableForItem(InventoryItem thing) => InventoryManager.Instance.FindSkin(thing.Definition!.Id) != null;

    public bool IsAvailableForDefinition(InventoryItemDefinition thing) => thing.IsCase() || thing.IsBox();

    public void RunForItem(InventoryItem thing) => InspectController.Instance?.Show(thing.Definition!);

    public void RunForDefinition(InventoryItemDefinition thing) => OpenCaseController.Instance?.ShowDefinition(thing);
}
