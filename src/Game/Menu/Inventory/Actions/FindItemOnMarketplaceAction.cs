/*
 * Leads from an owned item to the market summary of its definition. SellItemAction shares the
 * IsTraded rule for its market hint.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

sealed class FindItemOnMarketplaceAction : IInventoryAction
{
    public string Title => LocalizedTerms.Marketplace.Find;

    public bool IsAvailableForItem(InventoryItem thing) => IsTraded(thing.Definition!);

    /// <summary>Cases and boxes are the shop's alone.</summary>
    public static bool IsTraded(InventoryItemDefinition kind) => !kind.IsCase() && !kind.IsBox();

    public void RunForItem(InventoryItem thing) => Find(thing.Definition!.Id).Forget();

    static async Task Find(int definitionId)
    {
        // Without services, or when the summary comes back null, nothing opens. The trade screen
        // is looked up only after the wait.
        if (FoxieVorn.Instance is { } services && await UiTaskRunner.RunWithProgress(services.GetMarketItemSummary(definitionId)) is { } summary)
            TradeController.Instance?.ShowSummary(summary, returnsToList: false);
    }
}
