/*
 * Checks how InventoryService brings its copy of items and money up to date after purchases,
 * sales, exchanges, rewards and flag changes. Items in an answer carry their new quantity and
 * replace what is held, while money is counted as a difference to the balance, except in Load,
 * where the server states whole balances. SignIn gives the starting stock and prices on which the
 * expected numbers rest, and player.Heard shows which callbacks were raised and in which order.
 */
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Quorvane.Vorn.Protobuf;
using Xunit;
using InventoryItem = Quorvane.Vorn.Protobuf.InventoryItem;

namespace Quorvane.Services.Tests.Inventory;

public sealed class InventoryServiceTests
{
    const int Silver = 101;
    const int Gold = 102;
    /// <summary>
    /// The id of a definition, the kind of thing; the first argument of Item is the id of one entry
    /// in the inventory.
    /// </summary>
    const int Rifle = 7;

    [Fact]
    public async Task Buying_and_selling_move_money_and_items()
    {
        await using SignedInPlayer player = await SignIn();
        InventoryService inventory = player.Client.InventoryService;
        player.Server.Answer("buyInventoryItem", new[] { Item(1, quantity: 3), Item(2), Item(3) });
        player.Server.Answer("sellInventoryItem", Item(1, quantity: 0));

        // The caller gets all three items of the answer, but with allItems false only item 1 shows
        // in the inventory afterwards.
        Assert.Equal(3, (await inventory.BuyItem(Rifle, 2, Silver, allItems: false)).Length);
        Assert.Equal(3, Assert.Single(inventory.GetItems()).Quantity);
        // The price comes from the definition, not from the answer: 500 - 2 * 100 = 300.
        Assert.Equal(300, inventory.GetQuantity(Silver));

        Assert.Equal(1, (await inventory.SellItem(1, 3, Silver)).Id);
        // A quantity of 0 in the answer removes the item. The sale then brings 3 * 50, so 300
        // becomes 450.
        Assert.Empty(inventory.GetItems());
        Assert.Equal(450, inventory.GetQuantity(Silver));
        Assert.Equal(["money", "items", "items", "money"], player.Heard);
    }

    [Fact]
    public async Task An_exchange_is_applied_whatever_the_copy_here_says()
    {
        await using SignedInPlayer player = await SignIn();
        InventoryService inventory = player.Client.InventoryService;
        player.Server.Answer("exchangeInventoryItems", new ExchangeResult
        {
            Items = { Item(1, quantity: 9), Item(4, definitionId: 999) },
            Quantities = { Amount(Silver, 5), Amount(Silver, 6) },
        });

        // The player holds no gold, and 88 isn't among the items here, yet neither stops the call:
        // the server decides.
        InventorySnapshot granted = await inventory.ExchangeItems("case", new ItemQuantities(Gold, 40), [88]);

        Assert.Equal(2, granted.Items.Length);
        // Item 1 takes the quantity 9 rather than adding it to its 1. Item 4 is kept although its
        // definition 999 is unknown, and so has none.
        Assert.Equal([(1, 9), (4, 1)], inventory.GetItems().Select(item => (item.Id, item.Quantity)).Order());
        Assert.Null(inventory.GetItems().Single(item => item.Id == 4).Definition);
        // Both gains of silver count, 500 + 5 + 6 = 511, and the price takes the gold from 0 to
        // -40.
        Assert.Equal((511, -40), (inventory.GetQuantity(Silver), inventory.GetQuantity(Gold)));
    }

    [Fact]
    public async Task The_reward_of_a_watched_video_arrives_as_an_event()
    {
        await using SignedInPlayer player = await SignIn();
        InventoryService inventory = player.Client.InventoryService;
        await inventory.GiveAdReward("shop");
        // The call itself grants nothing; the balance moves only with the event pushed below.
        Assert.Equal(500, inventory.GetQuantity(Silver));

        await player.Server.Push(
            "AdsRemoteEventListener", "onAdRewarded",
            new[] { Amount(Silver, 10) }, new[] { Item(1, quantity: 2) }, new[] { Item(5) }, new[] { Amount(Gold, 1) });
        await player.HandleEvents();

        Assert.Equal((510, 1), (inventory.GetQuantity(Silver), inventory.GetQuantity(Gold)));
        Assert.Equal([(1, 2), (5, 1)], inventory.GetItems().Select(item => (item.Id, item.Quantity)).Order());
        // Two lists of money and two of items come in one event, yet each callback is raised once.
        Assert.Equal(["reward", "money", "items"], player.Heard);
    }

