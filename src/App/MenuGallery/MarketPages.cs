/*
 * Registers the gallery's pages about trading, all answered by InventedMarket. Most go through the
 * Add below, which gives the player one rifle, opens the inventory, switches to the market tab and
 * only then runs the page's own step. Steps that need an answer from the services, or that should
 * be seen to happen, are put off with Later. AddToThing builds on ShowThing and opens a dialog
 * over the thing's view.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>Trade between players.</summary>
static class MarketPages
{
    const string Group = "Market";

    /// <summary>
    /// Long enough for the invented answers to arrive and be shown, yet it is only a wait: nothing
    /// checks that they have.
    /// </summary>
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(0.8);

    public static void Register()
    {
        Add("Market", static services =>
        {
            FilterController.Instance!.Applied!([new SkinValueFilter(ItemRarity.Epic), new SkinValueFilter(ItemRarity.Legendary), new SkinValueFilter(ItemRarity.Arcane)]);
            // Takes the last of the order buttons; the index throws if there are none.
            World.Current.FindComponents<OrderButtonView>()[^1].OnClick();
            Later(() => InventedMarket.ChangePrices(services)).Forget();
        });
        Add("Market filter", static _ =>
        {
            FilterController.Instance!.Show([]);
            foreach (FilterItemView item in World.Current.FindComponents<FilterItemView>().Where(static item => item.Filter.Caption is "M4" or "AKR" or "Origin" or "Epic" or "Legendary" or "Arcane"))
                item.OnClick();
        });
        Add("Thing on the market", ShowThing);
        // Items[0] is there only once the offers have been listed, which is why AddToThing opens
        // the dialog with a delay.
        AddToThing("Buying an offer", static () => CreatePurchaseBySaleController.Instance!.Show(World.Current.FindComponent<TradeSalesScrollView>()!.Items[0]));
        AddToThing("Selling an own thing", static () =>
        {
            // The first item is the rifle that Add below puts into the profile.
            CreateSaleController.Instance!.Show(InventoryManager.Instance.Items[0]);
            CreateSaleController.Instance.Owner.GetBelow<TextField>()!.Value = "52.50";
        });
        AddToThing("Asking for a thing", static () => CreatePurchaseController.Instance!.Show(TradeController.Instance!.Thing!, null));
        AddToThing("Order under way", static () =>
        {
            CreatePurchaseController.Instance!.Show(TradeController.Instance!.Thing!, null);
            World.Current.FindComponents<TextField>()[^1].Value = "2";
            // InventedMarket gives OpenPurchase no answer, so the order stays in this state for as
            // long as the page is open.
            CreatePurchaseController.Instance.OnOrderClicked();
        });
        Add("Own requests", static _ => ShowPlace(1));
        Add("Trades", static _ => ShowPlace(2));
        // Registered with MenuPage directly, since this page needs neither the inventory nor the
        // rifle.
        MenuPage.Add("Offers of friends", static () => InventedProfile.Make(), InventedMarket.Answer, static menu =>
        {
            var offers = TradeOffers.TradesTabController.Add(menu.Owner);
            offers.Init();
            offers.Open();
        }, Group);
    }

    /// <summary>
    /// ShowThing has already put off Trade by the same Moment, so the offers change at about the
    /// time the dialog opens.
    /// </summary>
    static void AddToThing(string name, Action open) => Add(name, services =>
    {
        ShowThing(services);
        Later(open).Forget();
    });

    static void ShowThing(InventedServices services)
    {
        OpenThing().Forget();
        Later(() => InventedMarket.Trade(services)).Forget();

        static async Task OpenThing()
        {
            MarketItemSummary thing = await FoxieVorn.Instance!.GetMarketItemSummary(InventedMarket.Rifle);
            // The controller is looked up after the wait and may be gone by then, hence the
            // question mark.
            TradeController.Instance?.ShowSummary(thing, returnsToList: true);
        }
    }

    /// <summary>
    /// The place is a position among the tabs: 1 for own requests, 2 for trades.
    /// </summary>
    static void ShowPlace(int place)
    {
        RadioButtonGroup<ITab> places = World.Current.FindComponent<RadioButtonGroup<ITab>>()!;
        places.Value = places.Options[place];
    }

    static async Task Later(Action happen)
    {
        // Taken before the wait, so that the check below is about the menu that asked and not
        // about a later page's.
        MainController menu = MainController.Instance!;
        await Task.Delay(Moment, World.Current.Clock);
        if (menu.Exists())   // the visitor may have turned the page
            happen();
    }

    static void Add(string name, Action<InventedServices> open)
    {
        MenuPage.Add(name, static () =>
        {
            FoxieMessage profile = InventedProfile.Make();
            ((FoxieMessage)profile[ProfileKeys.Inventory]!)[ProfileKeys.Items] = new[] { new ItemText(1, InventedMarket.Rifle, 0).Write() };
            return profile;
        }, InventedMarket.Answer, menu => Open(menu).Forget(), Group);

        async Task Open(MainController menu)
        {
            // The tab can only be switched once the inventory is open, and the page's step looks
            // for components of that tab.
            await menu.Open(InventoryController.Instance!);
            InventoryController.Instance!.ShowMarketTab();
            open(InventedServices.Current!);
        }
    }
}
