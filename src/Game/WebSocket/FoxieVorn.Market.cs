using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Marketplace;

namespace Quorvane.Zandrove.Websocket;

/// <summary>What players sell each other. Servers without a marketplace refuse all of it.</summary>
public sealed partial class FoxieVorn
{
    /// <summary>Watches the list of all items instead of one of them.</summary>
    public const int WholeMarket = 1;

    public VornCallback<MarketItemSummary> MarketItemUpdated { get; } = new(World.Current.Log);

    /// <summary>Anybody's.</summary>
    public VornCallback<OpenMarketplaceRequest> SaleOpened { get; } = new(World.Current.Log);

    /// <summary>Anybody's.</summary>
    public VornCallback<ClosedMarketplaceRequest> RequestClosed { get; } = new(World.Current.Log);

    public VornCallback<OpenMarketplaceRequest> OwnRequestOpened { get; } = new(World.Current.Log);

    /// <summary>The player was on one of its sides.</summary>
    public VornCallback<ClosedMarketplaceRequest> TransactionFinished { get; } = new(World.Current.Log);

    public async Task<MarketItemSummary> GetMarketItemSummary(int definitionId) =>
        ParseTrade(RecordOf(await Ask(new FoxieMessage(FoxieTypes.GetMarketItem) { ["id"] = definitionId })));

    /// <summary>What the player would buy of a kind of item.</summary>
    public async Task<OpenMarketplaceRequest> GetPurchaseRequest(int definitionId) =>
        ParsePurchaseRequest(RecordOf(await Ask(new FoxieMessage(FoxieTypes.GetPurchaseRequest) { ["id"] = definitionId })));

    /// <summary>From now on the server tells of changes there.</summary>
    /// <param name="subject">An item's definition, or <see cref="WholeMarket"/>.</param>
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
