/*
 * Builds the four people screens under one tab bar and takes the player to the one asked for. Add
 * creates the screens and the bar, and Init, which needs them, ties each button to its screen.
 * After that the Show methods work through the bar's selection, and the question whether the
 * player may leave goes to the tab that is open.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Friends;

/// <summary>The place of people: friends and the lobby, the search for others, requests, and who is blocked.</summary>
public sealed class FriendsController : TabController<FriendsController>
{
    TabBar tabs = null!;
    FriendsTabController friends = null!;
    FindFriendsTabController find = null!;
    RequestsTabController requests = null!;
    BlockedTabController blocked = null!;

    /// <summary>How many players wait for an answer.</summary>
    public override int NotificationCount => requests.NotificationCount;

    public override bool HasTabsAtTop => true;

    public static FriendsController Add(SceneObject parent)
    {
        FriendsController screen = parent.AddScreen(new FriendsController());
        screen.friends = FriendsTabController.Add(screen.Owner);
        screen.find = FindFriendsTabController.Add(screen.Owner);
        screen.requests = RequestsTabController.Add(screen.Owner);
        screen.blocked = BlockedTabController.Add(screen.Owner);
        screen.tabs = screen.Owner.AddMenuTabs();   // above their screens
        return screen;
    }

    public override void Init()
    {
        base.Init();
        // NotificationCount is read from the requests tab, so a change there has to be raised
        // again here for whoever listens to this screen.
        requests.NotificationCountChanged += RaiseNotificationCountChanged;
        tabs.AddTab(tabs.AddTabButton("Friends", new Rectangle { FitWidth = true }, static () => LocalizedTerms.Friends.Title), friends);
        tabs.AddTab(tabs.AddTabButton("Find", new Rectangle { FitWidth = true }, static () => LocalizedTerms.Friends.FindPlayers), find);
        tabs.AddTab(tabs.AddTabButton("Requests", new Rectangle { FitWidth = true }, static () => LocalizedTerms.Friends.Requests), requests);
        tabs.AddTab(tabs.AddTabButton("Blocked", new Rectangle { FitWidth = true }, static () => LocalizedTerms.Friends.Blocked), blocked);
    }

    public void ShowFriendsTab() => tabs.Select(friends);

    public void ShowRequestsTab()
    {
        if (tabs.Current == requests)
            requests.ShowNewRequests();   // somebody has asked meanwhile
        else
            tabs.Select(requests);
    }

    public void ShowBlockedTab() => tabs.Select(blocked);

    /// <param name="text">What to look for at once.</param>
    public void ShowFindTab(string text = "")
    {
        // The tab is selected before the search starts, so Find works on the screen that is now
        // open.
        tabs.Select(find);
        find.Find(text);
    }

    public override void ShowStart() => ShowFriendsTab();

    /// <summary>
    /// The open tab decides and may answer later, through the callback; with no tab open the answer
    /// is yes at once.
    /// </summary>
    public override void RequestLeave(Action<bool> answer)
    {
        if (tabs.Current is { } open)
            open.RequestLeave(answer);
        else
            answer(true);
    }

    protected override void OnShow() => tabs.Select(friends);

    protected override void OnHide() => tabs.CloseCurrent();
}
