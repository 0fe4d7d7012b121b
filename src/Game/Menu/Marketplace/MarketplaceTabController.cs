/*
 * Switches between three tabs that share one bar. The radio group holds the choice: setting its
 * value leads to Select, which closes the open tab and opens the new one. The field current
 * remembers which tab is open, so that hiding the whole screen can close it too. Init must run
 * before the first opening, as it gives the group its options and its handler.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Trade between players, as one tab of the inventory: the market, the own requests, and those that are over.</summary>
public sealed class MarketplaceTabController : TabController<MarketplaceTabController>
{
    readonly RadioButtonGroup<ITab> places = new();
    TradesTabController trades = null!;
    OpenRequestsTabController open = null!;
    ClosedRequestsTabController closed = null!;
    ITab? current;

    public static MarketplaceTabController Add(SceneObject parent)
    {
        MarketplaceTabController screen = parent.AddScreen(new MarketplaceTabController());
        SceneObject item = screen.Owner;
        item.AddImage("Shade", Rectangle.Fill(), null, Colors.Shade.WithAlpha(0.86f));
        SceneObject bar = item.AddElement("Bar", Rectangle.Between(new(0, 1), new(1, 1), new Edges(Space.MenuLeft, -(Space.MenuTop + Space.Control), Space.Screen, Space.MenuTop)));
        bar.Add(new HorizontalLayout());
        bar.AddSegments("Places", new Rectangle { FitWidth = true }, screen.places);
        screen.trades = TradesTabController.Add(item, bar);
        screen.open = OpenRequestsTabController.Add(item, bar);
        screen.closed = ClosedRequestsTabController.Add(item, bar);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        // The order here is the order of the segments in the bar.
        ITab[] all = [trades, open, closed];
        foreach (ITab place in all)
            place.Init();
        places.SetFormatter(place => place == trades ? LocalizedTerms.Marketplace.Offers : place == open ? LocalizedTerms.Menu.OwnRequests : LocalizedTerms.Menu.History);
        places.SetOptions(all);
        // Set after the tabs are initialised, so Select does not open one that is not ready.
        places.OnValueChanged = Select;
    }

    /// <summary>What the player has sold, or bought.</summary>
    public void ShowHistory(MarketplaceRequestKind kind)
    {
        // Opens the history first; its kind is then set only if it differs, which spares a
        // needless change.
        places.Value = closed;
        if (closed.Kind != kind)
            closed.Kind = kind;
    }

    /// <summary>
    /// Each opening starts at the market, whatever was open last.
    /// </summary>
    protected override void OnShow() => places.Value = trades;

    protected override void OnHide()
    {
        current?.Close();
        // Otherwise the next Select would close the same tab a second time.
        current = null;
    }

    /// <summary>The place that is open already loads anew.</summary>
    void Select(ITab place)
    {
        // Closed first, so that the old tab takes its tools off the shared bar before the new one
        // adds its own. This also holds when both are the same tab, which is how it loads anew.
        current?.Close();
        current = place;
        place.Open();
    }
}
