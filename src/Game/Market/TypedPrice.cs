using System.Globalization;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Reads what players type into fields for prices and counts.</summary>
static class TypedPrice
{
    const int Decimals = 2;

    /// <summary>Digits with one point or comma at most; neither signs nor exponents, nor anything between thousands.</summary>
    /// <returns>In whole hundredths; null for what is no price.</returns>
    public static decimal? Read(string text, MidpointRounding rounding)
    {
        string[] parts = text.Trim().Split('.', ',');
        // "1,000" is a thousand to many, and would sell their thing for one.
        if (parts is [[>= '1' and <= '9', ..], { Length: 3 }])
            return null;
        return decimal.TryParse(string.Join('.', parts), NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out decimal price)
            ? decimal.Round(price, Decimals, rounding)
            : null;
    }

    /// <returns>Null for what is no whole number.</returns>
    public static int? ReadCount(string text) =>
        int.TryParse(text.Trim(), NumberStyles.None, CultureInfo.InvariantCulture, out int count) ? count : null;
}
