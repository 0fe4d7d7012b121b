using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>The place of people: friends and the lobby, the search for others, requests, and who is blocked.</summary>
public sealed class FriendsController : TabController<FriendsController>
{
    TabBar tabs = null!;
    FriendsTabController friends = null!;
    FindFriendsTabController find = null!;
    RequestsTabController requests = null!;
    BlockedTabController blocked = null!;

    public static FriendsController Add(SceneObject parent)
    {
        FriendsController screen = parent.AddScreen(new FriendsController());
        screen.tabs = screen.Owner.AddTabBar("Tabs", Rectangle.At(Corner.TopLeft, 112, 20, 808, Space.Control));
        screen.friends = FriendsTabController.Add(screen.Owner);
        screen.find = FindFriendsTabController.Add(screen.Owner);
        screen.requests = RequestsTabController.Add(screen.Owner);
        screen.blocked = BlockedTabController.Add(screen.Owner);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        tabs.AddTab(tabs.AddTabButton("Friends", Rectangle.Sized(130, 0), static () => LocalizedTerms.Friends.Title), friends);
        tabs.AddTab(tabs.AddTabButton("Find", Rectangle.Sized(130, 0), static () => LocalizedTerms.Friends.FindPlayers), find);
        tabs.AddTab(tabs.AddTabButton("Requests", Rectangle.Sized(130, 0), static () => LocalizedTerms.Friends.Requests), requests);
        tabs.AddTab(tabs.AddTabButton("Blocked", Rectangle.Sized(130, 0), static () => LocalizedTerms.Friends.Blocked), blocked);
    }

    public void ShowFriendsTab() => tabs.Select(friends);

    public void ShowRequestsTab() => tabs.Select(requests);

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
