/*
 * Holds the texts of the bomb mode: prompts for planting and defusing, news about the bomb, round
 * results and reasons for the best player award. The getters know nothing of the match, so the
 * caller must follow its state and choose the fitting term. Names shared with Deathmatch, such as
 * TimeIsUp, stay distinct through the group name.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Defuse
    {
        public static string PlantAtSite => Of(nameof(Defuse));

        public static string Planting => Of(nameof(Defuse));

        public static string MatePlants => Of(nameof(Defuse));

        public static string MateCarries => Of(nameof(Defuse));

        public static string BombFallen => Of(nameof(Defuse));

        public static string BombPlanted => Of(nameof(Defuse));

        public static string DefuseIt => Of(nameof(Defuse));

        public static string GuardIt => Of(nameof(Defuse));

        /// <summary>The unit, behind a number.</summary>
        public static string Metres => Of(nameof(Defuse));

        /// <summary>Seconds follow.</summary>
        public static string Begins => Of(nameof(Defuse));

        public static string BombDefused => Of(nameof(Defuse));

        /// <summary>
        /// The three Mvp terms each give one reason for the award; the caller must already know
        /// which applied.
        /// </summary>
        public static string MvpPlanting => Of(nameof(Defuse));

        public static string MvpDefusing => Of(nameof(Defuse));

        public static string MvpEliminations => Of(nameof(Defuse));

        public static string GoalOfDefenders => Of(nameof(Defuse));

        public static string GoalOfAttackers => Of(nameof(Defuse));

        public static string Round => Of(nameof(Defuse));

        public static string FirstTo => Of(nameof(Defuse));

        public static string NextRound => Of(nameof(Defuse));

        /// <summary>
        /// No time goes into the call, so a countdown has to be added by the reader of this term.
        /// NextRound is a separate request.
        /// </summary>
        public static string NextRoundIn => Of(nameof(Defuse));

        public static string ShopHours => Of(nameof(Defuse));

        /// <summary>What brings it.</summary>
        public static string Experience => Of(nameof(Defuse));

        public static string HoldToDefuse => Of(nameof(Defuse));

        public static string LastFell => Of(nameof(Defuse));

        public static string TakeBomb => Of(nameof(Defuse));

        public static string HoldToPlant => Of(nameof(Defuse));

        /// <summary>
        /// Stands beside HoldToPlant. Neither getter checks the input device, so the choice between
        /// them rests with the caller.
        /// </summary>
        public static string HoldTriggerToPlant => Of(nameof(Defuse));

        public static string DefendersDown => Of(nameof(Defuse));

        public static string AttackersDown => Of(nameof(Defuse));

        public static string TimeIsUp => Of(nameof(Defuse));

        public static string BombExploded => Of(nameof(Defuse));

        public static string BuyNextRound => Of(nameof(Defuse));

        /// <summary>
        /// Addresses the carrier, while MateCarries speaks of somebody else, so the caller must
        /// know whose screen it fills.
        /// </summary>
        public static string YouCarryBomb => Of(nameof(Defuse));
    }
}
