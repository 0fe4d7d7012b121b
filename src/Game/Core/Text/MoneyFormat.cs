using System.Globalization;

namespace Quorvane.Zandrove;

/// <summary>The money of a match, with which weapons are bought.</summary>
public static class MoneyFormat
{
    /// <summary>"$3450"</summary>
    public static string MoneyText(int amount) => string.Create(CultureInfo.InvariantCulture, $"${amount}");
}
