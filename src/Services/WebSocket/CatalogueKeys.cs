namespace Quorvane.Zandrove.Websocket;

/// <summary>What the server tells every game after its log-in, by key. Money is written as <see cref="MoneyText"/> does.</summary>
public static class CatalogueKeys
{
    /// <summary>Each an <see cref="ItemDefinitionText"/>.</summary>
    public const string Items = "items";

    /// <summary>By the number of the kind of thing: what the shop pays for one, in whole coins.</summary>
    public const string SellPrices = "sellPrices";

    /// <summary>Two whole numbers: the gold that the shop takes at once, and the coins that it gives for it.</summary>
    public const string CoinsForGold = "coinsForGold";

    /// <summary>How many assists each medal for assistance asks for, the lowest medal first.</summary>
    public const string AssistsForMedals = "assistsForMedals";

    /// <summary>The market's share of what a seller gets: 0.1 is a tenth.</summary>
    public const string CommissionRate = "commissionRate";

    public const string LeastCommission = "leastCommission";

    /// <summary>Prices on the market lie below.</summary>
    public const string MostPrice = "mostPrice";

    /// <summary>How many of one thing can be asked for at once.</summary>
    public const string MostWanted = "mostWanted";

    /// <summary>A table of <see cref="AdvertisementKeys"/>; missing when there is nothing to tell.</summary>
    public const string Advertisement = "advertisement";
}
