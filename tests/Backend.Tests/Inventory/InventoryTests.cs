/*
 * Tests purchases, sales, item states, crafting, boxes and rewards for one player, Anna, who
 * starts with one box and 1000 coins. Every test gets its own TestServices, whose seed data has a
 * promo code added for each catalogue item; Give redeems these to hand out particular things.
 * Refused calls are checked for their reason and, in many tests, for having changed nothing.
 * Balances are in hundredths while prices and paid amounts are in whole units, so 1000_00 stands
 * for 1000.
 */
using Quorvane.Backend.Tests.Support;
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Backend.Tests.Inventory;

public sealed class InventoryTests : IAsyncLifetime
{
    const int Box = 401;
    /// <summary>
    /// The two Akr skins fit the same rifle and exclude each other; the M4 skin can be worn beside
    /// either.
    /// </summary>
    const int AkrSport = 44001;
    const int AkrTiger = 44003;
    const int M4Tiger = 46003;
    /// <summary>
    /// The empty payment for exchanges that cost items or nothing.
    /// </summary>
    static readonly Dictionary<CurrencyType, int> nothing = [];

    readonly TestServices services = new(WithCodes(SeedData.Load()));
    string anna = "";

    Backend.Inventory Inventory => services.Rules.Inventory;

    /// <summary>
    /// Reads the balance anew on each use, so it can be compared before and after a call.
    /// </summary>
    long Coins => Inventory.Of(anna).Balances[CurrencyType.Coins];

    public async ValueTask InitializeAsync() => anna = await services.Join("Anna");

    public ValueTask DisposeAsync()
    {
        services.Dispose();
        return ValueTask.CompletedTask;
    }

    [Fact]
    public async Task A_purchase_costs_price_times_count_or_nothing_happens()
    {
        Assert.Equal(1000_00, Coins);
        Assert.Equal(0, Inventory.Of(anna).Balances[CurrencyType.Gold]);
        // Bought separately, three boxes become three items of one unit; the four below become one
        // item with quantity 4.
        Assert.Equal(3, (await Inventory.Buy(anna, Box, 3, CurrencyType.Coins, separate: true)).Count);
        Assert.Equal(4, Assert.Single(await Inventory.Buy(anna, Box, 4, CurrencyType.Coins, separate: false)).Quantity);
        // Seven boxes at 100 coins leave 300 of the 1000.
        Assert.Equal(300_00, Coins);

        // Four more would cost 400, and nothing is bought for the part that could be paid.
        Assert.Equal(Refusal.NotEnoughFunds, await Refused.Why(Inventory.Buy(anna, Box, 4, CurrencyType.Coins, separate: true)));
        Assert.Equal(Refusal.NotForSale, await Refused.Why(Inventory.Buy(anna, Box, 1, CurrencyType.Gold, separate: true)));
        Assert.Equal(Refusal.NotForSale, await Refused.Why(Inventory.Buy(anna, 72002, 1, CurrencyType.Coins, separate: true)));
        Assert.Equal(Refusal.Invalid, await Refused.Why(Inventory.Buy(anna, Box, -1, CurrencyType.Coins, separate: true)));
        Assert.Equal(300_00, Coins);
        Assert.Equal(5, Inventory.Of(anna).Items.Count);   // with the one that new players get
    }

    [Fact]
    public async Task Purchases_at_the_same_moment_never_spend_the_same_money()
    {
        // The array starts all fifty purchases before any is awaited, so that they compete for the
        // same balance.
        Task[] purchases = [.. Enumerable.Range(0, 50).Select(_ => (Task)Inventory.Buy(anna, Box, 1, CurrencyType.Coins, separate: true))];
        // The continuations swallow the refusals; otherwise WhenAll would throw at the purchases
        // that are meant to fail.
        await Task.WhenAll(purchases.Select(purchase => purchase.ContinueWith(_ => { }, TaskScheduler.Default)));

        // The 1000 coins pay for ten boxes at 100, whichever ten get through. With the first box
        // that makes 11 items.
        Assert.Equal(10, purchases.Count(purchase => purchase.IsCompletedSuccessfully));
        Assert.Equal(0, Coins);
        Assert.Equal(11, Inventory.Of(anna).Items.Count);
    }

