/*
 * Tells a request's success from the ways it can fall through; None is the default.
 */
namespace Quorvane.Zandrove.Marketplace;

/// <summary>How a request ended.</summary>
public enum MarketplaceTransactionResult
{
    None = 0,
    SuccessTransaction = 1,
    NotEnoughFunds = 2,
    Cancelled = 3,
    SaleRequestNotFound = 4,
}
