namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Friends
    {
        public static string RemoveTitle => Of(nameof(Friends));

        public static string RemoveText => Of(nameof(Friends));

        public static string MessageRefused => Of(nameof(Friends));

        public static string Title => Of(nameof(Friends));

        public static string Requests => Of(nameof(Friends));

        public static string Blocked => Of(nameof(Friends));

        public static string FindPlayers => Of(nameof(Friends));

        public static string SearchHint => Of(nameof(Friends));
    }
}
