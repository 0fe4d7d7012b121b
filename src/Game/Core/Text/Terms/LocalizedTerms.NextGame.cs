/*
 * Supplies the notices shown while the next game is sought; the caller follows the search itself.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class NextGame
    {
        public static string Waiting => Of(nameof(NextGame));

        public static string Searching => Of(nameof(NextGame));

        public static string WatchVideo => Of(nameof(NextGame));

        public static string Failed => Of(nameof(NextGame));
    }
}
