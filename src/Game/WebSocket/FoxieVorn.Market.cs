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
        string[] fields = Split(';', record, 5);
        return new MarketItemSummary(
            DefinitionOf(fields[0]), ParseDecimal(fields[1]), ParseNumber(fields[2]), ParseDecimal(fields[3]), ParseNumber(fields[4]));
    }

    public static OpenMarketplaceRequest ParsePurchaseRequest(string record)
    {
        string[] fields = Split(';', record, 3);
        return new OpenMarketplaceRequest
        {
            Definition = DefinitionOf(fields[0]),
            Kind = MarketplaceRequestKind.Purchase,
            Price = ParseDecimal(fields[1]),
            Count = ParseNumber(fields[2]),
        };
    }

    /// <param name="unreadable">Stands in for a seller whose record can't be read.</param>
    public static OpenMarketplaceRequest ParseSaleRequest(string record, VornPlayer? unreadable = null)
    {
        string[] fields = Split('%', record, 4);
        return new OpenMarketplaceRequest
        {
            Definition = DefinitionOf(fields[0]),
            Id = fields[1],
            Kind = MarketplaceRequestKind.Sale,
            Requester = ParsePlayer(fields[2]) ?? unreadable,
            Price = ParseDecimal(fields[3]),
        };
    }

    /// <param name="unreadable">Stands in for a player whose record can't be read.</param>
    public static ClosedMarketplaceRequest ParseClosedRequest(string record, VornPlayer? unreadable = null)
    {
        string[] fields = Split('%', record, 6);
        return new ClosedMarketplaceRequest
        {
            Definition = DefinitionOf(fields[0]),
            Id = fields[1],
            Requester = ParsePlayer(fields[2]) ?? unreadable,
            Price = ParseDecimal(fields[3]),
            Kind = (MarketplaceRequestKind)ParseNumber(fields[4]),
            Result = (MarketplaceTransactionResult)ParseNumber(fields[5]),
            Counterparty = fields.Length > 6 ? ParsePlayer(fields[6]) ?? unreadable : null,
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

    static InventoryItemDefinition DefinitionOf(string id) =>
        ZurInventory.Definitions.GetValueOrDefault(ParseNumber(id)) ?? throw new FormatException($"The catalogue has no item {id}.");

    static string RecordOf(FoxieMessage answer) => answer.FindText("record") ?? throw new FoxieException($"The services answered \"{answer.Type}\" without a record.");
}
