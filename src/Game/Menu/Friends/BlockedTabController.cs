/*
 * Lists blocked players page by page, each row with a button to unblock. The screen is both the
 * page source of its scroll view and the listener of the row actions: showing it reloads the list,
 * and an action that has ended refreshes its row.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>Whom the player has blocked. The services know of nobody yet.</summary>
public sealed class BlockedTabController : TabController<BlockedTabController>, IPageSource<Friend>, FriendActionListener
{
    const int PageSize = 20;

    FriendsPagingScrollView scrollView = null!;

    public static BlockedTabController Add(SceneObject parent)
    {
        BlockedTabController screen = parent.AddScreen(new BlockedTabController());
        // The list needs the screen as its listener, so the screen is made first and the field set
        // afterwards.
        screen.scrollView = FriendsPagingScrollView.Add(screen.Owner.AddPeopleColumn(), Rectangle.Fill(), screen, Icons.Lock, FriendAction.UnblockFriend);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        scrollView.SetPageSource(this, PageSize);
    }

    void IPageSource<Friend>.LoadPage(int page, int pageSize, Action<Friend[]> loaded, Action<Exception> failed) =>
        FindFriendsTabController.Load(FoxieVorn.Instance!.GetFriendsByStatus(RelationshipStatus.Blocked, page, pageSize), loaded, failed).Forget();

    /// <summary>
    /// Answers 0 at once, without asking the services.
    /// </summary>
    void IPageSource<Friend>.RequestCount(Action<int> counted, Action<Exception> failed) => counted(0);

    void FriendActionListener.OnActionExecuted(FriendAction action, Friend friend) => scrollView.RefreshItem(friend);

    protected override void OnShow()
    {
        MenuWorld.Instance?.Show(MenuPlace.Inventory, []);
        // Set at each showing, before the reload, so it is in the current language.
        scrollView.EmptyText = LocalizedTerms.Friends.NobodyBlocked;
        scrollView.Reload();
    }

    protected override void OnHide()
    {
    }
}
