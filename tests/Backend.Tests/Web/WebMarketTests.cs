/*
 * Tests the market over real connections: three players log in to a server started in the
 * constructor, send requests, and check both the answers and the changes that the server pushes.
 * xUnit makes a new instance for each test, so InitializeAsync, which runs after the constructor,
 * gives each test fresh players. Hear waits for a pushed market record and keeps what it passes
 * over in the player's Heard list. Offer goes straight to the rules to bring in further sellers.
 * Prices are text on the wire but whole hundredths in the rules.
 */
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Tests.Support;
using Quorvane.Backend.Web;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Backend.Tests.Web;

public sealed class WebMarketTests : IAsyncLifetime
{
    const int Rifle = 44003;

    static readonly SeedData files = SeedData.Load();

    /// <summary>
    /// Each new player owns a single Rifle and 100 gold, and the market starts empty, so the tests
    /// can count on exact numbers of offers and on Items[0] being the Rifle. The with expressions
    /// copy, so the shared seed data stays as loaded.
    /// </summary>
    readonly TestServices services = new(files with
    {
        Accounts = files.Accounts with { StartingBalance = new AmountsData { Gold = 100 }, StartingItems = [Rifle] },
        Market = files.Market with { Offers = [] },
    });
    readonly RpcDoor port;
    WebPlayer anna = null!;
    WebPlayer boris = null!;
    WebPlayer clara = null!;
    string annaId = "";
    string borisId = "";

    public WebMarketTests()
    {
        // Port 0 lets the system pick a free port; Join reads the real one from port.Port.
        // WebServices is tied to the door before Start, so that no player connects to a door
        // without it.
        port = new RpcDoor(new RpcDoorSettings { Port = 0 }, services.Log, services.Clock);
        _ = new WebServices(services.Rules, new WebDoor(port, services.Log, services.Clock));
        port.Start();
    }

    public async ValueTask InitializeAsync()
    {
        (anna, annaId) = await Join("anna");
        (boris, borisId) = await Join("boris");
        (clara, _) = await Join("clara");
    }

    public async ValueTask DisposeAsync()
    {
        // Players go first, then the door, and last the services that the door's requests reach.
        foreach (WebPlayer player in (WebPlayer[])[anna, boris, clara])
            player.Dispose();
        await port.DisposeAsync();
        services.Dispose();
    }

    [Fact]
    public async Task Who_watches_sees_offers_come_and_go_and_both_sides_hear_their_own_price()
    {
        await clara.Send(new FoxieMessage(FoxieTypes.WatchMarket) { ["id"] = Rifle });
        await clara.Ask(new FoxieMessage(FoxieTypes.GetMarketItem) { ["id"] = Rifle });   // by now the server knows

        await anna.Ask(new FoxieMessage(FoxieTypes.OpenSale) { ["id"] = ThingOf(annaId), ["price"] = "12.5" });
        SaleText sale = SaleText.Read(await Hear(clara, MarketChange.Sale));
        Assert.Equal((Rifle, 12.5m, annaId), (sale.Definition, sale.Price, PlayerText.Read(sale.Seller).Id));
        Assert.Equal(1, MarketItemText.Read(await Hear(clara, MarketChange.Summary)).SaleCount);

        await boris.Ask(new FoxieMessage(FoxieTypes.BuySale) { ["id"] = sale.Id });
        ClosedRequestText bought = ClosedRequestText.Read(await Hear(boris, MarketChange.OwnClosed));
        // The buyer's record shows the full 12.5 and the seller's below shows 11.25, which is 12.5
        // less a tenth. Each names the other side as the counterparty.
        Assert.Equal((12.5m, MarketplaceRequestKind.Purchase, annaId), (bought.Price, bought.Kind, PlayerText.Read(bought.Counterparty).Id));
        ClosedRequestText sold = ClosedRequestText.Read(await Hear(anna, MarketChange.OwnClosed));
        Assert.Equal((11.25m, MarketplaceRequestKind.Sale, borisId), (sold.Price, sold.Kind, PlayerText.Read(sold.Counterparty).Id));
        ClosedRequestText seen = ClosedRequestText.Read(await Hear(clara, MarketChange.Closed));
        // The watcher's record keeps the id of the sale and the full price, not the seller's
        // 11.25.
        Assert.Equal((sale.Id, 12.5m, borisId), (seen.Id, seen.Price, PlayerText.Read(seen.Counterparty).Id));

        FoxieMessage history = await anna.Ask(new FoxieMessage(FoxieTypes.GetClosedRequests) { ["kind"] = 1, ["page"] = 0, ["pageSize"] = 10 });
        Assert.Equal(1, history.FindNumber("total"));
        // The history holds the same record as the one pushed to the seller, except that its id is
        // "0".
        Assert.Equal(sold with { Id = "0" }, ClosedRequestText.Read((string)history.FindList("list")![0]!));

        // Who looks away hears no more of it.
        await clara.Ask(new FoxieMessage(FoxieTypes.WatchMarket) { ["id"] = 0 });
        // Boris watches in her place as a control: once he has heard of the new sale, the server
        // has sent its news. The answer to Clara's next request then comes after anything meant
        // for her, so an empty Heard proves that nothing was.
        await boris.Ask(new FoxieMessage(FoxieTypes.WatchMarket) { ["id"] = Rifle });
        clara.Heard.Clear();
        await Offer(5_00);
        await Hear(boris, MarketChange.Sale);
        await clara.Ask(new FoxieMessage(FoxieTypes.GetMarketItem) { ["id"] = Rifle });
        Assert.Empty(clara.Heard);
    }

