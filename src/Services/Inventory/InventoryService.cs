using System.Collections.Concurrent;
using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn;

/// <summary>
/// The player's items and balances, and the catalogue they come from. Each operation applies what the server answered;
/// what it granted is never lost to a surprise in the local copy, and the next sign-in loads everything anew.
/// </summary>
public sealed partial class InventoryService : VornServiceBase
{
    readonly VornClient client;
    readonly InventoryRemoteService remote;
    readonly AdsRemoteService ads;
    readonly InventoryAdsListener adsListener;
    readonly InventoryItemDefinitionMapper definitionMapper;

    // One operation at a time, so that answers are applied in the order in which the server decided.
    readonly Gate operations = new();
    volatile ConcurrentDictionary<int, InventoryItemDefinition> definitions = new();
    volatile ConcurrentDictionary<int, InventoryItem> items = new();
    volatile ItemQuantities balances = [];

    public InventoryService(VornClient client, InventoryRemoteService remote, AdsRemoteService ads)
    {
        this.client = client;
        this.remote = remote;
        this.ads = ads;
        definitionMapper = new InventoryItemDefinitionMapper(client.Log);
        ItemMapper = new InventoryItemMapper(client.Log, id => definitions.GetValueOrDefault(id));
        adsListener = new InventoryAdsListener(this);
        InventoryChanged = new(client.Log);
        ItemsChanged = new(client.Log);
        QuantitiesChanged = new(client.Log);
    }

    /// <summary>A watched video brought something.</summary>
    public VornCallback<InventoryChange> InventoryChanged { get; }

    public VornCallback<InventoryItemsChanged> ItemsChanged { get; }
    public VornCallback<InventoryQuantitiesChanged> QuantitiesChanged { get; }

    internal InventoryItemMapper ItemMapper { get; }

    public override async Task Load()
    {
        using (await operations.Enter())
        {
            var catalogue = new ConcurrentDictionary<int, InventoryItemDefinition>();
            foreach (InventoryItemDefinition definition in definitionMapper.ToModelList(await remote.GetInventoryItemDefinitions()))
                catalogue[definition.Id] = definition;
            definitions = catalogue;

            Protobuf.PlayerInventory inventory = await remote.GetPlayerInventory();
            var owned = new ConcurrentDictionary<int, InventoryItem>();
            foreach (InventoryItem item in ItemMapper.ToModelList(inventory.Items))
                owned[item.Id] = item;
            balances = ItemQuantitiesMapper.ToModel(inventory.Quantities);
            items = owned;
        }
    }

    public override void RegisterListeners() => client.RegisterListener(adsListener);

    public override void UnregisterListeners() => client.UnregisterListener(adsListener);

    public InventoryItem[] GetItems() => [.. items.Values];

    /// <summary>The balances themselves: they change with every operation until the next sign-in.</summary>
    public ItemQuantities GetQuantities() => balances;

    /// <exception cref="InventoryException">The player has no balance in that currency.</exception>
    public int GetQuantity(int currencyId) => balances.TryGetValue(currencyId, out int amount)
        ? amount
        : throw new InventoryException($"There is no balance in the currency {currencyId}.");

    public List<InventoryItemDefinition> GetDefinitions() => [.. definitions.Values];

    /// <exception cref="InventoryException">The catalogue has no such item.</exception>
    public InventoryItemDefinition GetDefinition(int definitionId) => definitions.GetValueOrDefault(definitionId)
        ?? throw new InventoryException($"The catalogue has no item {definitionId}.");

    /// <summary>Asks for the reward of a watched video. It comes later, as an event.</summary>
    public Task GiveAdReward(string placement) => Task.Run(() => ads.GiveAdReward(placement));

    /// <summary>Takes an item as the server describes it; without any units left it is gone.</summary>
    internal void Apply(InventoryItem item)
    {
        if (item.Quantity == 0)
            items.TryRemove(item.Id, out _);
        else
            items[item.Id] = item;
    }

    internal void RaiseItemsChanged() => ItemsChanged.Invoke(new InventoryItemsChanged());

    internal void RaiseQuantitiesChanged() => QuantitiesChanged.Invoke(new InventoryQuantitiesChanged());

    void AddToBalance(IReadOnlyDictionary<int, int>? prices, int currencyId, int count)
    {
        if (prices is not null && prices.TryGetValue(currencyId, out int price))
            balances.AddAmount(currencyId, price * count);
        else
            client.Log.LogWarning("No price is known in the currency {Currency}; its balance is right again after the next sign-in.", currencyId);
    }
}
