using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>One thing on the market: who sells it, and what happens right now.</summary>
public sealed class TradeController : TabController<TradeController>
{
    bool returnsToList;

    public MarketItemSummary? Thing { get; private set; }

    public static TradeController Add(SceneObject parent) => parent.AddScreen(new TradeController());

    /// <param name="returnsToList">The market's list opens again afterwards.</param>
    public void ShowSummary(MarketItemSummary thing, bool returnsToList)
    {
        (Thing, this.returnsToList) = (thing, returnsToList);
        Open();
    }

    protected override void OnShow()
    {
    }

    protected override void OnHide()
    {
        if (returnsToList)
            TradesTabController.Instance?.Open();
    }
}
