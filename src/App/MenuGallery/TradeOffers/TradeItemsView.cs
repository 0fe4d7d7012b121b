/*
 * Shows the items of one side of a trade as slides that only display: a click on one does nothing.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.App.MenuGallery.TradeOffers;

/// <summary>The things of one side, page by page.</summary>
sealed class TradeItemsView : SlideView<InventoryItemView, InventoryItem>
{
    /// <summary>
    /// Each item must have its definition set.
    /// </summary>
    protected override void BindItem(InventoryItemView view, InventoryItem item) => view.SetDefinition(item.Definition!);

    protected override void OnItemClicked(InventoryItemView view, InventoryItem item, PointerData pointer)
    {
    }
}
