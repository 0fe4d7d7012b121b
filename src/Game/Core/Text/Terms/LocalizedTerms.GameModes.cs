/*
 * Gives a name and a description for each of three modes, as separate requests.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class GameModes
    {
        /// <summary>
        /// Inside this class the simple name Deathmatch means this string, not the group of terms
        /// called that; Defuse behaves alike.
        /// </summary>
        public static string Deathmatch => Of(nameof(GameModes));

        public static string Defuse => Of(nameof(GameModes));

        public static string ArmsRace => Of(nameof(GameModes));

        public static string DeathmatchDescription => Of(nameof(GameModes));

        public static string DefuseDescription => Of(nameof(GameModes));

        public static string ArmsRaceDescription => Of(nameof(GameModes));
    }
}
