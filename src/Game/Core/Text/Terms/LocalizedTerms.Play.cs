/*
 * Supplies the texts of the start screen, such as modes, friends and the search for a match, each
 * through a fresh call of Of with the group "Play".
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Play
    {
        public static string Start => Of(nameof(Play));

        public static string PlayersOnline => Of(nameof(Play));

        /// <summary>
        /// Statistics has a Ping as well; the two pass different groups, so they are separate
        /// lookups.
        /// </summary>
        public static string Ping => Of(nameof(Play));

        public static string KeyboardHelp => Of(nameof(Play));

        public static string OthersLost => Of(nameof(Play));

        public static string Searching => Of(nameof(Play));

        public static string ChooseMode => Of(nameof(Play));

        public static string FriendsOnline => Of(nameof(Play));

        /// <summary>
        /// A property takes no arguments, so any count has to come from the caller.
        /// </summary>
        public static string OnlineCount => Of(nameof(Play));

        public static string CasesInShop => Of(nameof(Play));

        public static string Medals => Of(nameof(Play));
    }
}