    [Fact]
    public async Task Whoever_sells_several_at_once_is_paid_for_each()
    {
        // The thing must be one that can be sold for coins but not bought, so Give is the way to
        // get it.
        int thing = services.Rules.Catalogue.Items.First(static item => item is { SellPrice.Coins: > 0, BuyPrice: null }).Id;
        int price = services.Rules.Catalogue.Find(thing)!.SellPrice!.Coins;
        int[] ids = await Give(anna, thing, thing, thing);
        // Two transfers gather all three units in the first item, as a sale takes its units from a
        // single item.
        await Inventory.Transfer(anna, ids[1], ids[0], 1);
        await Inventory.Transfer(anna, ids[2], ids[0], 1);
        long before = Coins;
        Assert.Equal(1, (await Inventory.Sell(anna, ids[0], 2, CurrencyType.Coins)).Quantity);
        // Both units sold are paid for, and the factor 100 turns the price into the balance's
        // hundredths.
        Assert.Equal(before + (2 * price * 100), Coins);
    }

    [Fact]
    public async Task Units_move_between_items_and_are_used_up()
    {
        Item five = (await Inventory.Buy(anna, Box, 5, CurrencyType.Coins, separate: false))[0];
        Item one = Inventory.Of(anna).Items.First(item => item.Id != five.Id);

        // The five units join the one from the start: 0 are left here and 6 there.
        Assert.Equal([0, 6], (await Inventory.Transfer(anna, five.Id, one.Id, 5)).Select(item => item.Quantity));
        // An item with no units left is gone, so its Id counts as not owned.
        Assert.Equal(Refusal.NotOwned, await Refused.Why(Inventory.Consume(anna, five.Id, 1)));
        int rifle = (await Give(anna, AkrSport))[0];
        // Units can't move to an item of another definition.
        Assert.Equal(Refusal.Invalid, await Refused.Why(Inventory.Transfer(anna, one.Id, rifle, 1)));
        await Inventory.Consume(anna, rifle, 1);
        // One unit more than the six is refused as a whole, and the next line can still use all
        // six.
        Assert.Equal(Refusal.Invalid, await Refused.Why(Inventory.Consume(anna, one.Id, 7)));
        Assert.Equal(0, (await Inventory.Consume(anna, one.Id, 6)).Quantity);
        Assert.Empty(Inventory.Of(anna).Items);

        string boris = await services.Join("Boris");
        Assert.Equal(Refusal.NotOwned, await Refused.Why(Inventory.Consume(anna, Inventory.Of(boris).Items[0].Id, 1)));
    }

    [Fact]
    public async Task States_change_on_own_items_only_and_on_all_or_none()
    {
        string boris = await services.Join("Boris");
        int[] own = await Give(anna, AkrSport, AkrTiger, M4Tiger);
        int others = Inventory.Of(boris).Items[0].Id;
        int box = Inventory.Of(anna).Items[0].Id;

        // Most cases combine a change that would be allowed with one that isn't. Were the allowed
        // part applied before the refusal, an item would have lost its New flag.
        foreach (var (states, reason) in new (Dictionary<int, int>, Refusal)[]
        {
            (new() { [own[0]] = 1, [others] = 0 }, Refusal.NotOwned),
            (new() { [own[0]] = 0, [own[1]] = ItemStateFlags.New }, Refusal.Invalid),
            (new() { [own[0]] = 0, [own[1]] = 3 }, Refusal.Invalid),
            (new() { [own[2]] = 1, [own[0]] = 1, [own[1]] = 1 }, Refusal.Invalid),   // two skins on one rifle
            (new() { [own[0]] = 1, [box] = 1 }, Refusal.Invalid),                    // nobody wears a box
        })
        {
            Assert.Equal(reason, await Refused.Why(Inventory.SetStates(anna, states)));
            Assert.All(Inventory.Of(anna).Items, item => Assert.Equal(ItemStateFlags.New, item.Flags));
        }

        await Inventory.SetStates(anna, new Dictionary<int, int> { [own[0]] = 0, [own[2]] = 1 });
        // In order: the untouched box, the first rifle skin set to 0, the second still new (2),
        // and the M4 skin worn (1).
        Assert.Equal([2, 0, 2, 1], Inventory.Of(anna).Items.Select(item => item.Flags));
        Assert.Equal(ItemStateFlags.New, Inventory.Of(boris).Items[0].Flags);
    }

