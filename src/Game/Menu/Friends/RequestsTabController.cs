/*
 * Lists friend requests by status, page by page, with a filter for new, ignored and sent ones. The
 * screen is both the page source of its list and the listener for actions done in the rows. A new
 * filter value or a finished action reloads the list, which then asks LoadPage for its pages.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>Who wants to be a friend, and whom the player has asked.</summary>
public sealed class RequestsTabController : TabController<RequestsTabController>, IPageSource<Friend>, FriendActionListener
{
    const int PageSize = 20;

    FriendsPagingScrollView scrollView = null!;
    RadioButtonGroup<RelationshipStatus> filter = null!;

    /// <summary>
    /// Zero as long as there are no services to ask.
    /// </summary>
    public override int NotificationCount => FoxieVorn.Instance?.GetFriendRequestCount() ?? 0;

    public static RequestsTabController Add(SceneObject parent)
    {
        RequestsTabController screen = parent.AddScreen(new RequestsTabController());
        SceneObject column = screen.Owner.AddPeopleColumn();
        Rectangle place = Rectangle.At(Corner.TopLeft, 0, 0, 0, Space.Control);
        place.FitWidth = true;
        column.AddSegments("Filter", place, screen.filter = new RadioButtonGroup<RelationshipStatus>());
        // Passing the screen as listener is what brings actions from the rows and their menu back
        // to OnActionExecuted.
        screen.scrollView = FriendsPagingScrollView.Add(column, Rectangle.Fill(new Edges(0, 0, 0, Space.Control + Space.Medium)),
            screen, Icons.Friends, FriendAction.AddFriend, FriendAction.RevokeFriend);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        scrollView.SetPageSource(this, PageSize);
        // The last arm serves RequestRecipient, the only one of the three options below that isn't
        // named.
        filter.SetFormatter(static status => status switch
        {
            RelationshipStatus.RequestInitiator => LocalizedTerms.Friends.NewRequests,
            RelationshipStatus.Ignored => LocalizedTerms.Friends.IgnoredRequests,
            _ => LocalizedTerms.Friends.SentRequests,
        });
        filter.SetOptions([RelationshipStatus.RequestInitiator, RelationshipStatus.Ignored, RelationshipStatus.RequestRecipient]);
        // Set after the page source and the options: a reload needs the source, and filling in the
        // options can't start one through this handler.
        filter.OnValueChanged = _ => Reload();
        if (FoxieVorn.Instance is { } services)
            services.ProfileChanged.Add(RaiseNotificationCountChanged);
    }

    public override void OnDestroyed()
    {
        base.OnDestroyed();
        // The handler stays from Init until here and not just while the tab is shown, so the count
        // is also reported when the tab is closed.
        FoxieVorn.Instance?.ProfileChanged.Remove(RaiseNotificationCountChanged);
    }

    /// <summary>
    /// The filter is read when a page is asked for, so each page follows the status chosen at that
    /// moment.
    /// </summary>
    void IPageSource<Friend>.LoadPage(int page, int pageSize, Action<Friend[]> loaded, Action<Exception> failed) =>
        FindFriendsTabController.Load(FoxieVorn.Instance!.GetFriendsByStatus(filter.Value, page, pageSize), loaded, failed).Forget();

    /// <summary>
    /// Answers 0 at once, without asking the services for a number.
    /// </summary>
    void IPageSource<Friend>.RequestCount(Action<int> counted, Action<Exception> failed) => counted(0);

    /// <summary>Whoever was answered, or is asked no more, has left the list.</summary>
    void FriendActionListener.OnActionExecuted(FriendAction action, Friend friend) => scrollView.Reload();

    /// <summary>As they are now.</summary>
    public void ShowNewRequests() => filter.Value = RelationshipStatus.RequestInitiator;

    /// <summary>
    /// Reload isn't called here: loading hangs on the filter's handler, which ShowNewRequests
    /// reaches by setting the value.
    /// </summary>
    protected override void OnShow()
    {
        MenuWorld.Instance?.Show(MenuPlace.Inventory, []);
        ShowNewRequests();
    }

    protected override void OnHide()
    {
    }

    void Reload()
    {
        scrollView.EmptyText = LocalizedTerms.Friends.NoRequests;
        scrollView.Reload();
    }
}
