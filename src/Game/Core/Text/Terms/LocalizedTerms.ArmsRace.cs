/*
 * Gives the texts of the ArmsRace category, looked up anew at each read, so a string that a caller
 * keeps stays in the old language after a change.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    /// <summary>
    /// A term that the current language lacks comes back in English, and one missing there too as
    /// its bare name, such as "NoShop".
    /// </summary>
    public static class ArmsRace
    {
        public static string LeaderKilled => Of(nameof(ArmsRace));

        public static string LastLevel => Of(nameof(ArmsRace));

        public static string NewWeapon => Of(nameof(ArmsRace));

        public static string Weapon => Of(nameof(ArmsRace));

        public static string Next => Of(nameof(ArmsRace));

        public static string Weapons => Of(nameof(ArmsRace));

        public static string Goal => Of(nameof(ArmsRace));

        public static string NoShop => Of(nameof(ArmsRace));

        /// <summary>What brings it.</summary>
        public static string Experience => Of(nameof(ArmsRace));

        public static string Winner => Of(nameof(ArmsRace));

        public static string WinnerWithKnife => Of(nameof(ArmsRace));

        public static string NobodyLeft => Of(nameof(ArmsRace));
    }
}