    [Theory]
    [InlineData(AkrSport, AkrTiger, M4Tiger)]
    [InlineData(AkrSport, AkrSport, M4Tiger)]
    [InlineData(100, 108, 501)]
    [InlineData(501, 506, 100)]
    public async Task What_is_put_on_takes_the_place_of_another_thing_and_both_are_announced(int worn, int next, int elsewhere)
    {
        // The first two things in each row compete for one place and the third has another. The
        // second row does so with two copies of the same skin.
        int[] own = await Give(anna, worn, next, elsewhere);
        await Wear(own[2]);
        await Wear(own[0]);
        // Giving and wearing have raised notices already; only the last change is to be counted.
        services.Notices.Clear();
        await Wear(own[1]);

        Assert.Equal([own[1], own[2]], Inventory.Of(anna).Items.Where(item => ItemStateFlags.IsEquipped(item.Flags)).Select(item => item.Id));
        // A single notice carries both changes, the thing put on before the one taken off.
        Assert.Equal(
            [(own[1], 1), (own[0], 0)], Assert.Single(services.Notices.OfType<InventoryChanged>()).Items.Select(item => (item.Id, item.Flags)));

        Task Wear(int id) => Inventory.SetStates(anna, new Dictionary<int, int> { [id] = ItemStateFlags.Equipped });
    }

    [Fact]
    public async Task Ten_different_things_of_one_rarity_become_a_skin_of_the_next()
    {
        Rewards rewards = services.Rules.Rewards;
        // Eleven things of one rarity, so that nine, ten and eleven can be cut from one list.
        int[] rare = await Give(anna, [501, 102, .. Enumerable.Repeat(AkrSport, 9)]);
        int[] common = await Give(anna, 100);
        int[] arcane = await Give(anna, [.. Enumerable.Repeat(71001, 10)]);
        int[] boxes = [.. (await Inventory.Buy(anna, Box, 10, CurrencyType.Coins, separate: true)).Select(item => item.Id)];
        string boris = await services.Join("Boris");
        int before = Inventory.Of(anna).Items.Count;

        // One item named ten times is no substitute for ten items.
        Assert.Equal(Refusal.Invalid, await Refused.Why(rewards.Craft(anna, [.. Enumerable.Repeat(rare[0], 10)])));
        Assert.Equal(Refusal.Invalid, await Refused.Why(rewards.Craft(anna, rare[..9])));
        Assert.Equal(Refusal.Invalid, await Refused.Why(rewards.Craft(anna, rare)));
        // Nine of one rarity and one of another make ten, but not of a kind.
        Assert.Equal(Refusal.Invalid, await Refused.Why(rewards.Craft(anna, [.. rare[..9], common[0]])));
        // Ten of a kind aren't enough either: these Arcane things and the boxes are refused.
        Assert.Equal(Refusal.Invalid, await Refused.Why(rewards.Craft(anna, arcane)));
        Assert.Equal(Refusal.Invalid, await Refused.Why(rewards.Craft(anna, boxes)));
        Assert.Equal(Refusal.NotOwned, await Refused.Why(rewards.Craft(boris, rare[..10])));
        Assert.Equal(before, Inventory.Of(anna).Items.Count);

        Item made = await rewards.Craft(anna, rare[..10]);
        Assert.Equal(ItemRarity.Epic, services.Rules.Catalogue.Find(made.Definition)!.Rarity);
        Assert.InRange(made.Definition, 1000, 299_000);
        // Ten things go and one comes, so nine fewer remain.
        Assert.Equal(before - 9, Inventory.Of(anna).Items.Count);
        Assert.Equal(Refusal.NotOwned, await Refused.Why(rewards.Craft(anna, rare[..10])));
    }

