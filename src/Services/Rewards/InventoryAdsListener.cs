/*
 * Handles the server's event for a rewarded video. It converts both pairs into one
 * InventoryChange, applies the items and amounts to the inventory, and only then raises the
 * inventory's events, so that handlers find the whole reward in place.
 */
using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>Puts the reward of a watched video into the inventory. The server sends two pairs, and both count.</summary>
[RemoteEventListener("AdsRemoteEventListener")]
sealed class InventoryAdsListener(InventoryService inventory)
{
    [Event("onAdRewarded")]
    public void OnAdRewarded(
        Protobuf.ItemQuantity[] quantities,
        Protobuf.InventoryItem[] items,
        Protobuf.InventoryItem[] otherItems,
        Protobuf.ItemQuantity[] otherQuantities)
    {
        // The second pair arrives the other way round, items before quantities.
        var change = new InventoryChange(
            ItemQuantitiesMapper.Sum(quantities),
            inventory.ItemMapper.ToModelList(items),
            inventory.ItemMapper.ToModelList(otherItems),
            ItemQuantitiesMapper.Sum(otherQuantities));

        foreach (InventoryItem item in change.Items.Concat(change.OtherItems))
            inventory.Apply(item);
        // Concat keeps a currency that is in both pairs twice: 5 in one and 3 in the other add 8.
        foreach ((int currencyId, int amount) in change.Quantities.Concat(change.OtherQuantities))
            inventory.GetQuantities().AddAmount(currencyId, amount);

        inventory.InventoryChanged.Invoke(change);
        inventory.RaiseQuantitiesChanged();
        inventory.RaiseItemsChanged();
    }
}
