using Quorvane.Vorn;

namespace Quorvane.Backend;

/// <summary>What a player gives to the shop and wants for it. Amounts are in whole units.</summary>
public sealed record Swap(
    IReadOnlyCollection<int> ItemIds, IReadOnlyDictionary<CurrencyType, int> Payment,
    IReadOnlyCollection<int> Definitions, IReadOnlyDictionary<CurrencyType, int> Change);

public sealed partial class Inventory
{
    /// <summary>
    /// Sells items as a whole and buys others, at the prices of the shop; all of it or nothing. Payment and change must make up exactly for the
    /// difference, so that nobody pays a price that they didn't see.
    /// </summary>
    /// <param name="number">Of the player's choice. Under the same one nothing is swapped again, so a request without an answer can be repeated.</param>
    /// <returns>The items that are gone, and the new ones.</returns>
    public Task<IReadOnlyList<Item>> Exchange(string playerId, Swap swap, long? number) => store.Change(transaction =>
    {
        Demand.That(swap.ItemIds.Count <= MostAtOnce && swap.Definitions.Count is > 0 and <= MostAtOnce, Refusal.Invalid);
        Demand.That(swap.ItemIds.Distinct().Count() == swap.ItemIds.Count, Refusal.Invalid);
        Demand.That(swap.Payment.Concat(swap.Change).All(amount => amount.Value >= 0), Refusal.Invalid);
        CurrencyType[] currencies = [.. swap.Payment.Keys.Union(swap.Change.Keys)];
        Demand.That(currencies.Length <= 1, Refusal.Invalid);
        CurrencyType currency = currencies is [var named] ? named : CurrencyType.Coins;
        if (number is { } chosen)
            Rewards.Count(transaction, playerId, $"swap {chosen}", new RewardData { Times = 1 });

        int payment = swap.Payment.GetValueOrDefault(currency), change = swap.Change.GetValueOrDefault(currency);
        long difference = (long)payment - change;
        var changed = new List<Item>();
        foreach (int id in swap.ItemIds)
        {
            Item item = Find(transaction, playerId, id);
            difference += (long)PriceOf(catalogue.Find(item.Definition)?.SellPrice) * item.Quantity;
            changed.Add(Take(transaction, item, item.Quantity));
        }

        difference -= swap.Definitions.Sum(id => (long)PriceOf(Demand.Found(catalogue.Find(id)).BuyPrice));
        Demand.That(difference == 0, Refusal.Invalid);
        Balances.Take(transaction, playerId, currency, Balances.FromWhole(payment));
        Balances.Give(transaction, playerId, currency, Balances.FromWhole(change));
        changed.AddRange(Add(transaction, playerId, swap.Definitions));
        return Announce(transaction, playerId, changed);

        int PriceOf(AmountsData? prices)
        {
            int price = prices?.Of(currency) ?? 0;
            Demand.That(price > 0, Refusal.NotForSale);
            return price;
        }
    });
}
