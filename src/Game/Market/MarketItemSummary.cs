using Quorvane.Vorn;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>How one kind of item stands on the market.</summary>
/// <param name="PurchasePrice">The best that buyers offer.</param>
/// <param name="PurchaseCount">How many would be bought.</param>
/// <param name="SalePrice">The least that sellers ask for.</param>
/// <param name="SaleCount">How many are for sale.</param>
public sealed record MarketItemSummary(InventoryItemDefinition Definition, float PurchasePrice, int PurchaseCount, float SalePrice, int SaleCount)
{
    public int DefinitionId => Definition.Id;
}
