/*
 * Plays buying, opening, wearing, selling, crafting and redeeming through real connections of two
 * players, Anna and Boris. Requests go over the websocket with Do or Ask, but the results are read
 * from the inventory of the services themselves, so a test sees what was really kept and not only
 * what was answered. InitializeAsync has to log both in first, because Things and Balance look up
 * the player's id in the dictionary that it fills.
 */
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Web;
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Backend.Tests.Web;

/// <summary>What players do with their things, over the line that the game uses.</summary>
public sealed class WebItemsTests : IAsyncLifetime
{
    /// <summary>
    /// The one thing that the tests buy and open; the seeds have to contain it with a price.
    /// </summary>
    const int Box = 401;

    readonly string folder = Directory.CreateTempSubdirectory("items").FullName;
    readonly OnlineServices services;
    readonly RpcDoor port;
    readonly WebPlayer anna = new("anna");
    readonly WebPlayer boris = new("boris");
    readonly Dictionary<WebPlayer, string> ids = [];

    public WebItemsTests()
    {
        var log = new RecordingLog();
        services = new OnlineServices(new OnlineServicesOptions { DataFolder = folder, Seeds = WithGoldPriceOfBox(), HasNoLimitOfAccounts = true }, log);
        port = new RpcDoor(new RpcDoorSettings { Port = 0 }, log);
        _ = new WebServices(services, new WebDoor(port, log));
        port.Start();
    }

    public async ValueTask InitializeAsync()
    {
        // The id comes from the profile in the answer to the log-in, under the key 1. A refused
        // log-in has no such table, so the set-up fails here and not later in a test.
        foreach (WebPlayer player in (WebPlayer[])[anna, boris])
        {
            await player.Connect(port.Port);
            ids[player] = ((FoxieMessage)player.Read(await player.LogIn())["1"]!).FindText(ProfileKeys.Id)!;
        }
    }

