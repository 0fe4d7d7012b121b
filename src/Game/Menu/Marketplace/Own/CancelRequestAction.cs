/*
 * Withdraws one of the player's own requests through the services, and is available only while the
 * request is an open one.
 */
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>The list changes when the services tell that it is done.</summary>
sealed class CancelRequestAction : IMarketplaceAction
{
    public string Caption => LocalizedTerms.Marketplace.Withdraw;

    public bool IsAvailable(MarketplaceRequest request) => request is OpenMarketplaceRequest;

    public void Execute(MarketplaceRequest request)
    {
        FoxieVorn services = FoxieVorn.Instance!;
        // A purchase is closed by the id of the wanted thing, a sale by the id of the request
        // itself.
        _ = UiTaskRunner.RunWithProgress(request.IsPurchase ? services.ClosePurchase(request.DefinitionId) : services.CloseSale(request.Id));
    }
}
