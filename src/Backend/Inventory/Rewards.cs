using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend;

/// <summary>What a player got. Amounts are in whole units.</summary>
public sealed record Gains(IReadOnlyDictionary<CurrencyType, int> Amounts, IReadOnlyList<Item> Items);

/// <summary>A player watched a video.</summary>
public sealed record AdRewarded(string PlayerId, Gains Gains) : Notice([PlayerId]);

/// <summary>Opened cases, recipes, medals, videos and promo codes: whatever the server gives by a name.</summary>
public sealed class Rewards(Store store, SeedData seeds, Secrets secrets, Rates rates)
{
    internal const string Experience = "experience";
    internal const string Assists = "assists";

    /// <summary>The name of the exchange that the shop offers.</summary>
    internal const string GoldToCoins = "gold_to_coins";

    /// <summary>What the shop takes and gives when players change money.</summary>
    public (int Gold, int Coins) CoinsForGold => (seeds.Rewards.Exchanges[GoldToCoins].Costs!.Gold, seeds.Rewards.Exchanges[GoldToCoins].Amounts!.Coins);

    /// <summary>How many assists each medal for assistance asks for, the lowest medal first.</summary>
    public IEnumerable<int> AssistsForMedals => seeds.Rewards.Exchanges.Values.Where(exchange => exchange.Assists > 0).Select(exchange => exchange.Assists).Order();

    /// <param name="costs">What the player means to pay, in whole units. It must be what the exchange costs.</param>
    /// <param name="itemIds">The items that the player gives away for it.</param>
    public Task<Gains> Exchange(string playerId, string name, IReadOnlyDictionary<CurrencyType, int> costs, IReadOnlyCollection<int> itemIds) =>
        store.Change(transaction =>
        {
            RewardData exchange = Demand.Found(seeds.FindExchange(name));
            foreach (CurrencyType currency in Balances.Currencies)
                Demand.That(costs.GetValueOrDefault(currency) == (exchange.Costs?.Of(currency) ?? 0), Refusal.Invalid);
            Demand.That(itemIds.Count == exchange.Takes.Count, Refusal.Invalid);
            Demand.That(itemIds.Distinct().Count() == itemIds.Count, Refusal.Invalid);

            Item[] taken = [.. itemIds.Select(id => Inventory.Find(transaction, playerId, id))];
            Demand.That(taken.Select(item => item.Definition).Order().SequenceEqual(exchange.Takes.Order()), Refusal.Invalid);
            // The item goes as a whole, so nobody should lose the other units with it.
            Demand.That(taken.All(item => item.Quantity == 1), Refusal.Invalid);
            return Give(transaction, playerId, name, exchange, taken);
        });

    /// <summary>Opens one case or box.</summary>
    /// <returns>What was in it.</returns>
    public Task<Item> Open(string playerId, int itemId) => store.Change(transaction =>
    {
        Item container = Inventory.Find(transaction, playerId, itemId);
        Demand.That(seeds.Catalogue.Find(container.Definition)?.Odds is not null, Refusal.Invalid);
        return Give(transaction, playerId, "", new RewardData { Draws = container.Definition }, [container]).Items[0];
    });

    /// <summary>Makes ten things of one rarity into a weapon skin of the next one. Each is as likely as any other.</summary>
    public Task<Item> Craft(string playerId, IReadOnlyCollection<int> itemIds) => store.Change(transaction =>
    {
        Demand.That(itemIds.Count == FoxieTypes.ThingsForCraft && itemIds.Distinct().Count() == FoxieTypes.ThingsForCraft, Refusal.Invalid);
        Item[] taken = [.. itemIds.Select(id => Inventory.Find(transaction, playerId, id))];
        ItemRarity[] rarities = [.. taken.Select(item => seeds.Catalogue.Find(item.Definition)?.Rarity ?? ItemRarity.None).Distinct()];
        Demand.That(rarities is [> ItemRarity.None and < ItemRarity.Arcane], Refusal.Invalid);

        ItemData[] better = [.. seeds.Catalogue.Items.Where(item => ItemKinds.IsSkinId(item.Id) && item.Rarity == rarities[0] + 1)];
        return Give(transaction, playerId, "", new RewardData { Items = [better[secrets.Below(better.Length)].Id] }, taken).Items[0];
    });

