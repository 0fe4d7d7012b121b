/*
 * Declares the inventory calls as typed methods: each packs its arguments into an array in
 * parameter order and passes it with the cancellation token to the inherited Invoke. No state is
 * kept and no argument is checked here. InventoryService awaits calls of this class and applies
 * the answers to its own copy of items and balances.
 */
using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>The player's items and balances. Items come back whole; quantity 0 means used up.</summary>
[RemoteService("InventoryRemoteService")]
public sealed class InventoryRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    /// <summary>
    /// InventoryService.Load asks for this before the inventory, because mapping an item looks its
    /// definition up.
    /// </summary>
    [RemoteMethod("getInventoryItemDefinitions")]
    public Task<Protobuf.InventoryItemDefinition[]> GetInventoryItemDefinitions(
        CancellationToken cancellation = default) =>
        Invoke<Protobuf.InventoryItemDefinition[]>([], cancellation);

    /// <summary>
    /// Load replaces the local items and balances with this answer, and fails if a currency appears
    /// in it twice.
    /// </summary>
    [RemoteMethod("getPlayerInventory")]
    public Task<Protobuf.PlayerInventory> GetPlayerInventory(CancellationToken cancellation = default) =>
        Invoke<Protobuf.PlayerInventory>([], cancellation);

    /// <summary>
    /// The answer is the item as it stands after the use, not the units taken.
    /// </summary>
    [RemoteMethod("consumeInventoryItem")]
    public Task<Protobuf.InventoryItem> ConsumeInventoryItem(
        int itemId, int count, CancellationToken cancellation = default) =>
        Invoke<Protobuf.InventoryItem>([itemId, count], cancellation);

    /// <summary>
    /// The service reads a source that is missing from the answer as used up.
    /// </summary>
    [RemoteMethod("transferInventoryItems")]
    public Task<Protobuf.InventoryItem[]> TransferInventoryItems(
        int sourceItemId, int targetItemId, int count, CancellationToken cancellation = default) =>
        Invoke<Protobuf.InventoryItem[]>([sourceItemId, targetItemId, count], cancellation);

    /// <summary>
    /// The service also reads allItems itself, to decide how many of the returned items it stores.
    /// </summary>
    [RemoteMethod("buyInventoryItem")]
    public Task<Protobuf.InventoryItem[]> BuyInventoryItem(
        int definitionId, int count, int currencyId, bool allItems, CancellationToken cancellation = default) =>
        Invoke<Protobuf.InventoryItem[]>([definitionId, count, currencyId, allItems], cancellation);

    /// <summary>
    /// The answer holds only the item; the service works out the proceeds from the definition's
    /// sell prices.
    /// </summary>
    [RemoteMethod("sellInventoryItem")]
    public Task<Protobuf.InventoryItem> SellInventoryItem(
        int itemId, int count, int currencyId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.InventoryItem>([itemId, count, currencyId], cancellation);

    /// <summary>
    /// ItemQuantitiesMapper.ToMessage turns the cost into this list of ids and amounts.
    /// </summary>
    [RemoteMethod("exchangeInventoryItems")]
    public Task<Protobuf.ExchangeResult> ExchangeInventoryItems(
        string exchangeKey, Protobuf.ItemQuantity[] cost, int[] consumedItemIds, CancellationToken cancellation = default) =>
        Invoke<Protobuf.ExchangeResult>([exchangeKey, cost, consumedItemIds], cancellation);

    /// <summary>
    /// No data comes back, so the caller applies the flags that it sent.
    /// </summary>
    [RemoteMethod("setInventoryItemFlags")]
    public Task SetInventoryItemFlags(Protobuf.InventoryItemFlags flags, CancellationToken cancellation = default) =>
        Invoke([flags], cancellation);

    /// <summary>Sells items and buys others in one go. Both sides must be worth the same, in one currency.</summary>
    /// <param name="tradeId">Of the caller's choice: a trade that is sent again after a lost answer isn't made twice.</param>
    [RemoteMethod("tradeInventoryItems")]
    public Task<Protobuf.InventoryItem[]> TradeInventoryItems(
        int[] itemIds, Protobuf.ItemQuantity[] payment, long? tradeId, int[] definitionIds, Protobuf.ItemQuantity[] change, CancellationToken cancellation = default) =>
        Invoke<Protobuf.InventoryItem[]>([itemIds, payment, tradeId, definitionIds, change], cancellation);
}