    [Fact]
    public async Task Flags_change_when_the_server_has_taken_them()
    {
        await using SignedInPlayer player = await SignIn();
        InventoryService inventory = player.Client.InventoryService;
        player.Server.Answer("setInventoryItemFlags", _ => throw new RpcSupport.RpcError500());

        // The unknown item 77 makes the whole request fail before it is sent, even though item 1
        // exists.
        await Assert.ThrowsAsync<InventoryException>(() => inventory.SetItemFlags(new Dictionary<int, int> { [1] = 2, [77] = 2 }));
        Assert.Empty(player.Server.Calls("setInventoryItemFlags"));
        await Assert.ThrowsAsync<RpcSupport.RpcError500>(() => inventory.SetItemFlags(1, 2));
        Assert.Equal(0, inventory.GetItems().Single().Flags);

        player.Server.Answer("setInventoryItemFlags", result: null);
        await inventory.SetItemFlags(1, 2);
        Assert.Equal(2, inventory.GetItems().Single().Flags);
    }

    [Fact]
    public async Task Answers_count_in_the_order_of_the_calls()
    {
        await using SignedInPlayer player = await SignIn();
        int left = 100;
        player.Server.Answer("consumeInventoryItem", async _ =>
        {
            int quantity = Interlocked.Decrement(ref left);
            // Delays of 0 to 2 ms let a later answer be ready before an earlier one. The answers
            // carry 99 down to 80, so if an older one were applied last, the item would end above
            // 80.
            await Task.Delay(quantity % 3);
            return Item(1, quantity);
        });

        await Task.WhenAll(Enumerable.Range(0, 20).Select(_ => player.Client.InventoryService.ConsumeItem(1, 1)));

        Assert.Equal(80, player.Client.InventoryService.GetItems().Single().Quantity);
    }

    [Fact]
    public async Task Two_balances_of_one_currency_are_refused_not_summed()
    {
        await using SignedInPlayer player = await SignIn();
        player.Server.Answer("getPlayerInventory", new PlayerInventory { Quantities = { Amount(Silver, 7), Amount(Silver, 8) } });

        await Assert.ThrowsAsync<InvalidDataException>(player.Client.InventoryService.Load);
        // The failed load leaves the old 500 in place. Gains in one currency may be added up, as
        // in an exchange, but two whole balances contradict each other.
        Assert.Equal(500, player.Client.InventoryService.GetQuantity(Silver));
    }

    /// <summary>With one rifle and 500 silver; a rifle costs 100 and brings 50.</summary>
    static async Task<SignedInPlayer> SignIn()
    {
        SignedInPlayer player = await SignedInPlayer.Start(server =>
        {
            server.Answer("getInventoryItemDefinitions", new[]
            {
                new Vorn.Protobuf.InventoryItemDefinition { Id = Rifle, BuyPrices = { Amount(Silver, 100) }, SellPrices = { Amount(Silver, 50) } },
            });
            server.Answer("getPlayerInventory", new PlayerInventory { Items = { Item(1) }, Quantities = { Amount(Silver, 500) } });
        });

        InventoryService inventory = player.Client.InventoryService;
        // Attached after Start, so the first load of the inventory isn't in Heard.
        player.Hear(inventory.InventoryChanged, _ => "reward");
        player.Hear(inventory.ItemsChanged, _ => "items");
        player.Hear(inventory.QuantitiesChanged, _ => "money");
        return player;
    }

    static InventoryItem Item(int id, int quantity = 1, int definitionId = Rifle) =>
        new() { Id = id, DefinitionId = definitionId, Quantity = quantity };

    static ItemQuantity Amount(int currencyId, int amount) => new() { Id = currencyId, Amount = amount };
}
