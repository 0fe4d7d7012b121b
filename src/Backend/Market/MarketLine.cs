namespace Quorvane.Backend;

/// <summary>How one kind of thing stands on the market. Prices are 0 where there is none.</summary>
/// <param name="PurchasePrice">The most that somebody would pay.</param>
/// <param name="PurchaseCount">How many players want it.</param>
/// <param name="SalePrice">The least that somebody asks for it.</param>
/// <param name="SaleCount">How many are on sale.</param>
public sealed record MarketLine(int Definition, long PurchasePrice, int PurchaseCount, long SalePrice, int SaleCount);
