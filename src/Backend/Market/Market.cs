using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend;

/// <summary>
/// Trade between players. The cheapest offer meets the highest request that reaches its price, and of equal ones the oldest; the price is that
/// of whoever was there first. What is offered has left the inventory, and what a request may cost is set aside, so every trade can be carried
/// out. Nobody trades with themselves.
/// </summary>
public sealed partial class Market(Store store, Catalogue catalogue, Players players, MarketData data, Rates rates)
{
    public MarketLimits Limits => data.Limits;

    /// <summary>Cases and boxes are the shop's alone.</summary>
    public static bool IsTraded(int definition) => !ItemKinds.IsCaseId(definition) && !ItemKinds.IsBoxId(definition);

    /// <summary>Sells one unit to whoever asks for it at this price or a higher one; else it waits for a buyer.</summary>
    public Task Sell(string playerId, int itemId, long price) => store.Change(transaction =>
    {
        Item item = Inventory.Find(transaction, playerId, itemId);
        CheckOrder(playerId, item.Definition, price);
        var deal = new Deal(transaction, Limits, players);
        Item left = Inventory.Take(transaction, item, 1);
        deal.Change(playerId, left);
        Offer(deal, transaction, playerId, item.Definition, price);
        if (left.Quantity > 0)
            Inventory.CheckRoom(transaction, playerId);   // the others keep their place, so it takes one more
        deal.Announce();
    });

    /// <summary>Buys just this one.</summary>
    public Task Buy(string playerId, long saleId) => store.Change(transaction =>
    {
        Sale sale = FindSale(transaction.Data, saleId);
        Demand.That(sale.SellerId != playerId, Refusal.Invalid);
        rates.Spend(playerId, Deed.Trade);
        Balances.Take(transaction, playerId, CurrencyType.Gold, sale.Price);
        var deal = new Deal(transaction, Limits, players);
        Close(transaction, sale);
        deal.Trade(sale.Id, sale.Definition, sale.SellerId, playerId, sale.Price);
        deal.Announce();
    });

    /// <summary>Takes the thing off the market and back into the inventory.</summary>
    public Task WithdrawSale(string playerId, long saleId) => store.Change(transaction =>
    {
        Sale sale = FindSale(transaction.Data, saleId);
        Demand.That(sale.SellerId == playerId, Refusal.NotOwned);
        Close(transaction, sale);
        var deal = new Deal(transaction, Limits, players);
        deal.Change(playerId, [.. Inventory.Add(transaction, playerId, [sale.Definition], flags: ItemStateFlags.None)]);
        deal.Add(new SaleWithdrawn(sale, deal.Read(playerId), transaction.Now));
        deal.Announce();
    });

    /// <summary>
    /// Buys what is on sale at this price or a lower one, and asks for the rest. An older request for the same thing makes room for it, and its
    /// gold counts as there.
    /// </summary>
    /// <returns>What is still wanted.</returns>
    public Task<Purchase> Ask(string playerId, int definition, long price, int count) => store.Change(transaction =>
    {
        CheckOrder(playerId, definition, price);
        Demand.That(count > 0 && count <= Limits.MostWanted, Refusal.Invalid);
        var deal = new Deal(transaction, Limits, players);
        GiveBack(transaction, playerId, definition);
        Purchase left = Ask(deal, transaction, new Purchase(playerId, definition, price, count));
        Inventory.CheckRoom(transaction, playerId);
        deal.Announce();
        return left;
    });

    /// <summary>Gives back what is set aside for the request.</summary>
    public Task WithdrawPurchase(string playerId, int definition) => store.Change(transaction =>
    {
        Demand.That(GiveBack(transaction, playerId, definition), Refusal.OfferGone);
        var deal = new Deal(transaction, Limits, players);
        deal.Change(playerId);
        deal.Add(new PurchaseChanged(new Purchase(playerId, definition, 0, 0)));
        deal.Announce();
    });

    void CheckOrder(string playerId, int definition, long price)
    {
        Demand.Found(catalogue.Find(definition));
        Demand.That(IsTraded(definition), Refusal.NotForSale);
        Demand.That(Limits.IsPrice(price / 100m), Refusal.Invalid);
        rates.Spend(playerId, Deed.Trade);
    }

    static void Offer(Deal deal, Transaction transaction, string playerId, int definition, long price)
    {
        Purchase? met = transaction.Data.First(
            """
            select player, definition, price, wanted from purchases
            where definition = ?1 and price >= ?2 and player <> ?3 order by price desc, id limit 1
            """,
            ReadPurchase, definition, price, playerId);
        if (met is null)
        {
            long id = transaction.Data.Number("insert into sales (player, definition, price) values (?1, ?2, ?3) returning id", playerId, definition, price);
            deal.Add(new SaleOpened(new Sale(id, playerId, definition, price), deal.Read(playerId)));
            return;
        }

        met = met with { Wanted = met.Wanted - 1 };
        transaction.Data.Run(
            met.Wanted > 0 ? "update purchases set wanted = wanted - 1 where player = ?1 and definition = ?2" : "delete from purchases where player = ?1 and definition = ?2",
            met.BuyerId, definition);
        deal.Trade(0, definition, playerId, met.BuyerId, met.Price);
        deal.Add(new PurchaseChanged(met));
    }

    static Purchase Ask(Deal deal, Transaction transaction, Purchase purchase)
    {
        string playerId = purchase.BuyerId;
        Balances.Take(transaction, playerId, CurrencyType.Gold, purchase.Price * purchase.Wanted);
        deal.Change(playerId);
        while (purchase.Wanted > 0 && transaction.Data.First(
            "select id, player, definition, price from sales where definition = ?1 and price <= ?2 and player <> ?3 order by price, id limit 1",
            ReadSale, purchase.Definition, purchase.Price, playerId) is { } sale)
        {
            Close(transaction, sale);
            Balances.Give(transaction, playerId, CurrencyType.Gold, purchase.Price - sale.Price);
            deal.Trade(sale.Id, sale.Definition, sale.SellerId, playerId, sale.Price);
            purchase = purchase with { Wanted = purchase.Wanted - 1 };
        }

        if (purchase.Wanted > 0)
        {
            transaction.Data.Run("insert into purchases (player, definition, price, wanted) values (?1, ?2, ?3, ?4)",
                playerId, purchase.Definition, purchase.Price, purchase.Wanted);
        }

        deal.Add(new PurchaseChanged(purchase));
        return purchase;
    }

    /// <returns>Whether there was a request.</returns>
    static bool GiveBack(Transaction transaction, string playerId, int definition)
    {
        long aside = transaction.Data.Number(
            "delete from purchases where player = ?1 and definition = ?2 returning price * wanted", playerId, definition);
        Balances.Give(transaction, playerId, CurrencyType.Gold, aside);
        return aside > 0;
    }

    static void Close(Transaction transaction, Sale sale) => transaction.Data.Run("delete from sales where id = ?1", sale.Id);

    static Sale FindSale(Database data, long id) =>
        data.First("select id, player, definition, price from sales where id = ?1", ReadSale, id) ?? throw new RefusedException(Refusal.OfferGone);
}
