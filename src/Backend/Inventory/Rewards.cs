using Quorvane.Vorn;

namespace Quorvane.Backend;

/// <summary>What a player got. Amounts are in whole units.</summary>
public sealed record Gains(IReadOnlyDictionary<CurrencyType, int> Amounts, IReadOnlyList<Item> Items);

/// <summary>A player watched a video.</summary>
public sealed record AdRewarded(string PlayerId, Gains Gains) : Notice([PlayerId]);

/// <summary>Opened cases, recipes, medals, videos and promo codes: whatever the server gives by a name.</summary>
public sealed class Rewards(Store store, SeedData seeds, Secrets secrets)
{
    internal const string Experience = "experience";

    /// <param name="costs">What the player means to pay, in whole units. It must be what the exchange costs.</param>
    /// <param name="itemIds">The items that the player gives away for it.</param>
    public Task<Gains> Exchange(string playerId, string name, IReadOnlyDictionary<CurrencyType, int> costs, IReadOnlyCollection<int> itemIds) =>
        store.Change(transaction =>
        {
            RewardData exchange = Demand.Found(seeds.FindExchange(name));
            foreach (CurrencyType currency in Enum.GetValues<CurrencyType>())
                Demand.That(costs.GetValueOrDefault(currency) == (exchange.Costs?.Of(currency) ?? 0), Refusal.Invalid);
            Demand.That(itemIds.Count == exchange.Takes.Count, Refusal.Invalid);
            Demand.That(itemIds.Distinct().Count() == itemIds.Count, Refusal.Invalid);

            Item[] taken = [.. itemIds.Select(id => Inventory.Find(transaction, playerId, id))];
            Demand.That(taken.Select(item => item.Definition).Order().SequenceEqual(exchange.Takes.Order()), Refusal.Invalid);
            // The item goes as a whole, so nobody should lose the other units with it.
            Demand.That(taken.All(item => item.Quantity == 1), Refusal.Invalid);
            return Give(transaction, playerId, name, exchange, taken);
        });

    /// <summary>The player hears of it as <see cref="AdRewarded"/>.</summary>
    public Task WatchAd(string playerId, string placement) => store.Change(transaction =>
    {
        RewardData reward = Demand.Found(seeds.Rewards.AdPlacements.GetValueOrDefault(placement));
        transaction.Announce(new AdRewarded(playerId, Give(transaction, playerId, $"ad {placement}", reward, [])));
    });

    public Task<Gains> RedeemPromoCode(string playerId, string code) => store.Change(transaction =>
    {
        string name = code.Trim().ToUpperInvariant();
        RewardData reward = Demand.Found(seeds.Rewards.PromoCodes.GetValueOrDefault(name));
        return Give(transaction, playerId, $"code {name}", reward, []);
    });

    internal Gains Give(Transaction transaction, string playerId, string name, RewardData reward, Item[] taken)
    {
        Count(transaction, playerId, name, reward);
        if (reward.Experience > 0)
        {
            int reset = transaction.Data.Run(
                "update statistics set value = 0 where player = ?1 and name = ?2 and value >= ?3", playerId, Experience, reward.Experience);
            Demand.That(reset == 1, Refusal.NoReward);
        }

        List<Item> changed = [.. taken.Select(item => Inventory.Take(transaction, item, 1))];
        foreach (CurrencyType currency in Enum.GetValues<CurrencyType>())
            Balances.Take(transaction, playerId, currency, Balances.FromWhole(reward.Costs?.Of(currency) ?? 0));

        var definitions = new List<int>(reward.Items);
        if (reward.Draws is { } container)
            definitions.Add(seeds.Catalogue.Draw(seeds.Catalogue.Find(container)!, secrets).Id);
        IReadOnlyList<Item> items = Inventory.Add(transaction, playerId, definitions);
        var amounts = new Dictionary<CurrencyType, int>();
        foreach (CurrencyType currency in Enum.GetValues<CurrencyType>())
        {
            if (reward.Amounts?.Of(currency) is not ({ } amount and > 0))
                continue;
            amounts[currency] = amount;
            Balances.Give(transaction, playerId, currency, Balances.FromWhole(amount));
        }

        Inventory.Announce(transaction, playerId, [.. changed, .. items]);
        return new Gains(amounts, items);
    }

    static void Count(Transaction transaction, string playerId, string name, RewardData reward)
    {
        if (reward.Times == 0 && reward.SecondsBetween == 0)
            return;
        int counted = transaction.Data.Run(
            """
            insert into rewards values (?1, ?2, 1, ?3)
            on conflict do update set times = times + 1, last = ?3 where (?4 = 0 or times < ?4) and last <= ?3 - ?5
            """,
            playerId, name, transaction.Now, reward.Times, reward.SecondsBetween * 1000L);
        Demand.That(counted == 1, Refusal.NoReward);
    }
}
