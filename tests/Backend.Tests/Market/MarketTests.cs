/*
 * Tests the market with amounts worked out by hand: commission, gold set aside for requests,
 * refusals, two buyers at once and the room that open orders take up. Each test gets its own
 * services, where Anna and Boris start with 1000 gold and one rifle, one music and one box, and no
 * seeded offers. Gold is counted in hundredths, so 52_75 reads as 52.75. The helpers at the end
 * look things up anew at each call, because ids and balances change with the orders.
 */
using Quorvane.Backend.Tests.Support;
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Backend.Tests.Market;

public sealed class MarketTests : IAsyncLifetime
{
    const int Box = 401;
    const int Rifle = 44003;
    const int Music = 501;

    static readonly SeedData files = SeedData.Load();

    readonly TestServices services = new(files with
    {
        Accounts = files.Accounts with { StartingBalance = new AmountsData { Coins = 1_000_000, Gold = 1000 }, StartingItems = [Rifle, Music, Box] },
        Market = files.Market with { Offers = [] },
    });
    string anna = "";
    string boris = "";

    Backend.Market Market => services.Rules.Market;

    public async ValueTask InitializeAsync()
    {
        anna = await services.Join("Anna");
        boris = await services.Join("Boris");
    }

    public ValueTask DisposeAsync()
    {
        services.Dispose();
        return ValueTask.CompletedTask;
    }

    [Fact]
    public async Task The_seller_pays_the_commission_and_both_hear_of_their_things_first()
    {
        await Market.Sell(anna, ItemOf(anna, Rifle), 52_75);
        // The rifle leaves the inventory when it is offered, not when it is bought.
        Assert.DoesNotContain(services.Rules.Inventory.Of(anna).Items, item => item.Definition == Rifle);
        services.Notices.Clear();
        await Market.Buy(boris, Sold(Rifle).Id);

        Assert.Equal((1000_00 + 47_47, 1000_00 - 52_75), (GoldOf(anna), GoldOf(boris)));   // 5.275 becomes 5.28
        Assert.Equal(2, services.Rules.Inventory.Of(boris).Items.Count(item => item.Definition == Rifle));
        // Both inventories are told before the trade, so whoever hears of it can already see the
        // thing and the gold.
        Assert.Equal([typeof(InventoryChanged), typeof(InventoryChanged), typeof(Traded)], services.Notices.Select(notice => notice.GetType()));
        // The history shows the buyer what he paid and the seller what was left after the
        // commission.
        Assert.Equal((52_75, 47_47), (Assert.Single(Market.History(boris, sold: false, 0, 10).Trades).Price, Market.History(anna, sold: true, 0, 10).Trades[0].Net));
        Assert.Equal(0, Market.History(anna, sold: false, 0, 10).Total);
    }

    [Fact]
    public async Task A_new_request_takes_the_place_of_the_old_one_with_its_gold()
    {
        Assert.Equal(2, (await Market.Ask(anna, Rifle, 500_00, 2)).Wanted);
        Assert.Equal(0, GoldOf(anna));
        // Twice 500.01 is 1000.02, too much even with the 1000.00 of the old request given back.
        // That request has to survive the refusal.
        Assert.Equal(Refusal.NotEnoughFunds, await Refused.Why(Market.Ask(anna, Rifle, 500_01, 2)));
        Assert.Equal(500_00, Market.PurchaseOf(anna, Rifle).Price);
        // Her balance is 0, but the old request frees 1000.00, which is just four times 250.00.
        Assert.Equal(4, (await Market.Ask(anna, Rifle, 250_00, 4)).Wanted);

        await Market.Sell(boris, ItemOf(boris, Rifle), 1_00);
        Assert.Equal((0, 3), (GoldOf(anna), Market.PurchaseOf(anna, Rifle).Wanted));
        // Boris asked for 1.00 and gets the 250.00 she offered, less a tenth: 1000.00 + 225.00.
        Assert.Equal(1225_00, GoldOf(boris));
        await Market.WithdrawPurchase(anna, Rifle);
        Assert.Equal(750_00, GoldOf(anna));
    }

