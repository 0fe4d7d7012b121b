/*
 * Lists friends in rows that share one popup menu, created beside the list in Add. A click marks
 * its row for as long as the menu belongs to it.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>The player's friends, all at once. A click opens the menu beside it.</summary>
public sealed class FriendsScrollView : ScrollView<FriendItemView, Friend>
{
    FriendActionPopupMenu menu = null!;

    /// <param name="rowHeight">See <see cref="FriendItemView.Add"/>.</param>
    public static FriendsScrollView Add(SceneObject parent, Rectangle place, float rowHeight)
    {
        var list = new FriendsScrollView { menu = FriendActionPopupMenu.Add(parent) };
        parent.AddList("Friends", place, list, content => FriendItemView.Add(content, rowHeight), emptyIcon: Icons.Friends);
        // Closing the menu takes the mark off the row, and by then there may be no selected slot.
        list.menu.Hidden = () => list.SelectedSlot?.RowView.SetSelected(false);
        return list;
    }

    protected override void BindRow(RowSlot<FriendItemView, Friend> slot) => slot.RowView.Show(slot.Data!);

    protected override void OnRowClicked(RowSlot<FriendItemView, Friend> slot, PointerData? pointer)
    {
        // The row is marked only if the menu really opened; a click without pointer data has no
        // place to open it at.
        if (pointer != null && menu.Show(slot.Data!, pointer.Position, rightFirst: false))
            slot.RowView.SetSelected(true);
    }

    protected override void OnRowDeselected(RowSlot<FriendItemView, Friend> slot) => slot.RowView.SetSelected(false);
}
