/*
 * Plays a customer of the RPC services who keeps accounts of coins, gold and items. ConnectAsync
 * signs in, compares the server's inventory with these accounts and then takes over the server's
 * state. ActAsync repeats a cycle: Choose picks a request along with its expected effect, the
 * request is sent, and Apply books the effect once the answer is there. A request cut off by a
 * broken line stays in the field open, so the next ConnectAsync accepts the state before it as
 * well as the state after it. ConnectAsync must therefore come before each ActAsync.
 */
using System.Diagnostics;
using Microsoft.Extensions.Logging;
using Quorvane.RpcSupport;
using Quorvane.Vorn;
using Quorvane.Vorn.Protobuf;
using InventoryItem = Quorvane.Vorn.Protobuf.InventoryItem;
using InventoryItemDefinition = Quorvane.Vorn.Protobuf.InventoryItemDefinition;

namespace Quorvane.Backend.Simulation;

/// <summary>
/// A player who buys, sells, opens and moves items, and remembers what must be theirs. One request may be open when
/// the server dies: that one was either carried out as a whole or not at all.
/// </summary>
public sealed class SimulatedBuyer(string token, Random random, ILogger log)
{
    const int Box = 401;
    /// <summary>
    /// The accounts are reduced by this much for each box, so it has to match what the server
    /// charges, or the balances won't fit.
    /// </summary>
    const int BoxPrice = 100;

    /// <summary>From here on they get rid of some, or the inventory would be full one day.</summary>
    const int ManyItems = 200;

    /// <summary>Many servers start at once on a busy machine; only one that hangs needs so long.</summary>
    const int MostMilliseconds = 60_000;

    /// <summary>
    /// What the player should own, by item id. Apply keeps it up to date between connections, and
    /// each connection replaces it with the server's list.
    /// </summary>
    readonly Dictionary<int, InventoryItem> items = [];
    Dictionary<int, InventoryItemDefinition> definitions = [];
    InventoryRemoteService inventory = null!;
    RpcConnection connection = null!;
    /// <summary>
    /// Fetched at the first connection and used again for all later ones, so the ticket has to
    /// outlive the server's restarts.
    /// </summary>
    string? ticket;
    /// <summary>
    /// False until the first connection, when there is nothing yet to compare with.
    /// </summary>
    bool knowsInventory;
    int coins;
    int gold;
    /// <summary>
    /// The request without an answer so far, or null. It is set before sending and cleared after
    /// Apply, so it survives a broken line.
    /// </summary>
    Step? open;

    /// <summary>A request with what it changes: balances, quantities of known items, and how many new ones it brings.</summary>
    sealed record Step(string Name, Func<InventoryRemoteService, Task<IEnumerable<InventoryItem>>> Send)
    {
        public int Coins { get; init; }
        public int Gold { get; init; }
        /// <summary>
        /// Only items whose ids are known can be listed here. The ids of new ones are the server's
        /// choice, so NewItems gives just their number and QuantityOfNew the units in each.
        /// </summary>
        public (int ItemId, int Change)[] Changes { get; init; } = [];
        public int NewItems { get; init; }
        public int QuantityOfNew { get; init; } = 1;
    }

    /// <summary>Between an answer and the next request.</summary>
    public TimeSpan Pause { get; init; }

    /// <summary>The longest time that an answer has taken. Set it to zero to measure anew.</summary>
    public TimeSpan SlowestAnswer { get; set; }

    /// <summary>How many requests were answered.</summary>
    public int Confirmed { get; private set; }

