/*
 * Fills the pages of the market's grid with cells and opens a thing's summary on a click. New
 * cells are bound afresh, while an item replaced in place goes through Refresh, so that its change
 * is seen. The column width is shared out before the base class does its own work.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>The market's list, page by page. A click leads to the market of that thing.</summary>
public sealed class TradesSliderView : PagingSlideView<TradeItemView, MarketItemSummary>
{
    public override void Initialize()
    {
        LayoutGroup!.ShareWidth();
        base.Initialize();
    }

    public override void LateUpdate(float seconds)
    {
        // The width can change while the list is open; ShareWidth sets the cell size only when the
        // result differs.
        LayoutGroup!.ShareWidth();
        base.LateUpdate(seconds);
    }

    protected override void BindItem(TradeItemView view, MarketItemSummary item) => view.Bind(item);

    protected override void RebindItem(TradeItemView view, MarketItemSummary item) => view.Refresh(item);

    protected override void OnItemClicked(TradeItemView view, MarketItemSummary item, PointerData pointer) =>
        TradeController.Instance?.ShowSummary(item, returnsToList: true);

    protected override void UpdateCounter()
    {
        base.UpdateCounter();
        ItemsCounter!.Value = ItemCount == 0 ? "" : LocalizedTerms.Marketplace.Count.With(ItemCount);   // the list may still load
    }
}
