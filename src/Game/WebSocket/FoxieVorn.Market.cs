using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Marketplace;

namespace Quorvane.Zandrove.Websocket;

/// <summary>
/// What players sell each other. A refusal ends a request with a <see cref="FoxieException"/>. What it changed is in the profile when it ends,
/// and then in the callbacks.
/// </summary>
public sealed partial class FoxieVorn
{
    public VornCallback<MarketItemSummary> MarketItemUpdated { get; } = new(World.Current.Log);

    /// <summary>Anybody's.</summary>
    public VornCallback<OpenMarketplaceRequest> SaleOpened { get; } = new(World.Current.Log);

    /// <summary>Anybody's.</summary>
    public VornCallback<ClosedMarketplaceRequest> RequestClosed { get; } = new(World.Current.Log);

    public VornCallback<OpenMarketplaceRequest> OwnRequestOpened { get; } = new(World.Current.Log);

    /// <summary>The player was on one of its sides.</summary>
    public VornCallback<ClosedMarketplaceRequest> TransactionFinished { get; } = new(World.Current.Log);

    /// <summary>Prices and commissions, as the server reckons them.</summary>
    public MarketLimits MarketLimits => MarketLimits.Read(ServerConfig.GetText);

    /// <summary>Every kind of thing that can be traded.</summary>
    public async Task<MarketItemSummary[]> GetMarket() => [.. RecordsOf(await Ask(new FoxieMessage(FoxieTypes.GetMarket))).Select(ParseTrade)];

    public async Task<MarketItemSummary> GetMarketItemSummary(int definitionId) =>
        ParseTrade(RecordOf(await Ask(new FoxieMessage(FoxieTypes.GetMarketItem) { ["id"] = definitionId })));

    /// <summary>What the player would buy of a kind of item. Nothing is wanted when there is no such request.</summary>
    public async Task<OpenMarketplaceRequest> GetPurchaseRequest(int definitionId) =>
        ParsePurchaseRequest(RecordOf(await Ask(new FoxieMessage(FoxieTypes.GetPurchaseRequest) { ["id"] = definitionId })));

    /// <summary>The next offers of a kind of thing, the cheapest first.</summary>
    /// <param name="own">Only the player's.</param>
    /// <param name="last">The last one that is known; null begins with the first.</param>
    public async Task<OpenMarketplaceRequest[]> GetSales(int definitionId, bool own, OpenMarketplaceRequest? last, int pageSize)
    {
        var request = new FoxieMessage(FoxieTypes.GetSales) { ["id"] = definitionId, ["own"] = own, ["pageSize"] = pageSize };
        if (last != null)
            (request["afterPrice"], request["afterId"]) = (MoneyText.Of(last.Price), last.Id);
        return [.. RecordsOf(await Ask(request)).Select(static record => ParseSaleRequest(record))];
    }

    /// <summary>What the player offers, or asks for, the newest first.</summary>
    public async Task<OpenMarketplaceRequest[]> GetOwnRequests(MarketplaceRequestKind kind)
    {
        IEnumerable<string> records = RecordsOf(await Ask(new FoxieMessage(FoxieTypes.GetOwnRequests) { ["kind"] = (int)kind }));
        return [.. records.Select(record => kind == MarketplaceRequestKind.Sale ? ParseSaleRequest(record) : ParsePurchaseRequest(record))];
    }

    /// <summary>What the player has sold, or bought, the newest first.</summary>
    /// <returns>One page, and how many there are in all.</returns>
    public async Task<(ClosedMarketplaceRequest[] Requests, int Total)> GetClosedRequests(MarketplaceRequestKind kind, int page, int pageSize)
    {
        FoxieMessage answer = await Ask(new FoxieMessage(FoxieTypes.GetClosedRequests) { ["kind"] = (int)kind, ["page"] = page, ["pageSize"] = pageSize });
        return ([.. RecordsOf(answer).Select(static record => ParseClosedRequest(record))], answer.FindNumber("total") ?? 0);
    }

