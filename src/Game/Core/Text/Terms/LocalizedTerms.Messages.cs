/*
 * Supplies the hints and notices of the chat between players; the caller detects an empty list or
 * a failed send.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Messages
    {
        public static string WriteHint => Of(nameof(Messages));

        public static string NoConversation => Of(nameof(Messages));

        public static string NobodyYet => Of(nameof(Messages));

        public static string HowToBegin => Of(nameof(Messages));

        public static string NotSent => Of(nameof(Messages));
    }
}