    /// <returns>What is wrong with the inventory; null when all is there.</returns>
    public async Task<string?> ConnectAsync(int port)
    {
        connection = new RpcConnection(log) { ConnectTimeoutMs = MostMilliseconds, RequestTimeoutMs = MostMilliseconds };
        await connection.Connect("127.0.0.1", port);
        ticket ??= await new TestAuthRemoteService(connection).Auth("simulation", "1", default, token);
        await new HandshakeRemoteService(connection).Handshake(ticket!);
        inventory = new InventoryRemoteService(connection);
        if (definitions.Count == 0)
            definitions = (await inventory.GetInventoryItemDefinitions()).ToDictionary(definition => definition.Id);

        PlayerInventory actual = await inventory.GetPlayerInventory();
        // The inventory is right on the first visit, when it equals the accounts, or when it
        // equals them with the open request carried out. Describe reads the old accounts, so this
        // has to come before they are overwritten below.
        string? problem = !knowsInventory || Fits(actual, null) || open is not null && Fits(actual, open) ? null : Describe(actual);
        knowsInventory = true;
        open = null;
        // The server's state is taken over even after a problem, so a difference is reported once
        // and not again at each connection.
        coins = Balance(actual, CurrencyType.Coins);
        gold = Balance(actual, CurrencyType.Gold);
        items.Clear();
        foreach (InventoryItem item in actual.Items)
            items[item.Id] = item;
        return problem;
    }

    /// <summary>Goes on until the line breaks or the time is over.</summary>
    /// <returns>What the server refused although it should not; null when there was nothing.</returns>
    public async Task<string?> ActAsync(CancellationToken over = default)
    {
        try
        {
            // Cancelling takes effect only between requests. One that was sent is still awaited
            // and booked, so the accounts stay exact.
            while (!over.IsCancellationRequested)
            {
                open = Choose();
                long start = Stopwatch.GetTimestamp();
                Apply(open, await open.Send(inventory));
                open = null;
                Confirmed++;
                TimeSpan taken = Stopwatch.GetElapsedTime(start);
                SlowestAnswer = taken > SlowestAnswer ? taken : SlowestAnswer;
                if (Pause > TimeSpan.Zero)
                    await Task.Delay(Pause, CancellationToken.None);
            }

            return null;
        }
        catch (RpcException refusal) when (refusal.Code != 500)
        {
            // The refused request is still in open, because only an answer clears it.
            return $"{token}: \"{open?.Name}\" was refused with {refusal.Code}.";
        }
        catch (RpcConnectionException)
        {
            // The expected end when the server dies. What became of the open request is found out
            // by the next ConnectAsync.
            return null;
        }
        finally
        {
            await connection.Disconnect();
        }
    }

    /// <summary>
    /// Draws one of five choices and falls through to the next possible request when its conditions
    /// aren't met; buying is what remains. With choice 0, no single box, 250 coins and 40 gold, it
    /// gets as far as the exchange, because 250 is less than 300.
    /// </summary>
    Step Choose()
    {
        InventoryItem[] boxes = [.. items.Values.Where(item => item.DefinitionId == Box)];
        // Opening uses up the whole item, so only a box with exactly one unit will do.
        InventoryItem? single = boxes.FirstOrDefault(item => item.Quantity == 1);
        InventoryItem? skin = items.Values.FirstOrDefault(item => definitions[item.DefinitionId].SellPrices.Count > 0);
        int choice = random.Next(5);
        if (choice == 0 && single is not null)
        {
            return new Step("open", async service => (await service.ExchangeInventoryItems(SeedData.OpeningOf(Box), [], [single.Id])).Items)
            {
                Changes = [(single.Id, -1)],
                NewItems = 1,
            };
        }

        if (choice == 1 && boxes is [var source, var target, ..])
        {
            // The upper bound is exclusive, so the whole quantity can be moved as well. The source
            // is then empty, and Apply removes it.
            int count = random.Next(1, source.Quantity + 1);
            // Both items are known already. The slice drops the returned ones, since Apply would
            // fail when adding an id for the second time.
            return new Step("transfer", async service => (await service.TransferInventoryItems(source.Id, target.Id, count))[..0])
            {
                Changes = [(source.Id, -count), (target.Id, count)],
            };
        }

        if (skin is not null && (choice == 2 || items.Count > ManyItems))
        {
            return new Step("sell", async service =>
            {
                await service.SellInventoryItem(skin.Id, 1, (int)CurrencyType.Coins);
                return [];
            })
            {
                Coins = definitions[skin.DefinitionId].SellPrices[0].Amount,
                Changes = [(skin.Id, -1)],
            };
        }

        // Past the limit, this is reached only when no item has a sell price; otherwise the branch
        // above would have sold one.
        if (items.Count > ManyItems && boxes is [var spare, ..])
        {
            return new Step("consume", async service =>
            {
                await service.ConsumeInventoryItem(spare.Id, spare.Quantity);
                return [];
            })
            {
                Changes = [(spare.Id, -spare.Quantity)],
            };
        }

        if (gold >= 10 && (choice == 3 || coins < BoxPrice * 3))
        {
            ItemQuantity[] cost = [new ItemQuantity { Id = (int)CurrencyType.Gold, Amount = 10 }];
            return new Step("exchange", async service => (await service.ExchangeInventoryItems("gold_to_coins", cost, [])).Items)
            {
                Gold = -10,
                Coins = 100,
            };
        }

        // Buys 1 to 3 boxes, but no more than the coins pay for, and at least 1. With 250 coins a
        // draw of 3 becomes 2.
        int bought = Math.Max(1, Math.Min(random.Next(1, 4), coins / BoxPrice));
        bool separate = random.Next(2) == 0;
        return new Step("buy", async service => await service.BuyInventoryItem(Box, bought, (int)CurrencyType.Coins, separate))
        {
            // Three boxes bought separately are 3 new items of 1 unit; bought together they are 1
            // new item of 3.
            Coins = -BoxPrice * bought,
            NewItems = separate ? bought : 1,
            QuantityOfNew = separate ? 1 : bought,
        };
    }

