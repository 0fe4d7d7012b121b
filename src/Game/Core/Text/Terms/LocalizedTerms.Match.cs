/*
 * Supplies the wording shown during a match: sides, damage reports, hit directions, notices and
 * spectating. Nothing here follows the match; the caller turns its events into a choice of term
 * and adds names and numbers.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Match
    {
        public static string Protected => Of(nameof(Match));

        public static string AlertTitle => Of(nameof(Match));

        public static string Dropped => Of(nameof(Match));

        public static string Taken => Of(nameof(Match));

        /// <summary>
        /// Damage dealt, with DamageTaken for the opposite direction; DamageGivenTo is a further
        /// term and not built from this one.
        /// </summary>
        public static string DamageGiven => Of(nameof(Match));

        public static string Defenders => Of(nameof(Match));

        public static string Attackers => Of(nameof(Match));

        public static string ChooseSide => Of(nameof(Match));

        public static string JoinDefenders => Of(nameof(Match));

        public static string JoinAttackers => Of(nameof(Match));

        public static string Bot => Of(nameof(Match));

        public static string Stay => Of(nameof(Match));

        public static string DamageTaken => Of(nameof(Match));

        public static string BroughtDown => Of(nameof(Match));

        /// <summary>Of the player among all, as a number.</summary>
        public static string Place => Of(nameof(Match));

        public static string EnemiesLeft => Of(nameof(Match));

        /// <summary>
        /// The singular has its own term: 1 hit takes this one, while 2 or more take Hits with the
        /// number added.
        /// </summary>
        public static string OneHit => Of(nameof(Match));

        public static string LastHit => Of(nameof(Match));

        /// <summary>More than one.</summary>
        public static string Hits => Of(nameof(Match));

        /// <summary>
        /// Six directions have a term, and behind left and behind right are not among them. A
        /// caller that divides the circle into eight must map those two onto ShotBehind, ShotLeft
        /// or ShotRight.
        /// </summary>
        public static string ShotAhead => Of(nameof(Match));

        public static string ShotAheadLeft => Of(nameof(Match));

        public static string ShotAheadRight => Of(nameof(Match));

        public static string ShotBehind => Of(nameof(Match));

        public static string ShotLeft => Of(nameof(Match));

        public static string ShotRight => Of(nameof(Match));

        public static string DamageGivenTo => Of(nameof(Match));

        public static string Avenged => Of(nameof(Match));

        public static string BackSoon => Of(nameof(Match));

        public static string EndsSoon => Of(nameof(Match));

        public static string Watching => Of(nameof(Match));

        /// <summary>
        /// Concerns a side that cannot be joined; the caller checks that, since ChooseSide and the
        /// Join terms know nothing of team sizes.
        /// </summary>
        public static string SideTaken => Of(nameof(Match));
    }
}
