/*
 * Supplies headings, hints and empty-list messages for friends, requests, blocked players and the
 * player search. No list is passed in, so the caller must test for emptiness and choose between,
 * say, NoFriends and NobodyFound.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Friends
    {
        /// <summary>
        /// Read together with RemoveText to fill a confirmation; neither getter knows which friend
        /// is meant.
        /// </summary>
        public static string RemoveTitle => Of(nameof(Friends));

        public static string RemoveText => Of(nameof(Friends));

        public static string Title => Of(nameof(Friends));

        public static string Requests => Of(nameof(Friends));

        public static string Blocked => Of(nameof(Friends));

        public static string FindPlayers => Of(nameof(Friends));

        public static string SearchHint => Of(nameof(Friends));

        /// <summary>
        /// The number of friends online is not passed to Of, so the caller has to supply it.
        /// </summary>
        public static string OnlineCount => Of(nameof(Friends));

        public static string Search => Of(nameof(Friends));

        public static string FindHint => Of(nameof(Friends));

        public static string NobodyFound => Of(nameof(Friends));

        public static string NoFriends => Of(nameof(Friends));

        public static string YourFriend => Of(nameof(Friends));

        /// <summary>
        /// Requests fall under three terms, new, ignored and sent; sorting them is the caller's
        /// work.
        /// </summary>
        public static string NewRequests => Of(nameof(Friends));

        public static string IgnoredRequests => Of(nameof(Friends));

        public static string SentRequests => Of(nameof(Friends));

        public static string NoRequests => Of(nameof(Friends));

        public static string NobodyBlocked => Of(nameof(Friends));

        public static string NoSuchFriend => Of(nameof(Friends));

        public static string SearchFriends => Of(nameof(Friends));
    }
}
