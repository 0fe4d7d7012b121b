using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Friends;

/// <summary>Players whom the services find, page by page. A click opens the menu beside it.</summary>
public sealed class FriendsPagingScrollView : PagingScrollView<PlayerItemView, Friend>
{
    FriendActionPopupMenu menu = null!;
    FriendActionListener listener = null!;

    /// <param name="listener">Hears of whatever was done from a row or its menu.</param>
    /// <param name="wanted">What can be done in the rows.</param>
    public static FriendsPagingScrollView Add(SceneObject parent, Rectangle place, FriendActionListener listener, Icon emptyIcon, params FriendAction[] wanted)
    {
        var list = new FriendsPagingScrollView { menu = FriendActionPopupMenu.Add(parent), listener = listener };
        place.SizeDelta += new Vector2(Parts.ListBarRoom, 0);   // the rows end where their column does
        place.Position += new Vector2(Parts.ListBarRoom / 2, 0);
        parent.AddList("Players", place, list, content => PlayerItemView.Add(content, wanted), emptyIcon: emptyIcon);
        list.menu.Listener = listener;
        list.menu.Hidden = () => list.SelectedSlot?.RowView.SetSelected(false);
        return list;
    }

    protected override void BindRow(RowSlot<PlayerItemView, Friend> slot)
    {
        slot.RowView.Refusal!.Listener = slot.RowView.Wanted!.Listener = listener;
        slot.RowView.Show(slot.Data!);
    }

    protected override void OnRowClicked(RowSlot<PlayerItemView, Friend> slot, PointerData? pointer)
    {
        if (pointer != null && menu.Show(slot.Data!, pointer.Position))
            slot.RowView.SetSelected(true);
    }

    protected override void OnRowDeselected(RowSlot<PlayerItemView, Friend> slot) => slot.RowView.SetSelected(false);
}
