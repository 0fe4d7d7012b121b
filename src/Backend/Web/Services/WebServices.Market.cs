/*
 * Turns the game's market messages into calls of the market's rules, and market notices into
 * pushes to the players who take part. HandleMarket runs once, from the constructor, and needs the
 * catalogue and the watchers to be there already. Each handler takes the player from the
 * connection and not from the request. PushMarket gets its notices from Push, which has by then
 * handed them to the watchers and left out players who are offline.
 */
using System.Globalization;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>What players sell each other.</summary>
public sealed partial class WebServices
{
    /// <summary>
    /// Upper end of the page size a game may ask for: 500 becomes 100, and -3 becomes 0.
    /// </summary>
    const int MostSalesAtOnce = 100;

    void HandleMarket()
    {
        // The limits go into the shared catalogue that each player gets on log-in, so this must
        // run before the first log-in.
        Market market = services.Market;
        market.Limits.AddTo(catalogue);

        door.Handle(FoxieTypes.WatchMarket, (client, notice) =>
        {
            watchers.Watch(client, notice.Number("id"));
            return Done(Task.CompletedTask);
        });
        door.Handle(FoxieTypes.GetMarket, (_, _) => List(market.Lines().Select(MarketRecords.Of)));
        door.Handle(FoxieTypes.GetMarketItem, (_, request) => Record(MarketRecords.Of(market.Line(request.Number("id")))));
        // Whether afterId is there decides alone: without it the cursor is null, with it
        // afterPrice is read as well. The two travel together, as price and id make up one
        // position in the list.
        door.Handle(FoxieTypes.GetSales, (client, request) =>
        {
            (long, long)? after = request.ContainsKey("afterId") ? (request.Money("afterPrice"), SaleId(request, "afterId")) : null;
            return List(SalesOf(market.Sales(
                request.Number("id"), after, Math.Clamp(request.Number("pageSize"), 0, MostSalesAtOnce), request.Flag("own") ? client.PlayerId : null)));
        });
        door.Handle(FoxieTypes.GetPurchaseRequest, (client, request) => Record(MarketRecords.Of(market.PurchaseOf(client.PlayerId, request.Number("id")))));
        door.Handle(FoxieTypes.GetOwnRequests, (client, request) => List(SideOf(request) == MarketplaceRequestKind.Sale
            ? SalesOf(market.SalesOf(client.PlayerId))
            : market.PurchasesOf(client.PlayerId).Select(MarketRecords.Of)));
        door.Handle(FoxieTypes.GetClosedRequests, (client, request) =>
        {
            MarketplaceRequestKind side = SideOf(request);
            var (trades, total) = market.History(client.PlayerId, side == MarketplaceRequestKind.Sale, request.Number("page"), PageSize(request));
            // A trade names its players only by id, so both are looked up for each record; the
            // side tells from whose view it is written.
            string[] records = [.. trades.Select(trade => MarketRecords.Of(trade, services.Players.Get(trade.SellerId), services.Players.Get(trade.BuyerId), side))];
            return Task.FromResult<FoxieMessage?>(new FoxieMessage { ["list"] = records, ["total"] = total });
        });

        door.Handle(FoxieTypes.OpenSale, (client, request) => Done(market.Sell(client.PlayerId, request.Number("id"), request.Money("price"))));
        door.Handle(FoxieTypes.BuySale, (client, request) => Done(market.Buy(client.PlayerId, SaleId(request))));
        door.Handle(FoxieTypes.CloseSale, (client, request) => Done(market.WithdrawSale(client.PlayerId, SaleId(request))));
        // Awaited here, unlike its neighbours, because the answer holds the purchase that Ask
        // returns.
        door.Handle(FoxieTypes.OpenPurchase, async (client, request) =>
            await Record(MarketRecords.Of(await market.Ask(client.PlayerId, request.Number("id"), request.Money("price"), request.Number("count")))));
        door.Handle(FoxieTypes.ClosePurchase, (client, request) => Done(market.WithdrawPurchase(client.PlayerId, request.Number("id"))));
    }

    /// <summary>To those who take part, whatever they look at. The price is what they paid, or what came in.</summary>
    void PushMarket(string[] here, MarketNotice notice)
    {
        // A notice of another kind sends nothing here. A trade makes two records, one from each
        // side, and each goes only to its own player.
        switch (notice)
        {
            case SaleOpened news:
                PushOwn(news.Sale.SellerId, MarketChange.OwnSale, () => MarketRecords.Of(news));
                break;
            case SaleWithdrawn news:
                PushOwn(news.Sale.SellerId, MarketChange.OwnClosed, () => MarketRecords.Of(news));
                break;
            case PurchaseChanged news:
                door.Push(here, new FoxieMessage(FoxieTypes.MarketPurchase) { ["record"] = MarketRecords.Of(news.Purchase) });
                break;
            case Traded { Trade: var trade, Seller: var seller, Buyer: var buyer }:
                PushOwn(trade.SellerId, MarketChange.OwnClosed, () => MarketRecords.Of(trade, seller, buyer, MarketplaceRequestKind.Sale));
                PushOwn(trade.BuyerId, MarketChange.OwnClosed, () => MarketRecords.Of(trade, seller, buyer, MarketplaceRequestKind.Purchase));
                break;
        }

        // The record comes as a function, so it is built only if that player is among those
        // online. With just the buyer here, the seller's record of a trade is never made.
        void PushOwn(string playerId, MarketChange kind, Func<string> record)
        {
            if (here.Contains(playerId))
                door.Push([playerId], new FoxieMessage(FoxieTypes.MarketUpdate) { ["kind"] = (int)kind, ["record"] = record() });
        }
    }

    string RecordOf(string playerId) => Records.Of(services.Players.Get(playerId));

    IEnumerable<string> SalesOf(IReadOnlyList<Sale> sales)
    {
        // Each seller's record is built once, however many sales they have: 100 sales by 3 sellers
        // take 3 lookups. Distinct is needed, since ToDictionary throws on a key that comes twice.
        Dictionary<string, string> sellers = sales.Select(sale => sale.SellerId).Distinct().ToDictionary(seller => seller, RecordOf);
        return sales.Select(sale => MarketRecords.Of(sale, sellers[sale.SellerId]));
    }

    /// <summary>They travel as texts: there may be more of them than a number of the game can hold.</summary>
    static long SaleId(FoxieMessage request, string key = "id") =>
        long.TryParse(request.Text(key), NumberStyles.None, CultureInfo.InvariantCulture, out long id) ? id : throw new RefusedException(Refusal.Invalid);

    static Task<FoxieMessage?> Record(string record) => Task.FromResult<FoxieMessage?>(new FoxieMessage { ["record"] = record });

    static MarketplaceRequestKind SideOf(FoxieMessage request)
    {
        // The cast takes any number, so the check after it has to rule out kinds that are neither
        // sale nor purchase.
        var kind = (MarketplaceRequestKind)request.Number("kind");
        Demand.That(kind is MarketplaceRequestKind.Sale or MarketplaceRequestKind.Purchase, Refusal.Invalid);
        return kind;
    }
}
