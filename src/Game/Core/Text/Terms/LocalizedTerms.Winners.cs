/*
 * Announces how a round or match ended and who did best, under the group "Winners". The caller
 * decides which text applies.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Winners
    {
        public static string CtWin => Of(nameof(Winners));

        public static string TrWin => Of(nameof(Winners));

        /// <summary>
        /// Separate from CtWin, so the caller must know whether the match is over.
        /// </summary>
        public static string CtWinMatch => Of(nameof(Winners));

        public static string TrWinMatch => Of(nameof(Winners));

        /// <summary>What the player's own side made of the round.</summary>
        public static string RoundWon => Of(nameof(Winners));

        public static string RoundLost => Of(nameof(Winners));

        public static string Ranking => Of(nameof(Winners));

        public static string RoundMvp => Of(nameof(Winners));

        public static string MatchMvp => Of(nameof(Winners));

        /// <summary>
        /// Takes no number, so the place itself has to come from the caller.
        /// </summary>
        public static string Place => Of(nameof(Winners));
    }
}
