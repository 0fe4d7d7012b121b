namespace Quorvane.Vorn;

/// <summary>What a watched video brought. The service sends two pairs, and both are granted.</summary>
public sealed class InventoryChange(
    ItemQuantities quantities,
    List<InventoryItem> items,
    List<InventoryItem> otherItems,
    ItemQuantities otherQuantities)
{
    public ItemQuantities Quantities { get; set; } = quantities;
    public List<InventoryItem> Items { get; set; } = items;
    public List<InventoryItem> OtherItems { get; set; } = otherItems;
    public ItemQuantities OtherQuantities { get; set; } = otherQuantities;
}

public sealed record InventoryItemsChanged;

public sealed record InventoryQuantitiesChanged;