    /// <param name="itemId">Of a thing that the player owns.</param>
    /// <param name="price">What the buyer pays.</param>
    public Task OpenSale(int itemId, decimal price) => Ask(new FoxieMessage(FoxieTypes.OpenSale) { ["id"] = itemId, ["price"] = MoneyText.Of(price) });

    public Task BuySale(string saleId) => Ask(new FoxieMessage(FoxieTypes.BuySale) { ["id"] = saleId });

    public Task CloseSale(string saleId) => Ask(new FoxieMessage(FoxieTypes.CloseSale) { ["id"] = saleId });

    /// <summary>Buys what is on sale at the price or below it, and asks for the rest. It takes the place of an older request.</summary>
    /// <returns>What is still wanted.</returns>
    public async Task<OpenMarketplaceRequest> OpenPurchase(int definitionId, decimal price, int count) => ParsePurchaseRequest(
        RecordOf(await Ask(new FoxieMessage(FoxieTypes.OpenPurchase) { ["id"] = definitionId, ["price"] = MoneyText.Of(price), ["count"] = count })));

    public Task ClosePurchase(int definitionId) => Ask(new FoxieMessage(FoxieTypes.ClosePurchase) { ["id"] = definitionId });

    /// <summary>From now on the server tells of changes there.</summary>
    /// <param name="subject">An item's definition, or <see cref="FoxieTypes.WholeMarket"/>.</param>
    public void WatchMarket(int subject) => Send(new FoxieMessage(FoxieTypes.WatchMarket) { ["id"] = subject });

    public static MarketItemSummary ParseTrade(string record)
    {
        MarketItemText item = MarketItemText.Read(record);
        return new MarketItemSummary(DefinitionOf(item.Definition), item.PurchasePrice, item.PurchaseCount, item.SalePrice, item.SaleCount);
    }

    public static OpenMarketplaceRequest ParsePurchaseRequest(string record)
    {
        PurchaseText purchase = PurchaseText.Read(record);
        return new OpenMarketplaceRequest
        {
            Definition = DefinitionOf(purchase.Definition),
            Kind = MarketplaceRequestKind.Purchase,
            Price = purchase.Price,
            Count = purchase.Count,
        };
    }

    /// <param name="unreadable">Stands in for a seller whose record can't be read.</param>
    public static OpenMarketplaceRequest ParseSaleRequest(string record, VornPlayer? unreadable = null)
    {
        SaleText sale = SaleText.Read(record);
        return new OpenMarketplaceRequest
        {
            Definition = DefinitionOf(sale.Definition),
            Id = sale.Id,
            Kind = MarketplaceRequestKind.Sale,
            Requester = ParsePlayer(sale.Seller) ?? unreadable,
            Price = sale.Price,
        };
    }

    /// <param name="unreadable">Stands in for a player whose record can't be read.</param>
    public static ClosedMarketplaceRequest ParseClosedRequest(string record, VornPlayer? unreadable = null)
    {
        ClosedRequestText closed = ClosedRequestText.Read(record);
        return new ClosedMarketplaceRequest
        {
            Definition = DefinitionOf(closed.Definition),
            Id = closed.Id,
            Requester = ParsePlayer(closed.Requester) ?? unreadable,
            Price = closed.Price,
            Kind = closed.Kind,
            Result = closed.Result,
            Counterparty = closed.Counterparty.Length > 0 ? ParsePlayer(closed.Counterparty) ?? unreadable : null,
            ClosedTime = closed.Time,
        };
    }

    static VornPlayer? ParsePlayer(string record)
    {
        try
        {
            return ParseFriend(record);
        }
        catch (FormatException)
        {
            return null;   // such as one whose account is gone
        }
    }

    static InventoryItemDefinition DefinitionOf(int id) =>
        ZurInventory.Definitions.GetValueOrDefault(id) ?? throw new FormatException($"The catalogue has no item {id}.");

    static string RecordOf(FoxieMessage answer) => answer.FindText("record") ?? throw new FoxieException($"The services answered \"{answer.Type}\" without a record.");
}
