using System.Globalization;

namespace Quorvane.Zandrove;

public static class TermFormat
{
    /// <summary>Fills the numbered gaps of a term: <c>LocalizedTerms.Inventory.ItemCount.With(12)</c>.</summary>
    public static string With(this string term, params ReadOnlySpan<object?> values) => string.Format(CultureInfo.InvariantCulture, term, values);
}
