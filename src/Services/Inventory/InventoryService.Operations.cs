/*
 * Runs the player's inventory operations on the thread pool. Each enters the operations gate,
 * awaits the server and only then changes items or balances, so a failed call leaves the local
 * copy as it was. The gate stays held during the call, which keeps answers from overtaking each
 * other. Events, where an operation raises them, follow once the gate is released, so handlers
 * don't run while it is held.
 */
namespace Quorvane.Vorn;

public sealed partial class InventoryService
{
    /// <returns>The item afterwards, also when its last unit was used.</returns>
    public Task<InventoryItem> ConsumeItem(int itemId, int count) => Task.Run(async () =>
    {
        InventoryItem item;
        using (await operations.Enter())
        {
            item = ItemMapper.ToModel(await remote.ConsumeInventoryItem(itemId, count));
            // Using 3 of 3 units brings back quantity 0: the item leaves the dictionary, yet the
            // caller still receives it.
            Apply(item);
        }

        RaiseItemsChanged();
        return item;
    });

    /// <summary>Moves units from one item to another. A source that doesn't come back is used up.</summary>
    public Task TransferItems(int sourceItemId, int targetItemId, int count) => Task.Run(async () =>
    {
        using (await operations.Enter())
        {
            InventoryItem[] changed = ItemMapper.ToModelArray(
                await remote.TransferInventoryItems(sourceItemId, targetItemId, count));
            // Moving 5 of 5 units from item 1 to item 2 may bring back item 2 alone; without this
            // removal item 1 would stay with its old quantity.
            if (!Array.Exists(changed, item => item.Id == sourceItemId))
                items.TryRemove(sourceItemId, out _);
            Array.ForEach(changed, Apply);
        }

        RaiseItemsChanged();
    });

    /// <param name="allItems">Whether every returned item is new to the inventory, or the first alone.</param>
    public Task<InventoryItem[]> BuyItem(int definitionId, int count, int currencyId, bool allItems) => Task.Run(async () =>
    {
        InventoryItem[] bought;
        using (await operations.Enter())
        {
            bought = ItemMapper.ToModelArray(await remote.BuyInventoryItem(definitionId, count, currencyId, allItems));
            // The negative count makes this a charge: a price of 30 and a count of 2 add -60.
            // Without a known price the balance stays and a warning is logged.
            AddToBalance(definitions.GetValueOrDefault(definitionId)?.BuyPrices, currencyId, -count);
            // The caller gets the whole array even when only the first item is stored.
            foreach (InventoryItem item in allItems ? bought : bought.Take(1))
                Apply(item);
        }

        RaiseQuantitiesChanged();
        RaiseItemsChanged();
        return bought;
    });

    /// <returns>The item afterwards, also when its last unit was sold.</returns>
    public Task<InventoryItem> SellItem(int itemId, int count, int currencyId) => Task.Run(async () =>
    {
        InventoryItem item;
        using (await operations.Enter())
        {
            item = ItemMapper.ToModel(await remote.SellInventoryItem(itemId, count, currencyId));
            Apply(item);
            // The mapper has already attached the definition, so a price of 10 and a count of 3
            // add 30.
            AddToBalance(item.Definition?.SellPrices, currencyId, count);
        }

        RaiseItemsChanged();
        RaiseQuantitiesChanged();
        return item;
    });

    /// <summary>Gives amounts and items for whatever the server has under that key: a case, a recipe, a reward.</summary>
    public Task<InventorySnapshot> ExchangeItems(string exchangeKey, ItemQuantities cost, int[] consumedItemIds) => Task.Run(async () =>
    {
        InventorySnapshot granted;
        using (await operations.Enter())
        {
            Protobuf.ExchangeResult result = await remote.ExchangeInventoryItems(
                exchangeKey, ItemQuantitiesMapper.ToMessage(cost), consumedItemIds);
            // Mapping comes before the first local change, so an exception here leaves items and
            // balances untouched. Sum adds repeated ids: two entries of 50 become 100.
            granted = new InventorySnapshot(
                ItemQuantitiesMapper.Sum(result.Quantities), ItemMapper.ToModelArray(result.Items));

            foreach ((int currencyId, int amount) in cost)
                balances.SubtractAmount(currencyId, amount);
            // Consumed items go before granted ones are applied, so a granted item that reuses a
            // consumed id is kept.
            foreach (int itemId in consumedItemIds)
                items.TryRemove(itemId, out _);
            foreach ((int currencyId, int amount) in granted.Quantities)
                balances.AddAmount(currencyId, amount);
            Array.ForEach(granted.Items, Apply);
        }

        RaiseItemsChanged();
        RaiseQuantitiesChanged();
        return granted;
    });

    /// <exception cref="InventoryException">One of the items is not here; nothing was changed.</exception>
    public Task SetItemFlags(IReadOnlyDictionary<int, int> flagsByItem) => Task.Run(async () =>
    {
        using (await operations.Enter())
        {
            var message = new Protobuf.InventoryItemFlags();
            foreach ((int itemId, int flags) in flagsByItem)
            {
                // The whole request is checked before anything is sent, so one unknown id stops
                // all of it.
                if (!items.ContainsKey(itemId))
                    throw new InventoryException($"There is no item {itemId} whose flags could change.");
                message.Flags.Add(itemId, flags);
            }

            await remote.SetInventoryItemFlags(message);
            // The message has its own copy of the flags, so what is applied is what was sent.
            foreach ((int itemId, int flags) in message.Flags)
            {
                if (items.TryGetValue(itemId, out InventoryItem? item))
                    item.Flags = flags;
            }
        }
    });

    public Task SetItemFlags(int itemId, int flags) => SetItemFlags(new Dictionary<int, int> { [itemId] = flags });
}
