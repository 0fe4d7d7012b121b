using Quorvane.Vorn;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>How one kind of item stands on the market.</summary>
/// <param name="PurchasePrice">The best that buyers offer.</param>
/// <param name="PurchaseCount">How many requests are open.</param>
/// <param name="SalePrice">The least that sellers ask for.</param>
/// <param name="SaleCount">How many are for sale.</param>
public sealed record MarketItemSummary(InventoryItemDefinition Definition, decimal PurchasePrice, int PurchaseCount, decimal SalePrice, int SaleCount)
{
    public int DefinitionId => Definition.Id;
}