    [Fact]
    public async Task Own_requests_are_listed_by_their_kind_until_they_are_withdrawn()
    {
        await anna.Ask(new FoxieMessage(FoxieTypes.OpenSale) { ["id"] = ThingOf(annaId), ["price"] = "12.5" });
        await anna.Ask(new FoxieMessage(FoxieTypes.OpenPurchase) { ["id"] = Rifle, ["price"] = "3", ["count"] = 2 });
        SaleText sale = SaleText.Read(Assert.Single(await Own(MarketplaceRequestKind.Sale)));
        Assert.Equal((12.5m, 2), (sale.Price, PurchaseText.Read(Assert.Single(await Own(MarketplaceRequestKind.Purchase))).Count));

        // A sale is closed by its own id, but a purchase below by the id of the item's definition.
        await anna.Ask(new FoxieMessage(FoxieTypes.CloseSale) { ["id"] = sale.Id });
        Assert.Equal(MarketplaceTransactionResult.Cancelled, ClosedRequestText.Read(await Hear(anna, MarketChange.OwnClosed)).Result);
        // Single fails on a second match, so earlier purchase messages have to go before the
        // request whose message is checked. A count of 0 in that message says that the purchase is
        // gone.
        anna.Heard.Clear();
        await anna.Ask(new FoxieMessage(FoxieTypes.ClosePurchase) { ["id"] = Rifle });
        Assert.Equal(0, PurchaseText.Read(anna.Heard.Single(static message => message.Type == FoxieTypes.MarketPurchase).FindText("record")!).Count);
        Assert.Empty(await Own(MarketplaceRequestKind.Sale));
        Assert.Empty(await Own(MarketplaceRequestKind.Purchase));

        async Task<string[]> Own(MarketplaceRequestKind kind) =>
            [.. (await anna.Ask(new FoxieMessage(FoxieTypes.GetOwnRequests) { ["kind"] = (int)kind })).FindList("list")!.Cast<string>()];
    }

    [Fact]
    public async Task Pages_of_offers_miss_none_and_repeat_none_while_others_come_and_go()
    {
        string cheapest = await Offer(5_00);
        foreach (long price in new[] { 7_00, 6_00, 6_00 })
            await Offer(price);
        SaleText[] first = await Page(null);
        // The withdrawal and the three cheaper offers shift all positions between the two pages.
        // The order is now 3, 4, 4.50, 6, 6, 7, so skipping two offers would give 4.50 and 6.
        // Going on after the last offer seen gives the other 6 and the 7.
        await services.Rules.Market.WithdrawSale(cheapest, services.Rules.Market.SalesOf(cheapest)[0].Id);
        foreach (long price in new[] { 3_00, 4_00, 4_50 })
            await Offer(price);

        Assert.Equal(["5", "6"], first.Select(sale => MoneyText.Of(sale.Price)));
        Assert.Equal(["6", "7"], (await Page(first[^1])).Select(sale => MoneyText.Of(sale.Price)));
    }

