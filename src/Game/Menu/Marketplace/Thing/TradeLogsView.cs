/*
 * Keeps a short, passing log of market events by taking a line from a TimedBatchRunner for each
 * and letting TradeLogView write it. TradeController feeds it from its event handlers and clears
 * it when the tab hides.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>What happens on the market of one thing right now: a few lines, which go by themselves.</summary>
public sealed class TradeLogsView : View
{
    const int MostLines = 3;
    const float SecondsShown = 30;

    TimedBatchRunner<TradeLogView> lines = null!;

    public bool ShowsAny => lines.ShowsAny;

    public static TradeLogsView Add(SceneObject column)
    {
        column.Add(new VerticalLayout { Spacing = Space.Small, Alignment = Corner.Top });
        return column.Add(new TradeLogsView { lines = new TimedBatchRunner<TradeLogView>(TradeLogView.Add(column), MostLines, SecondsShown) });
    }

    public void AddOpened(OpenMarketplaceRequest offer) => lines.Get().ShowNewSale(offer);

    public void AddClosed(ClosedMarketplaceRequest closed)
    {
        ArgumentNullException.ThrowIfNull(closed);
        // A line is taken only inside the branches, so that a result other than these two doesn't
        // use one up for nothing.
        if (closed.Result == MarketplaceTransactionResult.Cancelled)
            lines.Get().ShowCancelled(closed);
        else if (closed.Result == MarketplaceTransactionResult.SuccessTransaction)
            lines.Get().ShowSold(closed);
    }

    public void Clear() => lines.Clear();
}
