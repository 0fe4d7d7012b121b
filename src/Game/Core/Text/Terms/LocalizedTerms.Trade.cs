/*
 * Labels the two sides of a trade, its direction and the answers to it. Each property only returns
 * a text from the group "Trade"; no offer is changed here.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Trade
    {
        public static string Gives => Of(nameof(Trade));

        public static string Gets => Of(nameof(Trade));

        public static string Incoming => Of(nameof(Trade));

        public static string Outgoing => Of(nameof(Trade));

        public static string Choose => Of(nameof(Trade));

        public static string Accept => Of(nameof(Trade));

        public static string Decline => Of(nameof(Trade));
    }
}
