/*
 * Holds the texts of the deathmatch mode. All its names but Winner also occur in Defuse, and the
 * group name passed to Of is what keeps the two sets apart.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Deathmatch
    {
        public static string Winner => Of(nameof(Deathmatch));

        public static string GoalOfDefenders => Of(nameof(Deathmatch));

        public static string GoalOfAttackers => Of(nameof(Deathmatch));

        public static string ShopHours => Of(nameof(Deathmatch));

        /// <summary>What brings it.</summary>
        public static string Experience => Of(nameof(Deathmatch));

        public static string TimeIsUp => Of(nameof(Deathmatch));
    }
}
