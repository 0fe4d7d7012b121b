namespace Quorvane.Vorn;

/// <summary>An item that a player owns.</summary>
public sealed class InventoryItem
{
    public int Id { get; set; }

    /// <summary>None when the catalogue does not hold it.</summary>
    public InventoryItemDefinition? Definition { get; set; }

    public int Quantity { get; set; }

    /// <summary>The game's own state of the item.</summary>
    public int Flags { get; set; }

    public long Extra { get; set; }
}
