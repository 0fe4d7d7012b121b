/*
 * Keeps the tabs for owned items, shop and market under one contents object, and creates the
 * dialogs that go with them. Crafting and trading take the place of the tabs: their visibility
 * events switch contents off while they are open, and a change of tab closes them first. Showing
 * the screen selects the items and opens the balance; hiding it closes the current tab and the
 * balance.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Menu;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The place of things: what the player owns, what they can buy, and what others sell.</summary>
public sealed class InventoryController : TabController<InventoryController>
{
    SceneObject contents = null!;
    TabBar tabs = null!;
    InventoryTabController items = null!;
    ShopTabController shop = null!;
    MarketplaceTabController market = null!;

    public static InventoryController Add(SceneObject parent)
    {
        InventoryController screen = parent.AddScreen(new InventoryController());
        SceneObject contents = screen.contents = screen.Owner.AddElement("Contents", Rectangle.Fill());
        screen.items = InventoryTabController.Add(contents);
        screen.shop = ShopTabController.Add(contents);
        screen.market = MarketplaceTabController.Add(contents);
        screen.tabs = contents.AddMenuTabs();
        return screen;
    }

    /// <summary>Its number in the sidebar: things that the player hasn't looked at yet.</summary>
    public override int NotificationCount => InventoryManager.Instance.NewItemsCount;

    public override bool HasTabsAtTop => true;

    public override void Init()
    {
        base.Init();
        // The dialogs for buying, promo codes and currency hang from the menu's full screen, or
        // from this screen if there is none.
        SceneObject above = MainController.Instance?.FullScreen ?? Owner;
        // Crafting and trading hang from Owner and not from contents, which goes inactive while
        // they are open and would take them along.
        ITab[] dialogs = [CraftController.Add(Owner), TradeController.Add(Owner), BuyCaseController.Add(above),
            PromoTabController.Add(above), CoinCurrencyController.Add(above), GoldCurrencyController.Add(above)];
        // None of these is handed to the TabBar, so they get their Init here.
        foreach (ITab dialog in dialogs)
            dialog.Init();
        CraftController.Instance!.VisibilityChanged += MakeWayForCraft;
        TradeController.Instance!.VisibilityChanged += isOpen => contents.Active = !isOpen;
        InventoryManager.Instance.ItemsChanged.Add(RaiseNotificationCountChanged);
        InventoryManager.Instance.ItemStatesChanged.Add(RaiseNotificationCountChanged);
        tabs.AddTab(tabs.AddTabButton("Items", static () => LocalizedTerms.Menu.Items), items);
        tabs.AddTab(tabs.AddTabButton("Shop", static () => LocalizedTerms.Menu.Shop), shop);
        tabs.AddTab(tabs.AddTabButton("Market", static () => LocalizedTerms.Menu.Market), market);
    }

    public void ShowOwnedTab() => ShowTab(items);

    public void ShowShopTab() => ShowTab(shop);

    public void ShowMarketTab() => ShowTab(market);

    /// <summary>What the player has sold, or bought.</summary>
    public void ShowHistory(MarketplaceRequestKind kind)
    {
        // Selected first, so that the market is the open tab when it is told what to show.
        ShowMarketTab();
        market.ShowHistory(kind);
    }

    public override void ShowStart() => ShowOwnedTab();

    public override void RequestLeave(Action<bool> answer)
    {
        // The open tab decides whether the player may leave; with none open, the answer is yes at
        // once.
        if (tabs.Current is { } open)
            open.RequestLeave(answer);
        else
            answer(true);
    }

    protected override void OnShow()
    {
        MenuWorld.Instance?.Show(MenuPlace.Inventory, []);
        tabs.Select(items);
        CurrencyController.Instance?.Open();
    }

    protected override void OnHide()
    {
        // Closing the crafting screen runs MakeWayForCraft, which opens the balance again. The
        // balance must therefore be closed last, or it would stay open.
        UncoverTabs();
        tabs.CloseCurrent();
        CurrencyController.Instance?.Close();
    }

    void ShowTab(ITab tab)
    {
        // Makes contents active again before a tab inside it is selected.
        UncoverTabs();
        tabs.Select(tab);
    }

    static void UncoverTabs()
    {
        // A screen that is missing or already closed doesn't match, so nothing happens to it.
        if (CraftController.Instance is { IsOpen: true } craft)
            craft.Close();
        if (TradeController.Instance is { IsOpen: true } trade)
            trade.Close();
    }

    /// <summary>It takes the place of the tabs, and costs no money.</summary>
    void MakeWayForCraft(bool isCrafting)
    {
        contents.Active = !isCrafting;
        if (isCrafting)
            CurrencyController.Instance?.Close();
        else
            CurrencyController.Instance?.Open();
    }
}
