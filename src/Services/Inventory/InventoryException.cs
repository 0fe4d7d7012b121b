namespace Quorvane.Vorn;

/// <summary>The inventory holds nothing under that id.</summary>
public sealed class InventoryException(string message) : VornException(message);
