/*
 * Shows the whole market as a list that can be filtered and sorted. The slider asks LoadAll for
 * its items; the server's answer is kept in market, so a new filter or order needs no new request.
 * While the tab is open, updates from the server change both the kept array and the list through
 * OnSummaryUpdated. After a new login CatchUp fetches everything again and feeds it through the
 * same method. Hiding the tab ends the subscriptions and drops the kept array.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Everything that is traded, thing by thing. Prices and counts change by themselves.</summary>
public sealed class TradesTabController : TabController<TradesTabController>, IItemSource<MarketItemSummary>
{
    const float FilterWidth = 112, NarrowFilterWidth = 44;

    readonly TradesSliderView slider = new();
    SceneObject tools = null!;
    FilterResultsView filters = null!;
    OrderView order = null!;
    ButtonEx filterButton = null!;

    /// <summary>As the server has sent it, from the first load until the screen closes.</summary>
    MarketItemSummary[]? market;

    /// <param name="bar">Gets what narrows the list down and sorts it.</param>
    public static TradesTabController Add(SceneObject parent, SceneObject bar)
    {
        TradesTabController screen = parent.AddScreen(new TradesTabController());
        screen.Owner.AddMarketGrid("List", screen.slider, TradeItemView.Add);
        screen.tools = bar.AddElement("Tools", Rectangle.Sized(0, 0, grow: 1));
        screen.tools.Add(new HorizontalLayout { Padding = new Edges(Space.Wide, 0, 0, 0), Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        screen.filters = FilterResultsView.Add(screen.tools, Rectangle.Sized(0, 32, grow: 1));
        screen.order = new OrderView(screen.tools);
        screen.filterButton = screen.tools.AddButton("Filter", Rectangle.Sized(FilterWidth, Space.Control), static () => LocalizedTerms.Marketplace.Filter, null, Icons.Filter);
        // The bar is shared with the other tabs, so the tools show only while this one is open.
        screen.tools.Active = false;
        return screen;
    }

    /// <summary>
    /// Wires dialog, filters, order and slider together. Applying filters, removing one or changing
    /// the order leads to a Reload, which comes back to LoadAll.
    /// </summary>
    public override void Init()
    {
        base.Init();
        FilterController dialog = FilterController.Add(MainController.Instance?.FullScreen ?? Owner);
        dialog.Init();
        dialog.Applied = chosen =>
        {
            // Set before the reload, since LoadAll reads the filters from there.
            filters.SetFilters(chosen);
            slider.Reload();
        };
        filterButton.Clicked += () => dialog.Show(filters.Filters);
        filters.Removed = _ => slider.Reload();
        order.Changed = slider.Reload;
        slider.SetItemSource(this);
    }

    /// <summary>Where there is little room, the funnel says enough.</summary>
    public override void LateUpdate(float seconds)
    {
        bool isWide = Owner.Require<Rectangle>().Width >= TradeController.WideScreen;
        // Compares with what is shown now, so the layout is touched only when the width crosses
        // the limit.
        if (filterButton.Text!.Owner.Active == isWide)
            return;
        filterButton.Text.Owner.Active = isWide;
        filterButton.Rectangle.Width = isWide ? FilterWidth : NarrowFilterWidth;
    }

    /// <summary>Shows what has changed while the server told of something else. Order and page stay.</summary>
    public async Task CatchUp()
    {
        // Without a kept list there is nothing to compare with; a load fetches the present state
        // anyway.
        if (FoxieVorn.Instance is not { } services || market == null)
            return;
        services.WatchMarket(FoxieTypes.WholeMarket);
        try
        {
            // Unchanged things are passed over there, so only cells with news are redrawn. If the
            // tab closes during the wait, market is null and nothing is done.
            foreach (MarketItemSummary item in await services.GetMarket())
                OnSummaryUpdated(item);
        }
        catch (FoxieException) when (this.Exists() && IsOpen)
        {
            market = null;   // old prices would look like those of now
            slider.Reload();
        }
    }

    async Task<MarketItemSummary[]> IItemSource<MarketItemSummary>.LoadAll()
    {
        // Asks the server only when nothing is kept. A missing service counts as a failed load.
        MarketItemSummary[] all = market ?? await (FoxieVorn.Instance ?? throw new FoxieException("There are no services here.")).GetMarket();
        // The tab may have closed during the wait; keeping the answer then would show old prices
        // at the next opening.
        if (IsOpen)
            market = all;
        // Filters and sorts a copy and leaves the kept array whole, so a removed filter brings its
        // things back. With no order chosen, each reload shuffles anew.
        return MarketOrder.Sort(all.Where(item => filters.Filters.Match(item.Definition)), order.Type, order.Direction);
    }

    protected override void OnShow()
    {
        tools.Active = true;
        if (FoxieVorn.Instance is { } services)
        {
            services.MarketItemUpdated.Add(OnSummaryUpdated);
            services.LoggedIn.Add(OnLoggedIn);
            services.WatchMarket(FoxieTypes.WholeMarket);   // before the list is asked for: nothing gets lost between them
        }

        slider.EmptyText = LocalizedTerms.Marketplace.NoCount;
        slider.Reload();
    }

    /// <summary>
    /// Undoes what OnShow has set up. Handlers left behind would go on being called for a closed
    /// tab.
    /// </summary>
    protected override void OnHide()
    {
        if (FoxieVorn.Instance is { } services)
        {
            services.MarketItemUpdated.Remove(OnSummaryUpdated);
            services.LoggedIn.Remove(OnLoggedIn);
            services.WatchMarket(0);
        }

        // Cleared before the check below, so that it happens even when the slider is already gone.
        market = null;
        if (!slider.Exists())
            return;   // the scene goes
        tools.Active = false;
        slider.Clear();
    }

    void OnLoggedIn() => CatchUp().Forget();

    /// <summary>
    /// Takes in one summary, from the server's message or from CatchUp. Things that are not in the
    /// kept array are not added, and an equal summary is ignored, so it causes no animation.
    /// </summary>
    void OnSummaryUpdated(MarketItemSummary item)
    {
        int index = market == null ? -1 : Array.FindIndex(market, other => other.DefinitionId == item.DefinitionId);
        if (index < 0 || market![index] == item)
            return;
        // The kept array must change too, or the next filter or sort would bring the old price
        // back.
        market[index] = item;
        if (slider.Exists())
            slider.ReplaceItem(item, other => other.DefinitionId == item.DefinitionId);
    }
}
