using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Trade between players, as one tab of the inventory: the market, the own requests, and those that are over.</summary>
public sealed class MarketplaceTabController : TabController<MarketplaceTabController>
{
    TabBar tabs = null!;
    TradesTabController trades = null!;
    OpenRequestsTabController open = null!;
    ClosedRequestsTabController closed = null!;

    public static MarketplaceTabController Add(SceneObject parent)
    {
        MarketplaceTabController screen = parent.AddScreen(new MarketplaceTabController());
        screen.tabs = screen.Owner.AddTabBar("Tabs", Rectangle.At(Corner.TopLeft, 112, 20, 808, Space.Control));
        screen.trades = TradesTabController.Add(screen.Owner);
        screen.open = OpenRequestsTabController.Add(screen.Owner);
        screen.closed = ClosedRequestsTabController.Add(screen.Owner);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        tabs.AddTab(tabs.AddTabButton("Trades", Rectangle.Sized(130, 0), static () => LocalizedTerms.Menu.Market), trades);
        tabs.AddTab(tabs.AddTabButton("Open", Rectangle.Sized(130, 0), static () => LocalizedTerms.Menu.OwnRequests), open);
        tabs.AddTab(tabs.AddTabButton("Closed", Rectangle.Sized(130, 0), static () => LocalizedTerms.Menu.History), closed);
    }

    public override void RequestLeave(Action<bool> answer)
    {
        if (tabs.Current is { } open)
            open.RequestLeave(answer);
        else
            answer(true);
    }

    protected override void OnShow() => tabs.Select(trades);

    protected override void OnHide() => tabs.CloseCurrent();
}