    /// <summary>
    /// Books a confirmed request. Items that reach zero are removed, so that Choose can't pick
    /// them.
    /// </summary>
    void Apply(Step step, IEnumerable<InventoryItem> news)
    {
        coins += step.Coins;
        gold += step.Gold;
        foreach (var (itemId, change) in step.Changes)
        {
            items[itemId].Quantity += change;
            if (items[itemId].Quantity == 0)
                items.Remove(itemId);
        }

        foreach (InventoryItem item in news)
            items.Add(item.Id, item);
    }

    /// <summary>
    /// Tells whether the inventory equals the accounts, with the effect of the step added if there
    /// is one. It changes nothing, so ConnectAsync can try both cases in turn.
    /// </summary>
    bool Fits(PlayerInventory actual, Step? step)
    {
        if (Balance(actual, CurrencyType.Coins) != coins + (step?.Coins ?? 0) || Balance(actual, CurrencyType.Gold) != gold + (step?.Gold ?? 0))
            return false;

        Dictionary<int, int> expected = items.ToDictionary(item => item.Key, item => item.Value.Quantity);
        // A used-up item stays here with 0 and isn't counted below. If the server still has it,
        // the counts or quantities differ.
        foreach (var (itemId, change) in step?.Changes ?? [])
            expected[itemId] += change;
        InventoryItem[] news = [.. actual.Items.Where(item => !items.ContainsKey(item.Id))];
        // The number of new items is compared first. Without a step it must be 0, so the test of
        // their quantities never touches the null step.
        return news.Length == (step?.NewItems ?? 0)
            && Array.TrueForAll(news, item => item.Quantity == step!.QuantityOfNew)
            && actual.Items.Count - news.Length == expected.Values.Count(quantity => quantity > 0)
            && actual.Items.Except(news).All(item => item.Quantity == expected[item.Id] && item.DefinitionId == items[item.Id].DefinitionId);
    }

    string Describe(PlayerInventory actual) =>
        $"{token} should have {coins} coins, {gold} gold and {items.Values.Sum(item => item.Quantity)} units in {items.Count} items, "
        + $"before or after \"{open?.Name ?? "nothing"}\", but has {Balance(actual, CurrencyType.Coins)}, {Balance(actual, CurrencyType.Gold)} and "
        + $"{actual.Items.Sum(item => item.Quantity)} in {actual.Items.Count}.";

    /// <summary>
    /// Throws unless the currency is listed exactly once, so a missing balance isn't taken for
    /// zero.
    /// </summary>
    static int Balance(PlayerInventory inventory, CurrencyType currency) => inventory.Quantities.Single(balance => balance.Id == (int)currency).Amount;
}
