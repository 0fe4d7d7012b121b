/*
 * Lists up to five friends, those that come first by FriendOrder, under a title with the number
 * online. While it is enabled, changes of friends or of the profile only set isStale, and the next
 * Update reads and sorts the friends once. The rows come from a pool and are filled anew each
 * time, and all share one popup menu. Who has no friends sees a row that leads to the search for
 * players instead.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Menu;

/// <summary>The friends who are most likely to play now.</summary>
public sealed class ShortFriendsView : View
{
    /// <summary>
    /// Both the size of the pool and the most friends that Refresh takes, so there is a row for
    /// each of them.
    /// </summary>
    const int Rows = 5;
    const float RowHeight = 52;
    const float Width = 304;

    ViewPool<FriendItemView> rows = null!;
    Text count = null!;
    SceneObject wayToFriends = null!;
    bool isStale;

    public static void Add(SceneObject parent)
    {
        parent.AddImage("Shade", Rectangle.At(Corner.TopRight, -300, -150, 760, 300), Parts.Glow, Colors.Shade.WithAlpha(0.8f));
        SceneObject item = parent.AddElement("Friends", Rectangle.At(Corner.TopRight, Space.Screen, Space.Screen, Width, 0));
        // The height of 0 above is only a start: it follows the rows that are shown.
        item.Get<Rectangle>()!.FitHeight = true;
        item.Add(new VerticalLayout { Spacing = Space.Tight });
        SceneObject head = item.AddElement("Head", Rectangle.Sized(0, 32));
        Text title = head.AddText("Title", Rectangle.Fill(), static () => LocalizedTerms.Friends.Title, TextStyles.Heading);
        Text count = head.AddText("Count", Rectangle.Fill(), "", TextStyles.Small with { Weight = FontWeight.SemiBold }, null, Corner.Right);
        title.Shadow = count.Shadow = Color.Hex(0x04090E, 0.36f);
        SceneObject wayToFriends = AddWayToFriends(item);
        FriendActionPopupMenu menu = FriendActionPopupMenu.Add(parent);
        var view = new ShortFriendsView { count = count, wayToFriends = wayToFriends, rows = new ViewPool<FriendItemView>(FriendItemView.Add(item, RowHeight), Rows) };
        // The friend is read from the row at the click, so one click area serves whoever the row
        // shows by then.
        foreach (FriendItemView row in view.rows.Take(Rows))
            row.Owner.Add(new ClickArea { Clicked = pointer => ShowMenu(menu, row, pointer) });
        // The rows were taken only to get their click areas; Refresh brings out those it needs.
        view.rows.HideAll();
        item.Add(view);
    }

    public override void OnEnabled()
    {
        FoxieVorn.Instance?.FriendUpdated.Add(MarkStale);
        FoxieVorn.Instance?.ProfileChanged.Add(MarkStale);
        // Changes while it was disabled were not heard, so the list is read again in any case.
        isStale = true;
    }

    public override void OnDisabled()
    {
        FoxieVorn.Instance?.FriendUpdated.Remove(MarkStale);
        FoxieVorn.Instance?.ProfileChanged.Remove(MarkStale);
    }

    /// <summary>Many friends may change in one message.</summary>
    public override void Update(float seconds)
    {
        // Thirty changes before one frame cost one refresh, not thirty.
        if (isStale)
            Refresh();
        isStale = false;
    }

    /// <summary>
    /// FriendUpdated brings the friend along and ProfileChanged brings nothing, hence two forms.
    /// Which friend it was does not matter, as the whole list is read again.
    /// </summary>
    void MarkStale(Friend friend) => isStale = true;

    void MarkStale() => isStale = true;

    void Refresh()
    {
        // Without the service the list is empty, which looks the same as having no friends.
        Friend[] friends = FoxieVorn.Instance?.GetFriends() ?? [];
        wayToFriends.Active = friends.Length == 0;
        // Counts all friends and not only the rows: with 12 friends of whom 7 are online, the text
        // gets 7 and 12.
        count.Value = friends.Length == 0 ? "" : LocalizedTerms.Play.FriendsOnline.With(friends.Count(static friend => friend.OnlineStatus == OnlineStatus.StateOnline), friends.Length);
        // The greatest by FriendOrder come first; equal ones keep the order in which GetFriends
        // gave them.
        Friend[] first = [.. friends.OrderDescending(FriendOrder.Instance).Take(Rows)];
        FriendItemView[] shown = rows.Take(first.Length);
        for (int i = 0; i < first.Length; i++)
            shown[i].Show(first[i]);
    }

    /// <summary>For those who have none yet.</summary>
    static SceneObject AddWayToFriends(SceneObject parent)
    {
        SceneObject row = parent.AddElement("Find", Rectangle.Sized(0, RowHeight));
        row.Active = false;   // until it is true
        row.Add(new Image { Sprite = Shapes.Control, Color = Colors.CardPointed });
        row.AddImage("Icon", Rectangle.At(Corner.Left, Space.Large, 0, 20, 20), Icons.Search, Colors.Text);
        row.AddText("Text", Rectangle.Fill(new Edges(48, 0, Space.Medium, 0)), static () => LocalizedTerms.Friends.NoFriends, TextStyles.Small).Wrap = true;
        row.Add(new Button { Colors = ButtonLook.CardStates }).Clicked += static () => MainController.Instance?.OpenSearchForPlayers().Forget();
        row.Add(new ButtonClickPlay());
        return row;
    }

    static void ShowMenu(FriendActionPopupMenu menu, FriendItemView row, PointerData pointer)
    {
        // The menu is shared, so each opening tells it which row to release when it hides. The row
        // is marked only if the menu did open, or nothing would take the mark away.
        menu.Hidden = () => row.SetSelected(false);
        if (menu.Show(row.Friend!, pointer.Position, rightFirst: false))
            row.SetSelected(true);
    }
}
