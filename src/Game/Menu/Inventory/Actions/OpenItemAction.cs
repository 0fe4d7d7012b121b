/*
 * Offers opening for owned cases and boxes, and passes the item itself, not its definition, to
 * OpenCaseController.
 */
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

sealed class OpenItemAction : IInventoryAction
{
    public string Title => LocalizedTerms.Inventory.Open;

    public bool IsAvailableForItem(InventoryItem thing) => thing.Definition!.IsCase() || thing.Definition!.IsBox();

    public void RunForItem(InventoryItem thing) => OpenCaseController.Instance?.ShowItem(thing);
}
