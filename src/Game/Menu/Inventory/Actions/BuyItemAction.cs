/*
 * Offers buying for shop definitions with at least one buy price, and passes the chosen one to
 * BuyCaseController.
 */
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

sealed class BuyItemAction : IInventoryAction
{
    public string Title => LocalizedTerms.Inventory.Buy;

    public bool IsAvailableForDefinition(InventoryItemDefinition thing) => thing.BuyPrices.Count > 0;

    public void RunForDefinition(InventoryItemDefinition thing) => BuyCaseController.Instance?.Show(thing);
}
