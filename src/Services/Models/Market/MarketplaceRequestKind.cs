/*
 * Tells sales from purchases; None, the default value, is neither.
 */
namespace Quorvane.Zandrove.Marketplace;

public enum MarketplaceRequestKind
{
    None = 0,
    Sale = 1,
    Purchase = 2,
}
