/*
 * Searches for players and lists them page by page, with a button to add each. The button, the end
 * of editing, Find and OnShow all lead to Search, which fixes the Query and reloads the list; the
 * list then asks this screen for pages. While the screen is shown, it also refreshes rows of
 * friends that the services report as updated.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>Search for players by name or id.</summary>
public sealed class FindFriendsTabController : TabController<FindFriendsTabController>, IPageSource<Friend>, FriendActionListener
{
    const int PageSize = 10;

    static readonly Logger Log = Logger.Create(typeof(FindFriendsTabController));

    FriendsPagingScrollView scrollView = null!;
    TextField searchField = null!;

    /// <summary>What the list shows. Changing the text changes nothing before the next search.</summary>
    public string Query { get; private set; } = "";

    public static FindFriendsTabController Add(SceneObject parent)
    {
        const float height = 56, buttonWidth = 140;
        FindFriendsTabController screen = parent.AddScreen(new FindFriendsTabController());
        SceneObject column = screen.Owner.AddPeopleColumn();
        SceneObject line = column.AddElement("Search", Rectangle.Along(Side.Top, height));
        line.Add(new HorizontalLayout { Spacing = Space.Small });
        screen.searchField = line.AddSearchField("Text", Rectangle.Sized(0, 0, grow: 1), 22);
        line.AddButton("Search", Rectangle.Sized(buttonWidth, 0), static () => LocalizedTerms.Friends.Search, ButtonLook.Primary).Clicked += screen.Search;
        screen.searchField.EditingEnded += _ => screen.Search();
        // The edge keeps the search line's 56 and a gap free.
        screen.scrollView = FriendsPagingScrollView.Add(column, Rectangle.Fill(new Edges(0, 0, 0, height + Space.Large)), screen, Icons.Search, FriendAction.AddFriend);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        scrollView.SetPageSource(this, PageSize);
    }

    /// <summary>
    /// Uses Query, not the field, so later pages belong to the same search even if the text was
    /// changed meanwhile.
    /// </summary>
    void IPageSource<Friend>.LoadPage(int page, int pageSize, Action<Friend[]> loaded, Action<Exception> failed) =>
        Load(FoxieVorn.Instance!.SearchPlayers(Query, page, pageSize), loaded, failed).Forget();

    void IPageSource<Friend>.RequestCount(Action<int> counted, Action<Exception> failed) => counted(0);

    void FriendActionListener.OnActionExecuted(FriendAction action, Friend friend) => scrollView.RefreshItem(friend);

    protected override void OnShow()
    {
        MenuWorld.Instance?.Show(MenuPlace.Inventory, []);
        // Each showing starts anew: the empty text makes Search show the hint.
        searchField.Value = "";
        Search();
        searchField.Focus();
        FoxieVorn.Instance?.FriendUpdated.Add(ShowFriend);
    }

    /// <summary>
    /// Undoes the Add of OnShow, so a hidden screen isn't told of updates.
    /// </summary>
    protected override void OnHide() => FoxieVorn.Instance?.FriendUpdated.Remove(ShowFriend);

    /// <summary>Whoever was asked may have accepted.</summary>
    void ShowFriend(Friend friend) => scrollView.RefreshItem(friend);

    /// <summary>
    /// Turns a request into one of the two callbacks; BlockedTabController loads its pages with it
    /// too. A FoxieException is passed on without logging, anything else is logged first.
    /// </summary>
    internal static async Task Load(Task<Friend[]> request, Action<Friend[]> loaded, Action<Exception> failed)
    {
        try
        {
            // Inside the try, so an exception thrown by the callback itself ends in failed as
            // well.
            loaded(await request);
        }
        catch (FoxieException refusal)
        {
            failed(refusal);   // the list says so, and offers to try again
        }
        catch (Exception e)
        {
            Log.Error(e);
            failed(e);
        }
    }

    public void Find(string text)
    {
        // Has to come before Search, which reads the field.
        searchField.Value = text;
        Search();
    }

    /// <summary>
    /// Query is set first and the reload comes last, as what lies between depends on the one and
    /// prepares the other. With "" paging is off and the hint is shown; with "fox" paging is on,
    /// and an empty list says that nobody was found.
    /// </summary>
    void Search()
    {
        Query = searchField.Value;
        scrollView.PagingEnabled = Query.Length > 0;
        scrollView.EmptyText = Query.Length > 0 ? LocalizedTerms.Friends.NobodyFound : LocalizedTerms.Friends.FindHint;
        scrollView.Reload();
    }
}
