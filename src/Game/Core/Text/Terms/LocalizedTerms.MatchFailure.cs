/*
 * Supplies the reasons and notices for a match that broke off or never began; the caller decides
 * which one holds, as no error is passed in.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class MatchFailure
    {
        public static string ReconnectFailed => Of(nameof(MatchFailure));

        public static string Gone => Of(nameof(MatchFailure));

        public static string ComingBack => Of(nameof(MatchFailure));

        public static string Removed => Of(nameof(MatchFailure));

        public static string Leaving => Of(nameof(MatchFailure));

        public static string NeverBegan => Of(nameof(MatchFailure));
    }
}
