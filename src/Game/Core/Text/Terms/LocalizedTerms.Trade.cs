namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Trade
    {
        public static string PriceEach => Of(nameof(Trade));

        public static string Total => Of(nameof(Trade));
    }
}
