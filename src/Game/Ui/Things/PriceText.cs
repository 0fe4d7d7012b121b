using System.Globalization;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Money in numbers, with a point in every language.</summary>
public static class PriceText
{
    /// <summary>"52.75", "615.00": prices of the market, and what is held against them.</summary>
    public static string Format(decimal price) => price.ToString("0.00", CultureInfo.InvariantCulture);

    /// <summary>"615", or "615.50" where it isn't whole: balances, and prices of the shop.</summary>
    public static string FormatWhole(decimal amount) => amount == decimal.Truncate(amount) ? amount.ToString("0", CultureInfo.InvariantCulture) : Format(amount);
}
