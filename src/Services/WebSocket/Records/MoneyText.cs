using System.Globalization;

namespace Quorvane.Zandrove.Websocket;

/// <summary>
/// How money travels: as a text with a point, whatever the machine's language. The game counts in decimals, the server in whole hundredths; no
/// float comes near it, since those can't hold 999,999.99.
/// </summary>
public static class MoneyText
{
    const decimal Hundredths = 100;

    public static string Of(decimal amount) => amount.ToString("0.##", CultureInfo.InvariantCulture);

    public static string OfHundredths(long hundredths) => Of(hundredths / Hundredths);

    /// <exception cref="FormatException">The text is no amount.</exception>
    public static decimal Read(string text) => decimal.TryParse(
        text, NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out decimal amount)
            ? amount
            : throw new FormatException($"\"{text}\" is no amount of money.");

    /// <summary>Null for anything but an amount of whole hundredths.</summary>
    public static long? ReadHundredths(string text)
    {
        const decimal most = long.MaxValue / Hundredths;
        return decimal.TryParse(text, NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out decimal amount)
            && Math.Abs(amount) < most && amount * Hundredths % 1 == 0
                ? (long)(amount * Hundredths)
                : null;
    }
}
