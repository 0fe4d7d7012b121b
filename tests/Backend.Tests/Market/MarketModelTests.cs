/*
 * Plays ten thousand random orders against the real market and against MarketModel and demands the
 * same outcome. Order picks one order, puts it to the model for the expected answer and starts the
 * real one without awaiting it. After fifty of them the test waits for the round to end, checks
 * who was refused, and lets Compare hold gold, things, wishes and sales against the model. Both
 * sides must therefore take the orders in the sequence in which they were started.
 */
using Quorvane.Backend.Tests.Support;
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Backend.Tests.Market;

public sealed class MarketModelTests
{
    const int Players = 50;
    const int Rounds = 200;
    const int AtOnce = 50;
    const int StartingGold = 300;
    /// <summary>
    /// What everybody starts with. The repeated numbers are separate pieces, and also make that
    /// thing come up more often in the draw.
    /// </summary>
    static readonly int[] things = [44001, 44001, 44001, 51003, 51003, 501];

    [Fact]
    public async Task Ten_thousand_orders_end_as_if_somebody_had_sorted_and_matched_them_by_hand()
    {
        SeedData files = SeedData.Load();
        using var services = new TestServices(files with
        {
            Accounts = files.Accounts with { StartingBalance = new AmountsData { Gold = StartingGold }, StartingItems = things },
            Market = files.Market with { Offers = [] },
        });
        string[] players = await Task.WhenAll(Enumerable.Range(0, Players).Select(number => services.Rules.Accounts.Create($"Player {number}")));
        // The model counts in hundredths: 300 gold are 30,000, enough for some thirty things at
        // the prices drawn below.
        var model = new MarketModel(Players, StartingGold * 100, things);
        // A fixed seed draws the same orders for the same course of the test, so a failing round
        // can be repeated.
        var random = new Random(7);
        for (int round = 0; round < Rounds; round++)
        {
            // They come in this order, but none waits for the one before.
            var orders = new List<(bool Expected, Task Order, string Name)>();
            var offered = new HashSet<int>();
            for (int i = 0; i < AtOnce; i++)
                orders.Add(Order(services.Rules, players, model, random, offered));
            foreach (var (expected, order, name) in orders)
            {
                // The continuation ends well even if the order was refused, so a refusal reaches
                // the assertion instead of being thrown here.
                await order.ContinueWith(_ => { }, TaskScheduler.Default);
                Assert.True(expected == order.IsCompletedSuccessfully, $"Round {round}, {name}: {order.Exception?.InnerException?.Message}");
            }

            services.Clock.Advance(TimeSpan.FromMinutes(1));
            services.Notices.Clear();
            Compare(services.Rules, players, model);
        }

        // Guards against a run in which nearly everything was refused and both sides agree about
        // nothing.
        Assert.True(model.Commissions > 1000, "they traded");
        // No gold appears or vanishes: the initial 1,500,000 is with the players, paid as
        // commission or set aside for wishes.
        Assert.Equal(Players * StartingGold * 100, model.Gold.Sum() + model.Commissions + model.Purchases.Sum(wish => wish.Price * wish.Wanted));
        Assert.Equal(Players * things.Length, model.Owned.Count + model.Sales.Count);
        foreach (var wish in model.Purchases)
            Assert.DoesNotContain(model.Sales, sale => sale.Thing == wish.Thing && sale.Price <= wish.Price && sale.Player != wish.Player);
    }

    static (bool Expected, Task Order, string Name) Order(OnlineServices rules, string[] players, MarketModel model, Random random, HashSet<int> offered)
    {
        int player = random.Next(Players);
        string id = players[player];
        int thing = things[random.Next(things.Length)];
        long price = random.Next(900, 1100);
        // One time in ten, or when nothing is on sale, the number is a blind guess, so that
        // missing sales are tried as well.
        long sale = model.Sales.Count == 0 || random.Next(10) == 0 ? random.Next(1000) : model.Sales[random.Next(model.Sales.Count)].Id;
        switch (random.Next(8))
        {
            case < 3:
                // What others bring in this round isn't known yet, so the player sells something that was there before.
                Item? item = rules.Inventory.Of(id).Items.FirstOrDefault(item => item.Definition == thing && offered.Add(item.Id));
                return item is null
                    ? (false, rules.Market.Sell(id, 0, price), "sell nothing")
                    : (model.Sell(player, thing, price), rules.Market.Sell(id, item.Id, price), $"sell {thing} for {price}");
            case < 6:
                int wanted = random.Next(1, 5);
                return (model.Ask(player, thing, price, wanted), rules.Market.Ask(id, thing, price, wanted), $"ask for {wanted} of {thing} for {price}");
            case 6 when random.Next(3) > 0:
                return (model.Buy(player, sale), rules.Market.Buy(id, sale), $"buy {sale}");
            case 6:
                return (model.Withdraw(player, thing), rules.Market.WithdrawPurchase(id, thing), $"don't want {thing}");
            default:
                // Asked before the model removes the sale. If there is no such sale, the player
                // himself tries and must be refused.
                int seller = model.Sales.Find(open => open.Id == sale) is { Id: > 0 } found ? found.Player : player;
                return (model.WithdrawSale(seller, sale), rules.Market.WithdrawSale(players[seller], sale), $"withdraw {sale}");
        }
    }

    static void Compare(OnlineServices rules, string[] players, MarketModel model)
    {
        for (int player = 0; player < Players; player++)
        {
            var (items, balances) = rules.Inventory.Of(players[player]);
            Assert.Equal(model.Gold[player], balances[CurrencyType.Gold]);
            Assert.Equal(model.Owned.Where(owned => owned.Player == player).Select(owned => owned.Thing).Order(), items.Select(item => item.Definition).Order());
            // The model appends and the market lists the newest first, hence the reversal.
            Assert.Equal(
                model.Purchases.Where(wish => wish.Player == player).Reverse().Select(wish => (wish.Thing, wish.Price, wish.Wanted)),
                rules.Market.PurchasesOf(players[player]).Select(wish => (wish.Definition, wish.Price, wish.Wanted)));
        }

        foreach (int thing in things.Distinct())
        {
            // Cheapest first, and the older first at the same price. There are 300 things in play,
            // so a page of 1000 holds whatever is on sale.
            Assert.Equal(
                model.Sales.Where(sale => sale.Thing == thing).OrderBy(sale => sale.Price).Select(sale => (sale.Id, players[sale.Player], sale.Price)),
                rules.Market.Sales(thing, null, 1000).Select(sale => (sale.Id, sale.SellerId, sale.Price)));
        }
    }
}
