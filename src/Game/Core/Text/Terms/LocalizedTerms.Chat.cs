/*
 * Gives the texts of the Chat category; All and ToAll are separate terms, and each needs its own
 * entry in the English table.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Chat
    {
        public static string All => Of(nameof(Chat));

        public static string Team => Of(nameof(Chat));

        public static string ToAll => Of(nameof(Chat));

        public static string ToTeam => Of(nameof(Chat));

        public static string NotConnected => Of(nameof(Chat));

        public static string NotSent => Of(nameof(Chat));
    }
}
