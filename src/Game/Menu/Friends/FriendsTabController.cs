/*
 * Shows the player's friends in a panel at the right, with a search field and a count of those
 * online, and runs the lobby screen beside it. While the tab is shown, service events only set a
 * mark, and the next Update rebuilds the list from it. A search goes through Reload instead, which
 * acts at once. LateUpdate fits the panel and the lobby's free room to the width of the screen.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>The player's friends, with the lobby beside them.</summary>
public sealed class FriendsTabController : TabController<FriendsTabController>
{
    const float Width = 320;
    const float NarrowWidth = 264;

    /// <summary>Below it, the list leaves more room to the lobby.</summary>
    const float NarrowScreen = 1200;

    LobbyController lobby = null!;
    Rectangle panel = null!;
    TextField searchField = null!;
    Text inGameText = null!;
    FriendsScrollView friendsScrollView = null!;
    /// <summary>
    /// Screen width at the last layout. It starts at 0, so the first LateUpdate with a real width
    /// always lays things out.
    /// </summary>
    float shownWidth;

    /// <summary>Several changes come in one message, and the list is built once for all.</summary>
    bool isStale;

    public static FriendsTabController Add(SceneObject parent)
    {
        const float rowHeight = 64;
        FriendsTabController screen = parent.AddScreen(new FriendsTabController());
        screen.lobby = LobbyController.Add(screen.Owner);
        SceneObject panel = screen.Owner.AddImage("Friends", PlaceOf(Width), Shapes.Panel, Colors.Screen).Owner;
        panel.Require<Image>().TakesPointer = true;
        screen.panel = panel.Require<Rectangle>();
        SceneObject line = panel.AddElement("Search", Rectangle.Along(Side.Top, Space.Control, Space.Medium, Space.Medium));
        line.Add(new HorizontalLayout { Spacing = Space.Small });
        screen.searchField = line.AddTextField("Text", Rectangle.Sized(0, 0, grow: 1), static () => LocalizedTerms.Friends.SearchFriends);
        screen.searchField.EditingEnded += _ => screen.Reload();
        line.AddButton("Search", Rectangle.Sized(Space.Control, 0), "", ButtonLook.Normal, Icons.Search).Clicked += screen.Reload;
        screen.inGameText = panel.AddText("Count", Rectangle.Along(Side.Top, 18, 61, Space.Large), "", TextStyles.Small, Colors.TextSoft);
        screen.friendsScrollView = FriendsScrollView.Add(panel, Rectangle.Fill(new Edges(Space.Small, Space.Small, 0, 88)), rowHeight);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        lobby.Init();
    }

    public override void RequestLeave(Action<bool> answer) => lobby.RequestLeave(answer);

    public override void Update(float seconds)
    {
        if (isStale)
            Refresh();
    }

    public override void LateUpdate(float seconds)
    {
        float width = Owner.Require<Rectangle>().Width;
        if (width == shownWidth)
            return;
        shownWidth = width;
        // A screen 1199 wide gets the panel of 264, one of exactly 1200 gets 320. The lobby's room
        // is worked out from the result, so it has to follow.
        panel.Width = width < NarrowScreen ? NarrowWidth : Width;
        lobby.LeaveRoomAtRight(panel.Width + (2 * Space.Screen) - Space.Small);
    }

    protected override void OnShow()
    {
        lobby.Open();
        // Cleared before Reload, which reads the field: an old search would otherwise still filter
        // the newly opened list.
        searchField.Value = "";
        Reload();
        if (FoxieVorn.Instance is not { } services)
            return;
        // Each handler added here is removed in OnHide, so opening the tab repeatedly doesn't pile
        // them up.
        services.FriendUpdated.Add(OnFriendChanged);
        services.ProfileRefreshed.Add(MarkStale);
        services.LobbyChanged.Add(MarkStale);
    }

    protected override void OnHide()
    {
        if (FoxieVorn.Instance is { } services)
        {
            services.FriendUpdated.Remove(OnFriendChanged);
            services.ProfileRefreshed.Remove(MarkStale);
            services.LobbyChanged.Remove(MarkStale);
        }

        lobby.Close();
    }

    static Rectangle PlaceOf(float width)
    {
        // The height is the parent's less 44, which centred would leave 22 above and below; the
        // shift by (24 - 20) / 2 = 2 makes that 20 above and 24 below.
        const float top = 20, bottom = 24;
        Rectangle place = Rectangle.Along(Side.Right, width, Space.Screen);
        (place.SizeDelta, place.Position) = (new(width, -top - bottom), new(-Space.Screen, (bottom - top) / 2));
        return place;
    }

    void OnFriendChanged(Friend friend) => MarkStale();

    void MarkStale() => isStale = true;

    /// <summary>Shows whom the search field asks for, from the top.</summary>
    void Reload()
    {
        // Emptying the list first is what sets a search apart from Refresh, which alone renews the
        // items after a change.
        friendsScrollView.SetItems([]);
        Refresh();
    }

    void Refresh()
    {
        // Reset here and not in Update, so that a Reload also uses up a waiting mark and the same
        // list isn't built twice.
        isStale = false;
        friendsScrollView.UpdateItems(BuildList());
        friendsScrollView.EmptyText = searchField.Value.Length > 0 ? LocalizedTerms.Friends.NoSuchFriend : LocalizedTerms.Friends.NoFriends;
        // Counted over all friends, whatever is searched for: with 3 of 10 online, a search that
        // finds one friend still shows 3 and 10.
        Friend[] all = FoxieVorn.Instance?.GetFriends() ?? [];
        int online = all.Count(static friend => friend.OnlineStatus == OnlineStatus.StateOnline);
        inGameText.Value = LocalizedTerms.Friends.OnlineCount.With(online, all.Length);
    }

    IEnumerable<Friend> BuildList()
    {
        string text = searchField.Value;
        Friend[] friends = FoxieVorn.Instance?.GetFriends() ?? [];
        // An id must match in full, a name only in part and in any case: "ann" finds "Joanna".
        if (text.Length > 0)
            friends = Array.FindAll(friends, friend => friend.Uid == text || friend.Name.Contains(text, StringComparison.CurrentCultureIgnoreCase));
        // The greatest by FriendOrder come first. Sorting gives a new sequence and leaves the
        // array itself in its order.
        return friends.OrderDescending(FriendOrder.Instance);
    }
}
