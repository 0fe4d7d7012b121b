namespace Quorvane.Vorn;

/// <summary>What an item is, shared by everyone who owns one.</summary>
public sealed class InventoryItemDefinition
{
    public int Id { get; set; }
    public string Name { get; set; } = "";

    /// <summary>Currency id to the price of one unit.</summary>
    public Dictionary<int, int> BuyPrices { get; set; } = [];

    /// <summary>Currency id to what one unit brings.</summary>
    public Dictionary<int, int> SellPrices { get; set; } = [];

    public Dictionary<string, string> Properties { get; set; } = [];
}
