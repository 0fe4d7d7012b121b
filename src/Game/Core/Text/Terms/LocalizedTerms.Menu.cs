/*
 * Supplies the captions of the main menu and the question asked before quitting. The getters open
 * no page and end no program; the caller links each caption to its action.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Menu
    {
        public static string Play => Of(nameof(Menu));

        public static string Profile => Of(nameof(Menu));

        /// <summary>
        /// Within this class the simple name Inventory means this string and hides the group of
        /// that name. Friends and Messages do the same.
        /// </summary>
        public static string Inventory => Of(nameof(Menu));

        public static string Clan => Of(nameof(Menu));

        public static string ClanText => Of(nameof(Menu));

        public static string Friends => Of(nameof(Menu));

        public static string Messages => Of(nameof(Menu));

        public static string Settings => Of(nameof(Menu));

        public static string QuitGame => Of(nameof(Menu));

        /// <summary>
        /// Separate from QuitGame, and the question itself is in QuitTitle and QuitText.
        /// </summary>
        public static string Quit => Of(nameof(Menu));

        public static string QuitTitle => Of(nameof(Menu));

        public static string QuitText => Of(nameof(Menu));

        public static string Searching => Of(nameof(Menu));

        public static string Items => Of(nameof(Menu));

        public static string Shop => Of(nameof(Menu));

        public static string Market => Of(nameof(Menu));

        public static string OwnRequests => Of(nameof(Menu));

        public static string History => Of(nameof(Menu));
    }
}
