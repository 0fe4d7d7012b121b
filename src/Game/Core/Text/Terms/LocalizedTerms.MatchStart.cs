/*
 * Supplies notices for the time before a match starts; WaitingForPlayers also exists in Loading as
 * a separate term.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class MatchStart
    {
        public static string WaitingForPlayers => Of(nameof(MatchStart));

        public static string OneSide => Of(nameof(MatchStart));

        public static string WarmUp => Of(nameof(MatchStart));

        public static string Starting => Of(nameof(MatchStart));
    }
}