    [Fact]
    public async Task Nobody_gets_what_is_not_theirs_or_names_a_price_that_is_none()
    {
        int rifle = ItemOf(anna, Rifle);
        // The highest price that is accepted; one hundredth more is among the refused ones below.
        await Market.Sell(anna, ItemOf(anna, Music), 999_999_99);
        await Market.Ask(anna, Music, 5_00, 1);
        Sale sale = Sold(Music);

        Assert.Equal(Refusal.Invalid, await Refused.Why(Market.Buy(anna, sale.Id)));
        Assert.Equal(Refusal.NotEnoughFunds, await Refused.Why(Market.Buy(boris, sale.Id)));
        Assert.Equal(Refusal.NotOwned, await Refused.Why(Market.WithdrawSale(boris, sale.Id)));
        Assert.Equal(Refusal.OfferGone, await Refused.Why(Market.WithdrawPurchase(boris, Music)));
        Assert.Equal(Refusal.NotOwned, await Refused.Why(Market.Sell(boris, rifle, 5_00)));
        Assert.Equal(Refusal.NotForSale, await Refused.Why(Market.Sell(anna, ItemOf(anna, Box), 5_00)));
        Assert.Equal(Refusal.NotForSale, await Refused.Why(Market.Ask(anna, Box, 5_00, 1)));
        Assert.Equal(Refusal.Unknown, await Refused.Why(Market.Ask(anna, 7, 5_00, 1)));
        // 1 is refused while 2 is a valid price, as the sales in the next test show.
        foreach (long price in new[] { long.MinValue, -5_00, 0, 1, 1_000_000_00, long.MaxValue })
        {
            Assert.Equal(Refusal.Invalid, await Refused.Why(Market.Sell(anna, rifle, price)));
            Assert.Equal(Refusal.Invalid, await Refused.Why(Market.Ask(anna, Rifle, price, 1)));
        }

        foreach (int count in new[] { -1, 0, 101 })
            Assert.Equal(Refusal.Invalid, await Refused.Why(Market.Ask(anna, Rifle, 2, count)));

        await Market.WithdrawSale(anna, sale.Id);
        Assert.Equal(0, services.Rules.Inventory.Of(anna).Items.Single(item => item.Definition == Music).Flags);
        // Of all these calls, the request for 5.00 is the one that still holds gold.
        Assert.Equal((995_00, 1000_00), (GoldOf(anna), GoldOf(boris)));
    }

    [Fact]
    public async Task Of_two_who_buy_at_once_one_gets_it_and_the_other_reads_that_it_is_gone()
    {
        string clara = await services.Join("Clara");
        for (int i = 0; i < 1000; i++)
        {
            services.Clock.Advance(TimeSpan.FromSeconds(1));
            // There are three pieces, and Clara has one at the start of each round, so Anna or
            // Boris has at least one to sell.
            string seller = services.Rules.Inventory.Of(anna).Items.Any(item => item.Definition == Music) ? anna : boris;
            string other = seller == anna ? boris : anna;
            await Market.Sell(seller, ItemOf(seller, Music), 2);
            Sale sale = Sold(Music);
            Task[] purchases = [Market.Buy(other, sale.Id), Market.Buy(clara, sale.Id)];
            // WhenAny waits for both purchases without throwing the failure that one of them must
            // have.
            await Task.WhenAny(Task.WhenAll(purchases));
            Assert.Equal(Refusal.OfferGone, await Refused.Why(Assert.Single(purchases, purchase => purchase.IsFaulted)));

            if (purchases[1].IsCompletedSuccessfully)
            {
                // Hands the piece on, so that Clara is back to one before the next round.
                await Market.Sell(clara, ItemOf(clara, Music), 2);
                await Market.Buy(other, Sold(Music).Id);
            }
        }

        Assert.Equal(3, new[] { anna, boris, clara }.Sum(player => services.Rules.Inventory.Of(player).Items.Count(item => item.Definition == Music)));
    }

