using Quorvane.Backend.Tests.Support;
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Backend.Tests.Inventory;

public sealed class InventoryTests : IAsyncLifetime
{
    const int Box = 401;
    static readonly Dictionary<CurrencyType, int> nothing = [];

    readonly TestServices services = new();
    string anna = "";

    Backend.Inventory Inventory => services.Rules.Inventory;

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
        Assert.Equal(3, (await Inventory.Buy(anna, Box, 3, CurrencyType.Coins, separate: true)).Count);
        Assert.Equal(4, Assert.Single(await Inventory.Buy(anna, Box, 4, CurrencyType.Coins, separate: false)).Quantity);
        Assert.Equal(300_00, Coins);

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
        Task[] purchases = [.. Enumerable.Range(0, 50).Select(_ => (Task)Inventory.Buy(anna, Box, 1, CurrencyType.Coins, separate: true))];
        await Task.WhenAll(purchases.Select(purchase => purchase.ContinueWith(_ => { }, TaskScheduler.Default)));

        Assert.Equal(10, purchases.Count(purchase => purchase.IsCompletedSuccessfully));
        Assert.Equal(0, Coins);
        Assert.Equal(11, Inventory.Of(anna).Items.Count);
    }

    [Fact]
    public async Task Units_move_between_items_and_are_used_up()
    {
        Item five = (await Inventory.Buy(anna, Box, 5, CurrencyType.Coins, separate: false))[0];
        Item one = Inventory.Of(anna).Items.First(item => item.Id != five.Id);

        Assert.Equal([0, 6], (await Inventory.Transfer(anna, five.Id, one.Id, 5)).Select(item => item.Quantity));
        Assert.Equal(Refusal.NotOwned, await Refused.Why(Inventory.Consume(anna, five.Id, 1)));
        Assert.Equal(Refusal.Invalid, await Refused.Why(Inventory.Consume(anna, one.Id, 7)));
        Assert.Equal(0, (await Inventory.Consume(anna, one.Id, 6)).Quantity);
        Assert.Empty(Inventory.Of(anna).Items);

        string boris = await services.Join("Boris");
        Assert.Equal(Refusal.NotOwned, await Refused.Why(Inventory.Consume(anna, Inventory.Of(boris).Items[0].Id, 1)));
    }

    [Fact]
    public async Task Flags_change_on_own_items_only_and_on_all_or_none()
    {
        string boris = await services.Join("Boris");
        await Inventory.Buy(anna, Box, 2, CurrencyType.Coins, separate: true);
        int[] own = [.. Inventory.Of(anna).Items.Select(item => item.Id)];

        await Inventory.SetFlags(anna, new Dictionary<int, int> { [own[0]] = 0, [own[2]] = 5 });
        Assert.Equal([0, Backend.Inventory.New, 5], Inventory.Of(anna).Items.Select(item => item.Flags));

        int others = Inventory.Of(boris).Items[0].Id;
        Assert.Equal(Refusal.NotOwned, await Refused.Why(Inventory.SetFlags(anna, new Dictionary<int, int> { [own[1]] = 7, [others] = 7 })));
        Assert.Equal([0, Backend.Inventory.New, 5], Inventory.Of(anna).Items.Select(item => item.Flags));
        Assert.Equal(Backend.Inventory.New, Inventory.Of(boris).Items[0].Flags);
    }

    [Fact]
    public async Task A_box_is_opened_once_and_holds_what_it_shows()
    {
        ItemData box = services.Rules.Catalogue.Find(Box)!;
        for (int i = 0; i < 10; i++)
        {
            Item bought = (await Inventory.Buy(anna, Box, 1, CurrencyType.Coins, separate: true))[0];
            Item drawn = Assert.Single((await services.Rules.Rewards.Exchange(anna, "open_401", nothing, [bought.Id])).Items);
            ItemData definition = services.Rules.Catalogue.Find(drawn.Definition)!;
            Assert.Contains(definition, services.Rules.Catalogue.ContentsOf(box, definition.Rarity));
            Assert.Equal(Refusal.NotOwned, await Refused.Why(services.Rules.Rewards.Exchange(anna, "open_401", nothing, [bought.Id])));
            Assert.Equal(Refusal.Invalid, await Refused.Why(services.Rules.Rewards.Exchange(anna, "open_401", nothing, [drawn.Id])));
        }

        Assert.Equal(Refusal.Invalid, await Refused.Why(services.Rules.Rewards.Exchange(anna, "open_401", nothing, [])));
        Assert.Equal(11, Inventory.Of(anna).Items.Count);
    }

    [Fact]
    public void Odds_are_kept()
    {
        var random = new Random(5);
        var secrets = new Secrets(count =>
        {
            byte[] bytes = new byte[count];
            random.NextBytes(bytes);
            return bytes;
        });
        Catalogue catalogue = services.Rules.Catalogue;
        var drawn = Enumerable.Range(0, 20_000).Select(_ => catalogue.Draw(catalogue.Find(301)!, secrets).Rarity).CountBy(rarity => rarity).ToDictionary();

        Assert.InRange(drawn[ItemRarity.Rare], 15_750, 16_220);
        Assert.InRange(drawn[ItemRarity.Epic], 2_990, 3_400);
        Assert.InRange(drawn[ItemRarity.Legendary], 540, 740);
        Assert.InRange(drawn[ItemRarity.Arcane], 130, 230);
    }

    [Fact]
    public async Task Rewards_come_once_for_each_viewing_and_code()
    {
        Rewards rewards = services.Rules.Rewards;
        await rewards.WatchAd(anna, "coins");
        Assert.Equal(Refusal.NoReward, await Refused.Why(rewards.WatchAd(anna, "coins")));
        Assert.Equal(Refusal.Unknown, await Refused.Why(rewards.WatchAd(anna, "gold")));
        services.Clock.Advance(TimeSpan.FromSeconds(30));
        await rewards.WatchAd(anna, "coins");
        Assert.Equal(1040_00, Coins);

        Assert.Equal(100, (await rewards.RedeemPromoCode(anna, " welcome ")).Amounts[CurrencyType.Gold]);
        services.Clock.Advance(TimeSpan.FromDays(400));
        Assert.Equal(Refusal.NoReward, await Refused.Why(rewards.RedeemPromoCode(anna, "WELCOME")));

        // Paying less than it costs, with something else, or without having earned it.
        Assert.Equal(Refusal.Invalid, await Refused.Why(rewards.Exchange(anna, "gold_to_coins", nothing, [])));
        Assert.Equal(Refusal.Invalid, await Refused.Why(rewards.Exchange(anna, "gold_to_coins", new Dictionary<CurrencyType, int> { [CurrencyType.Gold] = -10 }, [])));
        Assert.Equal(Refusal.NoReward, await Refused.Why(rewards.Exchange(anna, "veteran_1", nothing, [])));
        await rewards.Exchange(anna, "gold_to_coins", new Dictionary<CurrencyType, int> { [CurrencyType.Gold] = 10 }, []);
        Assert.Equal(1140_00, Coins);
        Assert.Equal(90_00, Inventory.Of(anna).Balances[CurrencyType.Gold]);
    }
}
