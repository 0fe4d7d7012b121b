namespace Quorvane.Zandrove.Marketplace;

/// <summary>Offers stand in the order in which they are sold: the cheapest first, and of equal ones the oldest.</summary>
static class SaleOrder
{
    /// <summary>Where a new offer belongs among those that are loaded.</summary>
    /// <param name="offers">From the first on, without a gap.</param>
    /// <param name="isComplete">Whether there are none behind them.</param>
    /// <returns>Null when it comes with a later page, or has come already.</returns>
    public static int? PlaceOf(OpenMarketplaceRequest offer, IReadOnlyList<OpenMarketplaceRequest> offers, bool isComplete)
    {
        if (offers.Any(other => other.Id == offer.Id))
            return null;
        int place = offers.TakeWhile(other => other.Price <= offer.Price).Count();
        return place < offers.Count || isComplete ? place : null;
    }
}