    [Fact]
    public async Task Prices_that_are_none_are_refused()
    {
        int thing = ThingOf(annaId);
        // Besides malformed texts, the list has well-formed prices that are too low (0.01) or too
        // high (1000000), one with three decimals, one beyond the range of decimal, and 12.5 as a
        // number, which is refused although the text "12.5" is accepted.
        foreach (object? price in new object?[] { "-5", "0", "0.01", "1000000", "12.345", "1e3", "12,50", "", "NaN", "Infinity", "999999999999999999999999999999999", 12.5, null })
        {
            Assert.Equal((int)Refusal.Invalid, await Refuse(new FoxieMessage(FoxieTypes.OpenSale) { ["id"] = thing, ["price"] = price }));
            Assert.Equal((int)Refusal.Invalid, await Refuse(new FoxieMessage(FoxieTypes.OpenPurchase) { ["id"] = Rifle, ["price"] = price, ["count"] = 1 }));
        }

        // An id that could exist but doesn't gives OfferGone; a negative id or page is Invalid.
        Assert.Equal((int)Refusal.OfferGone, await Refuse(new FoxieMessage(FoxieTypes.BuySale) { ["id"] = "7" }));
        Assert.Equal((int)Refusal.Invalid, await Refuse(new FoxieMessage(FoxieTypes.CloseSale) { ["id"] = "-1" }));
        Assert.Equal((int)Refusal.Invalid, await Refuse(new FoxieMessage(FoxieTypes.GetClosedRequests) { ["kind"] = 1, ["page"] = -1, ["pageSize"] = 5 }));

        // Gives null when the answer has no error, so a request that is wrongly accepted fails the
        // comparison.
        async Task<int?> Refuse(FoxieMessage request) => (await anna.Ask(request)).FindNumber(FoxieMessage.ErrorKey);
    }

    int ThingOf(string playerId) => services.Rules.Inventory.Of(playerId).Items[0].Id;

    /// <summary>A new player offers the thing that all get.</summary>
    async Task<string> Offer(long price)
    {
        string seller = await services.Rules.Accounts.Create("Seller");
        await services.Rules.Market.Sell(seller, services.Rules.Inventory.Of(seller).Items[0].Id, price);
        return seller;
    }

    /// <summary>
    /// Null asks for the first page. Otherwise price and id together mark where to go on, as the
    /// price alone can't tell two offers at 6 apart.
    /// </summary>
    async Task<SaleText[]> Page(SaleText? last)
    {
        var request = new FoxieMessage(FoxieTypes.GetSales) { ["id"] = Rifle, ["own"] = false, ["pageSize"] = 2 };
        if (last is not null)
            (request["afterPrice"], request["afterId"]) = (MoneyText.Of(last.Price), last.Id);
        return [.. (await anna.Ask(request)).FindList("list")!.Select(record => SaleText.Read((string)record!))];
    }

    async Task<(WebPlayer Player, string Id)> Join(string name)
    {
        WebPlayer player = await new WebPlayer(name, services.Clock).Connect(port.Port);
        return (player, ((FoxieMessage)player.Read(await player.LogIn())["1"]!).FindText(ProfileKeys.Id)!);
    }

    /// <summary>The next record of this kind that the server sends by itself.</summary>
    static async Task<string> Hear(WebPlayer player, MarketChange kind)
    {
        // Looks through what has been heard before waiting for more, so a record that came along
        // with an earlier answer is found. Nothing is removed: asking twice for the same kind
        // gives the first record again unless Heard is cleared in between.
        while (true)
        {
            foreach (FoxieMessage message in player.Heard.SelectMany(Single))
            {
                if (message.Type == FoxieTypes.MarketUpdate && message.FindNumber("kind") == (int)kind)
                    return message.FindText("record")!;
            }

            player.Heard.Add(await player.Hear($"a change of the market of the kind {kind}"));
        }
    }

    /// <summary>
    /// A batch carries several messages as its values; any other message stands for itself.
    /// </summary>
    static IEnumerable<FoxieMessage> Single(FoxieMessage message) => message.Type == FoxieTypes.Batch ? message.Values.OfType<FoxieMessage>() : [message];
}
