/*
 * Leads from one of the player's requests to the market page of the same thing, by loading its
 * summary and handing it to the trade screen.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Marketplace;

sealed class FindOnMarketplaceAction : IMarketplaceAction
{
    public string Caption => LocalizedTerms.Marketplace.Find;

    /// <summary>
    /// Open and closed requests both carry the definition id, which is all that the search needs.
    /// </summary>
    public bool IsAvailable(MarketplaceRequest request) => true;

    public void Execute(MarketplaceRequest request) => Find(request.DefinitionId).Forget();

    static async Task Find(int definitionId)
    {
        // A failure has been shown already.
        if (FoxieVorn.Instance is { } services && await UiTaskRunner.RunWithProgress(services.GetMarketItemSummary(definitionId)) is { } thing)
            TradeController.Instance?.ShowSummary(thing, returnsToList: false);
    }
}
