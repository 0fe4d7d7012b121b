/*
 * Lists the player's finished sales or purchases page by page, and is itself the source from which
 * the list gets its pages. Both methods of that source go through the private LoadPage, which asks
 * the services only for what the dictionary doesn't hold. Events of the services merely set a
 * flag; the next Update empties the dictionary and reloads, so several events between two updates
 * cause one reload. The events are heard only between OnShow and OnHide.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>What the player has sold and bought.</summary>
public sealed class ClosedRequestsTabController : RequestsTabController<ClosedRequestsTabController>, IPagedItemSource<ClosedMarketplaceRequest>
{
    readonly ClosedRequestsSlideView list = new();

    /// <summary>Kept until something new comes before them, by kind, page and size of pages.</summary>
    readonly Dictionary<(MarketplaceRequestKind Kind, int Page, int PageSize), (ClosedMarketplaceRequest[] Requests, int Total)> pages = [];
    bool isStale;

    public static ClosedRequestsTabController Add(SceneObject parent, SceneObject bar)
    {
        ClosedRequestsTabController screen = Add(parent, bar, new ClosedRequestsTabController());
        screen.list.Menu = screen.Owner.AddPopupMenu("Actions", new MarketplaceActionPopupMenu(), 216);
        screen.Owner.AddSlides("List", MarketGrid.Place, screen.list, new(1144, ClosedRequestItemView.Height), ClosedRequestItemView.Add, Space.Tight, Icons.Clock);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        list.SetPageSource(this);
    }

    public override void Update(float seconds)
    {
        if (!isStale)
            return;
        isStale = false;
        // Must come before the reload, or the list would be given the old pages again.
        pages.Clear();
        list.Reload();
    }

    /// <summary>
    /// The total comes along with the first page, which is thereby kept: a later call for page 0 of
    /// the same size needs no second request.
    /// </summary>
    async Task<int> IPagedItemSource<ClosedMarketplaceRequest>.LoadCount() => (await LoadPage(0, list.PageSize)).Total;

    async Task<ClosedMarketplaceRequest[]> IPagedItemSource<ClosedMarketplaceRequest>.LoadPage(int page, int pageSize) => (await LoadPage(page, pageSize)).Requests;

    protected override void Reload()
    {
        list.EmptyText = Kind == MarketplaceRequestKind.Sale ? LocalizedTerms.Marketplace.NothingSold : LocalizedTerms.Marketplace.NothingBought;
        list.Reload();
    }

    protected override void OnShow()
    {
        pages.Clear();   // nobody has listened meanwhile
        // Sets the kind, and a change of kind reloads the list, so the old pages have to be gone
        // before this call.
        base.OnShow();
        if (FoxieVorn.Instance is not { } services)
            return;
        services.TransactionFinished.Add(NoteClosed);
        services.LoggedIn.Add(NoteChange);
    }

    protected override void OnHide()
    {
        if (FoxieVorn.Instance is { } services)
        {
            services.TransactionFinished.Remove(NoteClosed);
            services.LoggedIn.Remove(NoteChange);
        }

        base.OnHide();
    }

    async Task<(ClosedMarketplaceRequest[] Requests, int Total)> LoadPage(int page, int pageSize)
    {
        // The kind is read once, before the wait. If the player switches from sales to purchases
        // meanwhile, the answer is still kept as a page of sales. A failed request stores nothing,
        // so the next call asks again.
        var key = (Kind, page, pageSize);
        if (!pages.TryGetValue(key, out var kept))
            pages[key] = kept = await (FoxieVorn.Instance ?? throw new FoxieException("There are no services here.")).GetClosedRequests(key.Kind, page, pageSize);
        return kept;
    }

    void NoteClosed(ClosedMarketplaceRequest request) => isStale = true;

    void NoteChange() => isStale = true;
}
