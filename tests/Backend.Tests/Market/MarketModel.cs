/*
 * Works out what a market must do, by searching plain lists from end to end. Sell and Ask first
 * look for a counterpart and leave the rest as an open sale or wish; Buy, WithdrawSale and
 * Withdraw act on those. Gold for a wish is taken when it is placed, so Trade pays the seller and
 * hands over the thing without charging the buyer. The methods return false where the real market
 * is expected to refuse, and must be called in the order of the real orders.
 */
namespace Quorvane.Backend.Tests.Market;

/// <summary>The market as plain lists, one order after the other. What the real one does must come out the same.</summary>
sealed class MarketModel(int players, long gold, int[] things)
{
    readonly MarketData data = SeedData.Load().Market;
    /// <summary>
    /// The first sale gets number 1 and refused orders use up none, since the ids are compared with
    /// the real ones.
    /// </summary>
    long lastSale;

    public long[] Gold { get; } = [.. Enumerable.Repeat(gold, players)];
    public List<(int Player, int Thing)> Owned { get; } = [.. Enumerable.Range(0, players).SelectMany(player => things.Select(thing => (player, thing)))];
    public List<(long Id, int Player, int Thing, long Price)> Sales { get; } = [];
    public List<(int Player, int Thing, long Price, int Wanted)> Purchases { get; } = [];
    public long Commissions { get; private set; }

    public bool Sell(int player, int thing, long price)
    {
        Owned.Remove((player, thing));
        // The highest bid wins, and among equal bids the older, as the sort is stable. The seller
        // gets the price of the bid, not his own lower one.
        var met = Purchases.Where(wish => wish.Thing == thing && wish.Price >= price && wish.Player != player).OrderByDescending(wish => wish.Price).FirstOrDefault();
        if (met == default)
        {
            Sales.Add((++lastSale, player, thing, price));
            return true;
        }

        int place = Purchases.IndexOf(met);
        // Replaced where it stood, so that a partly filled wish keeps its turn.
        Purchases[place] = met with { Wanted = met.Wanted - 1 };
        Purchases.RemoveAll(wish => wish.Wanted == 0);
        Trade(player, met.Player, thing, met.Price);
        return true;
    }

    public bool Ask(int player, int thing, long price, int wanted)
    {
        // Without an old wish this is the default tuple, whose price times count adds nothing.
        var old = Purchases.Find(wish => wish.Player == player && wish.Thing == thing);
        if (Gold[player] + (old.Price * old.Wanted) < price * wanted)
            return false;

        Withdraw(player, thing);
        // Copied to an array because Buy removes from Sales during the loop.
        foreach (var sale in Sales.Where(sale => sale.Thing == thing && sale.Price <= price && sale.Player != player).OrderBy(sale => sale.Price).Take(wanted).ToArray())
        {
            Buy(player, sale.Id);
            wanted--;
        }

        Gold[player] -= price * wanted;
        if (wanted > 0)
            Purchases.Add((player, thing, price, wanted));
        return true;
    }

    public bool Buy(int player, long id)
    {
        var sale = Sales.Find(sale => sale.Id == id);
        if (sale == default || sale.Player == player || Gold[player] < sale.Price)
            return false;
        Sales.Remove(sale);
        Gold[player] -= sale.Price;
        Trade(sale.Player, player, sale.Thing, sale.Price);
        return true;
    }

    public bool WithdrawSale(int player, long id)
    {
        var sale = Sales.Find(sale => sale.Id == id && sale.Player == player);
        if (sale != default)
            Owned.Add((player, sale.Thing));
        // If nothing was found this looks for the default tuple, which is no sale, and returns
        // false.
        return Sales.Remove(sale);
    }

    public bool Withdraw(int player, int thing)
    {
        var old = Purchases.Find(wish => wish.Player == player && wish.Thing == thing);
        Gold[player] += old.Price * old.Wanted;
        return Purchases.Remove(old);
    }

    void Trade(int seller, int buyer, int thing, long price)
    {
        // At a rate of a tenth, 5275 gives 527.5 and so 528, while a price of 2 still costs 1.
        long commission = Math.Max(1, (long)Math.Round(price * data.CommissionRate));
        Commissions += commission;
        Gold[seller] += price - commission;
        Owned.Add((buyer, thing));
    }
}
