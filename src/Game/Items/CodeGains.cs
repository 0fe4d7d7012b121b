using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What a code has brought.</summary>
public sealed record CodeGains(IReadOnlyList<InventoryItem> Items, int Coins, int Gold);
