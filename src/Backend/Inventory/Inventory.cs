using Quorvane.Vorn;

namespace Quorvane.Backend;

/// <summary>An item of a player. Quantity 0: used up. The flags are one of <see cref="ItemStateFlags"/>.</summary>
public sealed record Item(int Id, int Definition, int Quantity, int Flags);

/// <summary>A player's items changed, wherever that came from. Balances are in hundredths.</summary>
public sealed record InventoryChanged(string PlayerId, IReadOnlyList<Item> Items, IReadOnlyDictionary<CurrencyType, long> Balances) : Notice([PlayerId]);

/// <summary>What players own, buy, sell and use up. Prices are the catalogue's; nobody can spend what they don't have.</summary>
public sealed partial class Inventory(Store store, Catalogue catalogue)
{
    const int MostItems = 3000;
    const int MostAtOnce = 100;

    public (IReadOnlyList<Item> Items, IReadOnlyDictionary<CurrencyType, long> Balances) Of(string playerId) =>
        store.Read(data => (ItemsOf(data, playerId), Balances.Of(data, playerId)));

    /// <param name="separate">Whether the units become items of their own, or one item together.</param>
    public Task<IReadOnlyList<Item>> Buy(string playerId, int definition, int count, CurrencyType currency, bool separate) => store.Change(transaction =>
    {
        Demand.That(count is > 0 and <= MostAtOnce, Refusal.Invalid);
        ItemData bought = Demand.Found(catalogue.Find(definition));
        int price = bought.BuyPrice?.Of(currency) ?? 0;
        Demand.That(price > 0, Refusal.NotForSale);

        Balances.Take(transaction, playerId, currency, Balances.FromWhole((long)price * count));
        return Announce(transaction, playerId, Add(transaction, playerId, Enumerable.Repeat(definition, separate ? count : 1), separate ? 1 : count));
    });

    public Task<Item> Sell(string playerId, int itemId, int count, CurrencyType currency) => store.Change(transaction =>
    {
        Item item = Find(transaction, playerId, itemId);
        int price = catalogue.Find(item.Definition)?.SellPrice?.Of(currency) ?? 0;
        Demand.That(price > 0, Refusal.NotForSale);

        Item left = Take(transaction, item, count);
        Balances.Give(transaction, playerId, currency, Balances.FromWhole((long)price * count));
        return Announce(transaction, playerId, [left])[0];
    });

    public Task<Item> Consume(string playerId, int itemId, int count) => store.Change(transaction =>
        Announce(transaction, playerId, [Take(transaction, Find(transaction, playerId, itemId), count)])[0]);

    /// <summary>Moves units from one item to another of the same kind.</summary>
    /// <returns>Both items.</returns>
    public Task<IReadOnlyList<Item>> Transfer(string playerId, int sourceId, int targetId, int count) => store.Change(transaction =>
    {
        Demand.That(sourceId != targetId, Refusal.Invalid);
        Item source = Find(transaction, playerId, sourceId);
        Item target = Find(transaction, playerId, targetId);
        Demand.That(source.Definition == target.Definition && count <= int.MaxValue - target.Quantity, Refusal.Invalid);

        Item left = Take(transaction, source, count);
        transaction.Data.Run("update items set quantity = quantity + ?2 where id = ?1", targetId, count);
        return Announce(transaction, playerId, [left, target with { Quantity = target.Quantity + count }]);
    });

    /// <returns>An item for each of the definitions.</returns>
    internal static IReadOnlyList<Item> Add(Transaction transaction, string playerId, IEnumerable<int> definitions, int quantity = 1, int flags = ItemStateFlags.New)
    {
        Item[] items = [.. definitions.Select(definition => new Item(
            checked((int)transaction.Data.Number(
                "insert into items (player, definition, quantity, flags) values (?1, ?2, ?3, ?4) returning id", playerId, definition, quantity, flags)),
            definition,
            quantity,
            flags))];
        if (items.Length > 0)
            CheckRoom(transaction, playerId);
        return items;
    }

    internal static void CheckRoom(Transaction transaction, string playerId) => Demand.That(CountRoom(transaction, playerId) >= 0, Refusal.InventoryFull);

    /// <summary>What the player has on sale and what they ask for counts, too: so there is always room when it comes.</summary>
    /// <returns>How many more things they can own.</returns>
    internal static long CountRoom(Transaction transaction, string playerId) => MostItems - transaction.Data.Number(
        """
        select (select count(*) from items where player = ?1) + (select count(*) from sales where player = ?1)
            + (select coalesce(sum(wanted), 0) from purchases where player = ?1)
        """,
        playerId);

    internal static Item Find(Transaction transaction, string playerId, int itemId) =>
        transaction.Data.First("select id, definition, quantity, flags from items where id = ?1 and player = ?2", ReadItem, itemId, playerId)
        ?? throw new RefusedException(Refusal.NotOwned);

    /// <returns>What is left of the item.</returns>
    internal static Item Take(Transaction transaction, Item item, int count)
    {
        Demand.That(count > 0 && count <= item.Quantity, Refusal.Invalid);
        Item left = item with { Quantity = item.Quantity - count };
        if (left.Quantity == 0)
            transaction.Data.Run("delete from items where id = ?1", item.Id);
        else
            transaction.Data.Run("update items set quantity = ?2 where id = ?1", item.Id, left.Quantity);
        return left;
    }

    internal static IReadOnlyList<Item> Announce(Transaction transaction, string playerId, IReadOnlyList<Item> items)
    {
        transaction.Announce(new InventoryChanged(playerId, items, Balances.Of(transaction.Data, playerId)));
        return items;
    }

    internal static List<Item> ItemsOf(Database data, string playerId) =>
        data.All("select id, definition, quantity, flags from items where player = ?1 order by id", ReadItem, playerId);

    static Item ReadItem(Microsoft.Data.Sqlite.SqliteDataReader row) => new(row.GetInt32(0), row.GetInt32(1), row.GetInt32(2), row.GetInt32(3));
}
