/*
 * Lists friends in pages and keeps each row's highlight in step with the selection.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Friends;

namespace Quorvane.Zandrove.App.MenuGallery.TradeOffers;

/// <summary>Friends with whom there is an offer.</summary>
sealed class TradeOffersScrollView : PagingScrollView<FriendRowView, Friend>
{
    /// <summary>
    /// The highlight is set at every binding, so that a view bound to another friend doesn't keep
    /// the mark of the previous one.
    /// </summary>
    protected override void BindRow(RowSlot<FriendRowView, Friend> slot)
    {
        slot.RowView.Bind(slot.Data!);
        slot.RowView.SetSelected(slot.Selected);
    }

    protected override void OnRowClicked(RowSlot<FriendRowView, Friend> slot, PointerData? pointer) => slot.RowView.SetSelected(true);

    protected override void OnRowDeselected(RowSlot<FriendRowView, Friend> slot) => slot.RowView.SetSelected(false);
}
