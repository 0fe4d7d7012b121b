using Quorvane.Engine;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The place of things: what the player owns, what they can buy, and what others sell.</summary>
public sealed class InventoryController : TabController<InventoryController>
{
    TabBar tabs = null!;
    InventoryTabController items = null!;
    ShopTabController shop = null!;
    MarketplaceTabController market = null!;

    public static InventoryController Add(SceneObject parent)
    {
        InventoryController screen = parent.AddScreen(new InventoryController());
        screen.tabs = screen.Owner.AddTabBar("Tabs", Rectangle.At(Corner.TopLeft, 112, 20, 808, Space.Control));
        screen.items = InventoryTabController.Add(screen.Owner);
        screen.shop = ShopTabController.Add(screen.Owner);
        screen.market = MarketplaceTabController.Add(screen.Owner);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        tabs.AddTab(tabs.AddTabButton("Items", Rectangle.Sized(130, 0), static () => LocalizedTerms.Menu.Items), items);
        tabs.AddTab(tabs.AddTabButton("Shop", Rectangle.Sized(130, 0), static () => LocalizedTerms.Menu.Shop), shop);
        tabs.AddTab(tabs.AddTabButton("Market", Rectangle.Sized(130, 0), static () => LocalizedTerms.Menu.Market), market);
    }

    public void ShowOwnedTab() => tabs.Select(items);

    public void ShowShopTab() => tabs.Select(shop);

    public override void RequestLeave(Action<bool> answer)
    {
        if (tabs.Current is { } open)
            open.RequestLeave(answer);
        else
            answer(true);
    }

    protected override void OnShow() => tabs.Select(items);

    protected override void OnHide() => tabs.CloseCurrent();
}