    public async ValueTask DisposeAsync()
    {
        anna.Dispose();
        boris.Dispose();
        // Lines first, then the door, then the services, and the folder only when nothing uses its
        // database any more.
        await port.DisposeAsync();
        services.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Things_are_bought_opened_worn_and_sold_and_money_is_changed()
    {
        await Do(anna, FoxieTypes.BuyItems, ("id", Box), ("count", 3));
        // Three were bought, and one was there from the start.
        Assert.Equal(Enumerable.Repeat(Box, 4), Things(anna).Select(item => item.Definition));
        Item opened = Things(anna)[^1];
        // The answer describes the new thing as text. The next line compares it with the
        // inventory, so both have to agree on its id and its definition.
        ItemText won = ItemText.Read((await Do(anna, FoxieTypes.OpenCase, ("id", opened.Id))).FindText("item")!);
        Assert.Equal(won.Definition, Things(anna).Single(item => item.Id == won.Id).Definition);

        await Do(anna, FoxieTypes.SetItemState, ("id", won.Id), ("state", 1));
        Assert.True(ItemStateFlags.IsEquipped(Things(anna).Single(item => item.Id == won.Id).Flags));
        await Do(anna, FoxieTypes.SellItem, ("id", won.Id));
        // Both are gone: the box was used up when it was opened, and what was in it has been sold.
        Assert.DoesNotContain(Things(anna), item => item.Id == won.Id || item.Id == opened.Id);

        // One code gives two things and no gold, the other gives gold, so each kind of gain is
        // seen once.
        FoxieMessage gains = await Do(anna, FoxieTypes.RedeemCode, ("code", "furious"));
        Assert.Equal((2, 0), (gains.FindList("list")!.Count, gains.FindNumber("gold")));
        Assert.Equal(100, (await Do(anna, FoxieTypes.RedeemCode, ("code", "welcome"))).FindNumber("gold"));
        // Has to come after the second code: nobody has gold at first, so there would be nothing
        // to change.
        await Do(anna, FoxieTypes.ExchangeGold);
        Assert.Equal(90_00, Balance(anna, CurrencyType.Gold));
    }

    [Fact]
    public async Task Whoever_asks_for_what_is_not_theirs_gets_an_error_and_nothing_changes()
    {
        await Do(anna, FoxieTypes.BuyItems, ("id", Box), ("count", 10));
        // Ten of Anna's eleven boxes. Boris tries to craft with them and is refused because they
        // aren't his; a list with a single id is refused as Invalid instead.
        int[] boxes = [.. Things(anna).Take(10).Select(item => item.Id)];
        // Taken after the purchase and before the attempts, so that any trace of a refused request
        // shows up as a difference.
        string before = Describe();

        (string Type, (string, object)[] Fields, Refusal Reason)[] attempts =
        [
            (FoxieTypes.OpenCase, [("id", boxes[0])], Refusal.NotOwned),
            (FoxieTypes.SellItem, [("id", boxes[0])], Refusal.NotOwned),
            (FoxieTypes.SetItemState, [("id", boxes[0]), ("state", 0)], Refusal.NotOwned),
            (FoxieTypes.SetItemState, [("id", Things(boris)[0].Id), ("state", 2)], Refusal.Invalid),
            (FoxieTypes.SetItemState, [("id", Things(boris)[0].Id), ("state", 77)], Refusal.Invalid),
            (FoxieTypes.CraftItems, [("ids", boxes)], Refusal.NotOwned),
            (FoxieTypes.CraftItems, [("ids", Enumerable.Repeat(Things(boris)[0].Id, 10).ToArray())], Refusal.Invalid),
            (FoxieTypes.CraftItems, [("ids", new[] { 1 })], Refusal.Invalid),
            (FoxieTypes.BuyItems, [("id", Box), ("count", -5)], Refusal.Invalid),
            (FoxieTypes.BuyItems, [("id", 71001), ("count", 1)], Refusal.NotForSale),
            (FoxieTypes.RedeemCode, [("code", "free money")], Refusal.Unknown),
        ];
        // The type stands on both sides only so that a failed comparison names the request.
        foreach (var (type, fields, reason) in attempts)
            Assert.Equal((type, (int)reason), (type, (await Ask(boris, type, fields)).FindNumber(FoxieMessage.ErrorKey)));
        Assert.Equal(before, Describe());

        // Covers the things and the coins of both players, so that neither a loss for Anna nor a
        // gain for Boris goes unseen.
        string Describe() => string.Join(' ', Things(anna).Concat(Things(boris)))
            + Balance(anna, CurrencyType.Coins) + Balance(boris, CurrencyType.Coins);
    }

    /// <summary>What has a price in both is paid in coins: nobody here has any gold at first.</summary>
    static SeedData WithGoldPriceOfBox()
    {
        SeedData files = SeedData.Load();
        // The copy with a gold price replaces only the box and leaves the loaded seeds as they
        // are. With a price of 1 gold next to the one in coins, buying works only if coins are
        // taken.
        IEnumerable<ItemData> items = files.Catalogue.Items.Select(static item => item.Id == Box ? item with { BuyPrice = item.BuyPrice! with { Gold = 1 } } : item);
        return files with { Catalogue = new Catalogue(new CatalogueData { Items = [.. items] }) };
    }

    /// <summary>
    /// For requests that have to go well: an error in the answer fails the test at once. Where a
    /// refusal is expected, Ask returns the answer as it is.
    /// </summary>
    static async Task<FoxieMessage> Do(WebPlayer player, string type, params (string, object)[] fields)
    {
        FoxieMessage answer = await Ask(player, type, fields);
        Assert.Null(answer.FindNumber(FoxieMessage.ErrorKey));
        return answer;
    }

    static Task<FoxieMessage> Ask(WebPlayer player, string type, (string Key, object Value)[] fields)
    {
        var request = new FoxieMessage(type);
        foreach (var (key, value) in fields)
            request[key] = value;
        return player.Ask(request);
    }

    /// <summary>
    /// Asks the services anew each time, so a list taken before a request doesn't show what the
    /// request has changed.
    /// </summary>
    IReadOnlyList<Item> Things(WebPlayer player) => services.Inventory.Of(ids[player]).Items;

    long Balance(WebPlayer player, CurrencyType currency) => services.Inventory.Of(ids[player]).Balances[currency];
}
