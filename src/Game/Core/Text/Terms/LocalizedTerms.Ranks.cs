/*
 * Gives the names of ranks as plain strings, with no number or order to compare; which rank
 * somebody holds is not decided here.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Ranks
    {
        public static string Recruit => Of(nameof(Ranks));

        public static string Scout => Of(nameof(Ranks));

        public static string Ranger => Of(nameof(Ranks));

        public static string Veteran => Of(nameof(Ranks));

        public static string Captain => Of(nameof(Ranks));

        public static string Legend => Of(nameof(Ranks));
    }
}
