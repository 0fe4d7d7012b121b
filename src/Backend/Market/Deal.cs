using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend;

/// <summary>
/// All that one order changes. Its news wait until the end: players hear first what they own now, since their screens read that when they
/// hear of the market.
/// </summary>
sealed class Deal(Transaction transaction, MarketLimits limits, Players players)
{
    readonly Dictionary<string, List<Item>> inventories = [];
    readonly List<MarketNotice> news = [];

    /// <summary>The gold of the player has changed, and maybe a thing of theirs.</summary>
    public void Change(string playerId, params ReadOnlySpan<Item> items)
    {
        if (!inventories.TryGetValue(playerId, out List<Item>? changed))
            inventories.Add(playerId, changed = []);
        changed.AddRange(items);
    }

    public void Add(MarketNotice notice) => news.Add(notice);

    /// <summary>Gives both sides what is theirs. The thing and the gold have been taken from them already.</summary>
    public void Trade(long saleId, int definition, string sellerId, string buyerId, long price)
    {
        long commission = (long)(limits.CommissionOf(price / 100m) * 100);
        var trade = new Trade(saleId, definition, sellerId, buyerId, price, commission, transaction.Now);
        transaction.Data.Run(
            "insert into trades (definition, seller, buyer, price, commission, time) values (?1, ?2, ?3, ?4, ?5, ?6)",
            definition, sellerId, buyerId, price, commission, trade.Time);
        Balances.Give(transaction, sellerId, CurrencyType.Gold, trade.Net);
        Change(sellerId);
        Change(buyerId, [.. Inventory.Add(transaction, buyerId, [definition])]);
        Add(new Traded(trade, Read(sellerId), Read(buyerId)));
    }

    public PlayerRecord Read(string playerId) => players.Read(transaction.Data, playerId);

    public void Announce()
    {
        foreach (var (playerId, items) in inventories)
            Inventory.Announce(transaction, playerId, items);
        news.ForEach(transaction.Announce);
    }
}