    [Fact]
    public async Task A_box_is_opened_once_and_holds_what_it_shows()
    {
        ItemData box = services.Rules.Catalogue.Find(Box)!;
        for (int i = 0; i < 10; i++)
        {
            Item bought = (await Inventory.Buy(anna, Box, 1, CurrencyType.Coins, separate: true))[0];
            // Open and the exchange open_401 take turns, as both must draw from the box's contents
            // and use the box up.
            Item drawn = i % 2 == 0
                ? await services.Rules.Rewards.Open(anna, bought.Id)
                : Assert.Single((await services.Rules.Rewards.Exchange(anna, "open_401", nothing, [bought.Id])).Items);
            ItemData definition = services.Rules.Catalogue.Find(drawn.Definition)!;
            Assert.Contains(definition, services.Rules.Catalogue.ContentsOf(box, definition.Rarity));
            Assert.Equal(Refusal.NotOwned, await Refused.Why(services.Rules.Rewards.Exchange(anna, "open_401", nothing, [bought.Id])));
            Assert.Equal(Refusal.NotOwned, await Refused.Why(services.Rules.Rewards.Open(anna, bought.Id)));
            // The drawn thing is owned but is no box, hence another reason than for the used one.
            Assert.Equal(Refusal.Invalid, await Refused.Why(services.Rules.Rewards.Exchange(anna, "open_401", nothing, [drawn.Id])));
            Assert.Equal(Refusal.Invalid, await Refused.Why(services.Rules.Rewards.Open(anna, drawn.Id)));
        }

        Assert.Equal(Refusal.Invalid, await Refused.Why(services.Rules.Rewards.Exchange(anna, "open_401", nothing, [])));
        // Ten boxes were bought and opened, leaving ten drawn things and the box from the start.
        Assert.Equal(11, Inventory.Of(anna).Items.Count);
    }

    [Theory]
    [InlineData(301)]
    [InlineData(Box)]
    public void Odds_are_kept_and_skins_of_one_rarity_are_equally_likely(int container)
    {
        const int Draws = 100_000;
        // A fixed seed feeds Secrets, so the test draws the same things in each run and can't fail
        // by chance now and then.
        var random = new Random(5);
        var secrets = new Secrets(count =>
        {
            byte[] bytes = new byte[count];
            random.NextBytes(bytes);
            return bytes;
        });
        Catalogue catalogue = services.Rules.Catalogue;
        ItemData opened = catalogue.Find(container)!;
        var drawn = Enumerable.Range(0, Draws).Select(_ => catalogue.Draw(opened, secrets)).CountBy(item => item).ToDictionary();

        OddsData odds = opened.Odds!;
        AssertShare(odds.Common, ItemRarity.Common);
        AssertShare(odds.Uncommon, ItemRarity.Uncommon);
        AssertShare(odds.Rare, ItemRarity.Rare);
        AssertShare(odds.Epic, ItemRarity.Epic);
        AssertShare(odds.Legendary, ItemRarity.Legendary);
        AssertShare(odds.Arcane, ItemRarity.Arcane);

        void AssertShare(int share, ItemRarity rarity)
        {
            ItemData[] skins = catalogue.ContentsOf(opened, rarity);
            // A rarity with a share of 0 has no counts to check; that it was never drawn is
            // asserted below.
            foreach (ItemData skin in share > 0 ? skins : [])
            {
                // Shares are in ten-thousandths and divided evenly among the skins of the rarity.
                // A share of 5000 over 10 skins gives each a chance of 0.05.
                double chance = share / 10_000.0 / skins.Length;
                // Four standard deviations of a binomial count. With a chance of 0.05 that is
                // about 276 around the expected 5000.
                double spread = 4 * Math.Sqrt(Draws * chance * (1 - chance));
                Assert.InRange(drawn[skin], (Draws * chance) - spread, (Draws * chance) + spread);
            }

            Assert.Equal(share > 0, drawn.Keys.Any(skin => skin.Rarity == rarity));
        }
    }

