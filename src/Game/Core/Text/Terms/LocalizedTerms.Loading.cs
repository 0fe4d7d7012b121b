/*
 * Supplies the messages shown while the game loads. No order is enforced among them; the caller
 * advances from one to the next.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Loading
    {
        public static string Welcome => Of(nameof(Loading));

        public static string Connecting => Of(nameof(Loading));

        public static string Profile => Of(nameof(Loading));

        public static string Level => Of(nameof(Loading));

        public static string WaitingForPlayers => Of(nameof(Loading));
    }
}
