namespace Quorvane.Vorn;

/// <summary>A whole inventory, or what an exchange or a reward granted.</summary>
public sealed class InventorySnapshot(ItemQuantities quantities, InventoryItem[] items)
{
    public ItemQuantities Quantities { get; } = quantities;
    public InventoryItem[] Items { get; } = items;
    public bool HasItems => Items.Length > 0;
    public bool HasQuantities => Quantities.IsNotEmpty;
}