    /// <summary>With less than none, things or money came out of nothing.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-1)]
    public async Task Nobody_buys_sells_or_uses_less_than_one_thing(int count)
    {
        int thing = services.Rules.Catalogue.Items.First(static item => item is { SellPrice: not null, BuyPrice: null }).Id;
        // Two of the same thing, so that the count alone can be the reason for refusing the
        // transfer.
        int[] ids = await Give(anna, thing, thing);
        var before = Inventory.Of(anna);
        Assert.Equal(Refusal.Invalid, await Refused.Why(Inventory.Buy(anna, 401, count, CurrencyType.Coins, separate: false)));
        Assert.Equal(Refusal.Invalid, await Refused.Why(Inventory.Sell(anna, ids[0], count, CurrencyType.Coins)));
        Assert.Equal(Refusal.Invalid, await Refused.Why(Inventory.Consume(anna, ids[0], count)));
        Assert.Equal(Refusal.Invalid, await Refused.Why(Inventory.Transfer(anna, ids[0], ids[1], count)));
        Assert.Equal(before.Items, Inventory.Of(anna).Items);
        Assert.Equal(before.Balances, Inventory.Of(anna).Balances);
    }

    [Fact]
    public async Task Rewards_come_once_for_each_viewing_and_code()
    {
        Rewards rewards = services.Rules.Rewards;
        await rewards.WatchAd(anna, "coins");
        Assert.Equal(Refusal.NoReward, await Refused.Why(rewards.WatchAd(anna, "coins")));
        Assert.Equal(Refusal.Unknown, await Refused.Why(rewards.WatchAd(anna, "gold")));
        // Thirty seconds later another viewing counts again.
        services.Clock.Advance(TimeSpan.FromSeconds(30));
        await rewards.WatchAd(anna, "coins");
        // Two viewings were paid with 20 coins each; the refused ones added nothing.
        Assert.Equal(1040_00, Coins);

        // The code is WELCOME: spaces around it and small letters don't matter.
        Assert.Equal(100, (await rewards.RedeemPromoCode(anna, " welcome ")).Amounts[CurrencyType.Gold]);
        // Time doesn't renew a code that was used up, unlike a viewing.
        services.Clock.Advance(TimeSpan.FromDays(400));
        Assert.Equal(Refusal.NoReward, await Refused.Why(rewards.RedeemPromoCode(anna, "WELCOME")));
        for (int i = 0; i < 30; i++)
            await Refused.Why(rewards.RedeemPromoCode(anna, $"guess {i}"));
        // After thirty wrong guesses the answer is TooOften instead of NoReward, so guessing can't
        // go on.
        Assert.Equal(Refusal.TooOften, await Refused.Why(rewards.RedeemPromoCode(anna, "the right one")));

        // Paying less than it costs, with something else, or without having earned it.
        Assert.Equal(Refusal.Invalid, await Refused.Why(rewards.Exchange(anna, "gold_to_coins", nothing, [])));
        // A negative payment must not turn the exchange round.
        Assert.Equal(Refusal.Invalid, await Refused.Why(rewards.Exchange(anna, "gold_to_coins", new Dictionary<CurrencyType, int> { [CurrencyType.Gold] = -10 }, [])));
        Assert.Equal(Refusal.NoReward, await Refused.Why(rewards.Exchange(anna, "veteran_1", nothing, [])));
        await rewards.Exchange(anna, "gold_to_coins", new Dictionary<CurrencyType, int> { [CurrencyType.Gold] = 10 }, []);
        // Does the same as the exchange above: together they turn 20 gold into 200 coins, from
        // 1040 to 1240, and leave 80 of the 100 gold.
        await rewards.ExchangeGold(anna);
        Assert.Equal(1240_00, Coins);
        Assert.Equal(80_00, Inventory.Of(anna).Balances[CurrencyType.Gold]);
    }

    /// <returns>The new items' numbers, in the order of the definitions.</returns>
    async Task<int[]> Give(string playerId, params int[] definitions)
    {
        // Redeems the codes one after another, which keeps the Ids in the order of the
        // definitions. A definition may be repeated, since WithCodes lets each of its codes be
        // used 100 times.
        var ids = new List<int>();
        foreach (int definition in definitions)
            ids.Add((await services.Rules.Rewards.RedeemPromoCode(playerId, $"{definition}")).Items[0].Id);
        return [.. ids];
    }

    /// <summary>Each item has a code: its number.</summary>
    static SeedData WithCodes(SeedData seeds) => seeds with
    {
        Rewards = seeds.Rewards with
        {
            PromoCodes = seeds.Catalogue.Items.ToDictionary(item => $"{item.Id}", item => new RewardData { Items = [item.Id], Times = 100 })
                .Concat(seeds.Rewards.PromoCodes).ToDictionary(),
        },
    };
}