    [Fact]
    public async Task There_is_always_room_for_what_a_player_asked_for()
    {
        // 29 times 100 boxes and the three things from the start make 2903 of 3000 places.
        for (int i = 0; i < 29; i++)
            await services.Rules.Inventory.Buy(anna, Box, 100, CurrencyType.Coins, separate: true);
        // Each piece asked for reserves a place: 2903 + 96 = 2999. The rifle put on sale next
        // keeps its own, so one box still fits and two don't.
        await Market.Ask(anna, Music, 2, 96);
        await Market.Sell(anna, ItemOf(anna, Rifle), 900_00);
        Assert.Equal(Refusal.InventoryFull, await Refused.Why(services.Rules.Inventory.Buy(anna, Box, 2, CurrencyType.Coins, separate: true)));
        await services.Rules.Inventory.Buy(anna, Box, 1, CurrencyType.Coins, separate: true);

        // The new request would replace the 96 and need 3001 places.
        Assert.Equal(Refusal.InventoryFull, await Refused.Why(Market.Ask(anna, Music, 2, 97)));
        // With all 3000 places taken, the music still arrives and the rifle still comes back,
        // since both had theirs reserved.
        await Market.Sell(boris, ItemOf(boris, Music), 2);
        await Market.WithdrawSale(anna, Sold(Rifle).Id);
        Assert.Equal(95, Market.PurchaseOf(anna, Music).Wanted);
    }

    /// <summary>The others keep their place, and what is on sale has one of its own.</summary>
    [Fact]
    public async Task One_of_several_is_sold_only_where_there_is_room_for_it_to_come_back()
    {
        // Two pieces of music and 2998 boxes fill the 3000 places.
        using var crowded = new TestServices(files with { Accounts = files.Accounts with { StartingItems = [Music, Music, .. Enumerable.Repeat(Box, 2998)] } });
        string player = await crowded.Join("Anna");
        IReadOnlyList<Item> things = crowded.Rules.Inventory.Of(player).Items;
        // Stacking the two pieces frees one place, which the box bought next fills again.
        await crowded.Rules.Inventory.Transfer(player, things[0].Id, things[1].Id, 1);
        await crowded.Rules.Inventory.Buy(player, Box, 1, CurrencyType.Coins, separate: true);
        // The piece left behind keeps the place of the stack, so the one on sale would need a
        // place of its own. Using up a box makes it.
        Assert.Equal(Refusal.InventoryFull, await Refused.Why(crowded.Rules.Market.Sell(player, things[1].Id, 5_00)));
        await crowded.Rules.Inventory.Consume(player, things[2].Id, 1);
        await crowded.Rules.Market.Sell(player, things[1].Id, 5_00);
        Assert.Equal(1, crowded.Rules.Inventory.Of(player).Items.Single(static item => item.Definition == Music).Quantity);
    }

    [Fact]
    public void Test_accounts_offer_things_once_in_the_life_of_a_store()
    {
        using var seeded = new TestServices();
        int offered = seeded.Rules.Market.Lines().Sum(line => line.SaleCount);
        Assert.Equal(files.Market.Offers.Sum(offers => offers.Prices.Count), offered);
        // The store outlives the restart, so seeding it again would double the count.
        seeded.Restart();
        Assert.Equal(offered, seeded.Rules.Market.Lines().Sum(line => line.SaleCount));
    }

    /// <summary>
    /// The cheapest open sale of this thing; fails if there is none.
    /// </summary>
    Sale Sold(int definition) => Market.Sales(definition, null, 1)[0];

    int ItemOf(string player, int definition) => services.Rules.Inventory.Of(player).Items.First(item => item.Definition == definition).Id;

    long GoldOf(string player) => services.Rules.Inventory.Of(player).Balances[CurrencyType.Gold];
}
