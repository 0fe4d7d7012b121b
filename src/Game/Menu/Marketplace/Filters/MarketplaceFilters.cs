using Quorvane.Vorn;

namespace Quorvane.Zandrove.Marketplace;

static class MarketplaceFilters
{
    /// <summary>Whether the thing fits one filter of each kind.</summary>
    public static bool Match(this IReadOnlyList<IMarketplaceFilter> filters, InventoryItemDefinition thing) =>
        filters.GroupBy(static filter => filter.GetType()).All(kind => kind.Any(filter => filter.Matches(thing)));
}
