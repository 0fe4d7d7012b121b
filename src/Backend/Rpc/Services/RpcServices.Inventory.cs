/*
 * Registers the remote methods for items, currencies, exchanges and rewarded ads. Handlers act on
 * the inventory of client.PlayerId and answer with the items that the service returns. Currencies
 * come in as bare numbers, so each passes through one of the Read overloads, which refuse bad
 * input before the service is called. Purchases, sales and trades go to Inventory, while exchanges
 * by key and ads go to services.Rewards.
 */
using Quorvane.Vorn.Protobuf;
using CurrencyType = Quorvane.Vorn.CurrencyType;

namespace Quorvane.Backend.Rpc;

public sealed partial class RpcServices
{
    void HandleInventory()
    {
        const string service = "InventoryRemoteService";
        Inventory inventory = services.Inventory;
        // Built once at registration and shared by all answers, so the messages must not be
        // changed later, and a change of the catalogue shows only after the handlers are
        // registered anew.
        InventoryItemDefinition[] definitions = [.. services.Catalogue.Items.Select(Messages.Of)];
        door.Handle(service, "getInventoryItemDefinitions", () => definitions);
        door.Handle(service, "getPlayerInventory", (RpcClient client) =>
        {
            // Balances are kept in hundredths: 250 goes out as 2, and the remaining 50 isn't
            // shown.
            var (items, balances) = inventory.Of(client.PlayerId);
            var message = new PlayerInventory();
            // Clients count in whole units; what a trade left below one stays in the account.
            message.Quantities.AddRange(balances.Select(balance => Messages.Of(balance.Key, (int)(balance.Value / 100))));
            message.Items.AddRange(items.Select(Messages.Of));
            return message;
        });
        door.Handle(service, "buyInventoryItem", async Task<InventoryItem[]> (RpcClient client, int definitionId, int count, int currencyId, bool allItems) =>
            Items(await inventory.Buy(client.PlayerId, definitionId, count, Read(currencyId), separate: allItems)));
        door.Handle(service, "sellInventoryItem", async Task<InventoryItem> (RpcClient client, int itemId, int count, int currencyId) =>
            Messages.Of(await inventory.Sell(client.PlayerId, itemId, count, Read(currencyId))));
        door.Handle(service, "consumeInventoryItem", async Task<InventoryItem> (RpcClient client, int itemId, int count) =>
            Messages.Of(await inventory.Consume(client.PlayerId, itemId, count)));
        door.Handle(service, "transferInventoryItems", async Task<InventoryItem[]> (RpcClient client, int sourceItemId, int targetItemId, int count) =>
            Items(await inventory.Transfer(client.PlayerId, sourceItemId, targetItemId, count)));
        // Payment goes with the items given, change with the definitions wanted; Swap takes them
        // in just this order. The trade id may be null, as its type says.
        door.Handle(service, "tradeInventoryItems", async Task<InventoryItem[]> (
            RpcClient client, int[] itemIds, ItemQuantity[] payment, long? tradeId, int[] definitionIds, ItemQuantity[] change) =>
            Items(await inventory.Exchange(client.PlayerId, new Swap(itemIds, Read(payment), definitionIds, Read(change)), tradeId)));
        door.Handle(service, "setInventoryItemFlags", (RpcClient client, InventoryItemFlags flags) =>
            inventory.SetStates(client.PlayerId, flags.Flags.ToDictionary()));
        // Only what was gained is sent back, amounts and items; the client has to work out for
        // itself what the cost and the consumed items took away.
        door.Handle(service, "exchangeInventoryItems", async Task<ExchangeResult> (
            RpcClient client, string exchangeKey, ItemQuantity[] cost, int[] consumedItemIds) =>
        {
            Gains gains = await services.Rewards.Exchange(client.PlayerId, exchangeKey, Read(cost), consumedItemIds);
            var message = new ExchangeResult();
            message.Quantities.AddRange(Messages.Of(gains.Amounts));
            message.Items.AddRange(gains.Items.Select(Messages.Of));
            return message;
        });
        door.Handle("AdsRemoteService", "giveAdReward", (RpcClient client, string placement) => services.Rewards.WatchAd(client.PlayerId, placement));
    }

    static InventoryItem[] Items(IEnumerable<Item> items) => [.. items.Select(Messages.Of)];

    /// <summary>
    /// The number arrives as an int, so RpcMethod's check of enums doesn't apply, and a cast alone
    /// would accept any number. Only currencies listed in Balances.Currencies pass.
    /// </summary>
    static CurrencyType Read(int currencyId)
    {
        Demand.That(Balances.Currencies.Contains((CurrencyType)currencyId), Refusal.Unknown);
        return (CurrencyType)currencyId;
    }

    static Dictionary<CurrencyType, int> Read(ItemQuantity[] amounts)
    {
        // Naming a currency twice, such as 50 and 20 of the same one, is refused here; otherwise
        // ToDictionary would throw an ArgumentException, which isn't a refusal. An empty list
        // passes and gives an empty dictionary.
        Demand.That(amounts.DistinctBy(amount => amount.Id).Count() == amounts.Length, Refusal.Invalid);
        return amounts.ToDictionary(amount => Read(amount.Id), amount => amount.Amount);
    }
}
