using Microsoft.Data.Sqlite;

namespace Quorvane.Backend;

/// <summary>What players read of the market.</summary>
public sealed partial class Market
{
    /// <summary>Every kind of thing that can be traded, also those that nobody sells.</summary>
    public IReadOnlyList<MarketLine> Lines() => store.Read(data => LinesOf(data, [.. catalogue.Items.Select(item => item.Id).Where(IsTraded)]));

    /// <inheritdoc cref="Lines()"/>
    public IReadOnlyList<MarketLine> Lines(IReadOnlyCollection<int> definitions) => store.Read(data => LinesOf(data, definitions));

    /// <exception cref="RefusedException">Nobody can trade such things.</exception>
    public MarketLine Line(int definition)
    {
        Demand.Found(catalogue.Find(definition));
        Demand.That(IsTraded(definition), Refusal.NotForSale);
        return Lines([definition])[0];
    }

    /// <summary>The cheapest first, and of equal ones the oldest: the order in which they are sold.</summary>
    /// <param name="after">The last offer that one has; null begins with the first. Whatever comes and goes before it shifts nothing.</param>
    /// <param name="sellerId">Null lists those of everybody.</param>
    public IReadOnlyList<Sale> Sales(int definition, (long Price, long Id)? after, int count, string? sellerId = null) => store.Read(data => data.All(
        """
        select id, player, definition, price from sales
        where definition = ?1 and (price, id) > (?2, ?3) and (?4 is null or player = ?4) order by price, id limit ?5
        """,
        ReadSale, definition, after?.Price ?? 0, after?.Id ?? 0, sellerId, count));

    /// <summary>The newest first.</summary>
    public IReadOnlyList<Sale> SalesOf(string playerId) => store.Read(data => data.All(
        "select id, player, definition, price from sales where player = ?1 order by id desc", ReadSale, playerId));

    /// <summary>The newest first.</summary>
    public IReadOnlyList<Purchase> PurchasesOf(string playerId) => store.Read(data => data.All(
        "select player, definition, price, wanted from purchases where player = ?1 order by id desc", ReadPurchase, playerId));

    /// <summary>Nothing is wanted when there is none.</summary>
    public Purchase PurchaseOf(string playerId, int definition) => store.Read(data => data.First(
        "select player, definition, price, wanted from purchases where player = ?1 and definition = ?2", ReadPurchase, playerId, definition))
        ?? new Purchase(playerId, definition, 0, 0);

    /// <summary>What the player has sold, or bought, the newest first.</summary>
    /// <returns>A page of it, and how many there are in all.</returns>
    public (IReadOnlyList<Trade> Trades, int Total) History(string playerId, bool sold, int page, int pageSize)
    {
        Demand.That(page >= 0 && pageSize >= 0, Refusal.Invalid);
        string side = sold ? "seller" : "buyer";
        return store.Read(data => (
            data.All(
                $"select definition, seller, buyer, price, commission, time from trades where {side} = ?1 order by id desc limit ?2 offset ?3",
                row => new Trade(0, row.GetInt32(0), row.GetString(1), row.GetString(2), row.GetInt64(3), row.GetInt64(4), row.GetInt64(5)),
                playerId, pageSize, (long)page * pageSize),
            (int)data.Number($"select count(*) from trades where {side} = ?1", playerId)));
    }

    static List<MarketLine> LinesOf(Database data, IReadOnlyCollection<int> definitions) => [.. definitions.Select(definition => data.First(
        """
        select coalesce((select max(price) from purchases where definition = ?1), 0), (select count(*) from purchases where definition = ?1),
            coalesce((select min(price) from sales where definition = ?1), 0), (select count(*) from sales where definition = ?1)
        """,
        row => new MarketLine(definition, row.GetInt64(0), row.GetInt32(1), row.GetInt64(2), row.GetInt32(3)), definition)!)];

    static Sale ReadSale(SqliteDataReader row) => new(row.GetInt64(0), row.GetString(1), row.GetInt32(2), row.GetInt64(3));

    static Purchase ReadPurchase(SqliteDataReader row) => new(row.GetString(0), row.GetInt32(1), row.GetInt64(2), row.GetInt32(3));
}
