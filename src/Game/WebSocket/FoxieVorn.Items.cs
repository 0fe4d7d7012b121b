using Quorvane.Vorn;

namespace Quorvane.Zandrove.Websocket;

/// <summary>What the player owns, buys, opens and makes.</summary>
public sealed partial class FoxieVorn
{
    const string ItemsPath = $"{ProfileKeys.Inventory}/{ProfileKeys.Items}";
    const string BalancesPath = $"{ProfileKeys.Inventory}/{ProfileKeys.Balances}";

    /// <summary>Reads all records at each call: somebody may own thousands of things.</summary>
    public InventoryItem[] GetItems() => [.. Profile.GetRecords(ItemsPath).Select(ParseInventoryItem)];

    /// <summary>0 before the first log-in.</summary>
    public decimal GetBalance(CurrencyType currency) =>
        Profile.GetRecords(BalancesPath).ElementAtOrDefault(BalanceText.PlaceOf(currency)) is { } amount ? MoneyText.Read(amount) : 0;

    public static InventoryItem ParseInventoryItem(string record)
    {
        ItemText item = ItemText.Read(record);
        return new InventoryItem
        {
            Id = item.Id,
            Definition = ZurInventory.Definitions.GetValueOrDefault(item.Definition) ?? new InventoryItemDefinition { Id = item.Definition },
            Flags = item.State,
            Quantity = item.Quantity,
        };
    }
}