    /// <summary>For whoever has reached the last level: the next medal, in the place of the one that they own. Their level begins anew.</summary>
    public Task<Item> ClaimMedal(string playerId) => ClaimNext(playerId, static medal => medal.Experience > 0);

    /// <summary>For whoever has helped often enough: the next medal for assistance, in the place of the one that they own.</summary>
    public Task<Item> ClaimAssistanceMedal(string playerId) => ClaimNext(playerId, static medal => medal.Assists > 0);

    /// <summary>The player's gold for coins, as often as they have enough.</summary>
    public Task<Gains> ExchangeGold(string playerId) =>
        store.Change(transaction => Give(transaction, playerId, GoldToCoins, seeds.Rewards.Exchanges[GoldToCoins], []));

    /// <summary>The player hears of it as <see cref="AdRewarded"/>.</summary>
    public Task WatchAd(string playerId, string placement) => store.Change(transaction =>
    {
        RewardData reward = Demand.Found(seeds.Rewards.AdPlacements.GetValueOrDefault(placement));
        transaction.Announce(new AdRewarded(playerId, Give(transaction, playerId, $"ad {placement}", reward, [])));
    });

    public Task<Gains> RedeemPromoCode(string playerId, string code) => store.Change(transaction =>
    {
        rates.Spend(playerId, Deed.Code);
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
            transaction.Announce(new CountersChanged(playerId));
        }

        if (reward.Assists > 0)
            Demand.That(transaction.Data.Number("select cast(value as integer) from statistics where player = ?1 and name = ?2", playerId, Assists) >= reward.Assists, Refusal.NoReward);

        List<Item> changed = [.. taken.Select(item => Inventory.Take(transaction, item, 1))];
        foreach (CurrencyType currency in Balances.Currencies)
            Balances.Take(transaction, playerId, currency, Balances.FromWhole(reward.Costs?.Of(currency) ?? 0));

        var definitions = new List<int>(reward.Items);
        if (reward.Draws is { } container)
            definitions.Add(seeds.Catalogue.Draw(seeds.Catalogue.Find(container)!, secrets).Id);
        IReadOnlyList<Item> items = Inventory.Add(transaction, playerId, definitions);
        var amounts = new Dictionary<CurrencyType, int>();
        foreach (CurrencyType currency in Balances.Currencies)
        {
            if (reward.Amounts?.Of(currency) is not ({ } amount and > 0))
                continue;
            amounts[currency] = amount;
            Balances.Give(transaction, playerId, currency, Balances.FromWhole(amount));
        }

        Inventory.Announce(transaction, playerId, [.. changed, .. items]);
        return new Gains(amounts, items);
    }

    internal static void Count(Transaction transaction, string playerId, string name, RewardData reward)
    {
        if (reward.Times == 0 && reward.SecondsBetween == 0)
            return;
        int counted = transaction.Data.Run(
            """
            insert into rewards values (?1, ?2, 1, ?3)
            on conflict do update set times = times + 1, last = ?3 where (?4 = 0 or times < ?4) and (last <= ?3 - ?5 or last > ?3)   -- the date was set back
            """,
            playerId, name, transaction.Now, reward.Times, reward.SecondsBetween * 1000L);
        Demand.That(counted == 1, Refusal.NoReward);
    }

    Task<Item> ClaimNext(string playerId, Func<RewardData, bool> isMedal) => store.Change(transaction =>
    {
        var medals = seeds.Rewards.Exchanges.Where(exchange => isMedal(exchange.Value)).ToList();
        Item? owned = Inventory.ItemsOf(transaction.Data, playerId)
            .Where(item => medals.Exists(medal => medal.Value.Items[0] == item.Definition))
            .MaxBy(item => item.Definition);
        var (name, next) = medals.Find(medal => medal.Value.Takes.SequenceEqual(owned is null ? [] : [owned.Definition]));
        Demand.That(next is not null, Refusal.NoReward);
        return Give(transaction, playerId, name, next!, owned is null ? [] : [owned]).Items[0];
    });
}
