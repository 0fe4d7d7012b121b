/*
 * Supplies the medal grades and the states a medal can be in. No getter ranks the grades, so their
 * order must come from the caller.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Medals
    {
        public static string Unavailable => Of(nameof(Medals));

        public static string Assists => Of(nameof(Medals));

        public static string Owned => Of(nameof(Medals));

        public static string Claim => Of(nameof(Medals));

        public static string Bronze => Of(nameof(Medals));

        public static string Silver => Of(nameof(Medals));

        /// <summary>
        /// A grade here, while Gold in Inventory is listed beside Coins; the group name separates
        /// them.
        /// </summary>
        public static string Gold => Of(nameof(Medals));

        public static string Platinum => Of(nameof(Medals));

        public static string Brilliant => Of(nameof(Medals));
    }
}
