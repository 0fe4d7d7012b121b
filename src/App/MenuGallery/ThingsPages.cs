/*
 * Registers the gallery pages for the inventory, its dialogs and the shop. Each page gets a
 * profile whose items are written from the Owned table, and services whose answers to opening,
 * crafting and redeeming are fixed. Once the menu has opened the inventory, the page's action
 * runs; shop pages switch to the shop tab before theirs. Actions that need an owned thing look it
 * up by definition, so they depend on what the table holds.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>What the player owns, buys and opens.</summary>
static class ThingsPages
{
    const int Worn = ItemStateFlags.Equipped, New = ItemStateFlags.New;

    /// <summary>
    /// The position gives each thing its id, counted from 1: (44003, New) becomes item 1 and (302,
    /// New) item 2, up to 37. Pages below look for 44001, 301 and 46001 with First, which throws if
    /// one of them is taken out.
    /// </summary>
    static readonly (int Definition, int State)[] Owned =
    [
        (44003, New), (302, New), (301, 0), (401, 0), (51001, Worn), (46001, 0), (15002, Worn), (46003, Worn), (35003, Worn), (11002, 0), (32003, 0), (505, Worn),
        (44001, 0), (51003, 0), (48002, 0), (46004, 0), (15005, 0), (13003, 0), (501, 0), (502, 0), (102, 0), (101, 0), (13001, 0), (15003, 0), (32004, 0),
        (35001, 0), (48001, 0), (51004, 0), (52001, 0), (62002, 0), (11001, 0), (11005, 0), (32002, 0), (45002, 0), (47001, 0), (47003, 0), (62001, 0),
    ];

    public static void Register()
    {
        Add("Inventory", static () => { });
        Add("Craft", static () => CraftController.Instance!.Show(InventoryManager.Instance.Items.First(static thing => thing.Definition!.Id == 44001)));
        Add("Case", static () => OpenCaseController.Instance!.ShowItem(InventoryManager.Instance.Items.First(static thing => thing.Definition!.Id == 301)));
        // Starts from a definition and not from an owned item, so 402 needn't be in the table.
        Add("Box", static () => OpenCaseController.Instance!.ShowDefinition(ZurInventory.Definitions[402]));
        Add("Inspecting", static () => InspectController.Instance!.Show(ZurInventory.Definitions[46003]));
        Add("Case won", static () => InspectController.Instance!.ShowWon(ZurInventory.Definitions[44003]));
        Add("Medals", static () => MedalsController.Instance!.Open());
        Add("Selling", static () => new SellItemAction().RunForItem(InventoryManager.Instance.Items.First(static thing => thing.Definition!.Id == 46001)));
        AddToShop("Cases for sale", static () => { });
        AddToShop("Buying cases", static () =>
        {
            BuyCaseController.Instance!.Show(ZurInventory.Definitions[301]);
            // Set after the dialog is shown, because the slider is looked up in the running world.
            World.Current.FindComponent<IntSlider>()!.Value = 7;
        });
        AddToShop("Gold", static () => GoldCurrencyController.Instance!.ShowMissing(85));
        AddToShop("Coins", static () => CoinCurrencyController.Instance!.ShowMissing(120));
        AddToShop("Code", static () => PromoTabController.Instance!.Open());
    }

    /// <summary>
    /// The tab must be showing before the action, which opens something on top of it or within it.
    /// </summary>
    static void AddToShop(string name, Action open) => Add(name, () =>
    {
        InventoryController.Instance!.ShowShopTab();
        open();
    });

    /// <summary>
    /// The items replace whatever the invented profile held under that key, and they are written
    /// afresh for each profile made.
    /// </summary>
    static void Add(string name, Action open) => MenuPage.Add(name, static () =>
    {
        FoxieMessage profile = InventedProfile.Make();
        ((FoxieMessage)profile[ProfileKeys.Inventory]!)[ProfileKeys.Items] = Owned.Select((thing, i) => new ItemText(i + 1, thing.Definition, thing.State).Write()).ToArray();
        return profile;
    }, Answer, menu => Open(menu, open).Forget(), "Things");

    /// <summary>Whoever opens or crafts something here is lucky.</summary>
    static void Answer(InventedServices services)
    {
        InventedCatalogue.Fill();
        // Opening and crafting share one answer, whatever was asked: a new 44003. Its id 999, like
        // 998 and 997 below, lies beyond the ids 1 to 37 of the owned things, so none of them
        // clash.
        services.Answers[FoxieTypes.OpenCase] = services.Answers[FoxieTypes.CraftItems] = static _ => new FoxieMessage { ["item"] = new ItemText(999, 44003, New).Write() };
        services.Answers[FoxieTypes.RedeemCode] = static _ => new FoxieMessage
        {
            ["list"] = new[] { new ItemText(998, 402, New).Write(), new ItemText(997, 501, New).Write() },
        };
    }

    /// <summary>
    /// The action waits for the inventory to be open, since it works on that screen's controllers.
    /// </summary>
    static async Task Open(MainController menu, Action open)
    {
        await menu.Open(InventoryController.Instance!);
        open();
    }
}
