/*
 * Shows the thing of a request in the inspect view, and is available only if the inventory manager
 * finds a skin under its definition id.
 */
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Only skins can be turned and looked at.</summary>
sealed class InspectAction : IMarketplaceAction
{
    public string Caption => LocalizedTerms.Inventory.Inspect;

    public bool IsAvailable(MarketplaceRequest request) => InventoryManager.Instance.FindSkin(request.DefinitionId) != null;

    public void Execute(MarketplaceRequest request) => InspectController.Instance?.Show(request.Definition);
}
