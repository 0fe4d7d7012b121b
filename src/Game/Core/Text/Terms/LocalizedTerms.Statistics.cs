/*
 * Supplies the labels of the score table and its tabs under the group "Statistics". The figures
 * beside them come from elsewhere.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Statistics
    {
        public static string Draw => Of(nameof(Statistics));

        public static string Win => Of(nameof(Statistics));

        public static string Kills => Of(nameof(Statistics));

        public static string Assists => Of(nameof(Statistics));

        public static string Deaths => Of(nameof(Statistics));

        public static string Score => Of(nameof(Statistics));

        public static string Ping => Of(nameof(Statistics));

        public static string ResultTab => Of(nameof(Statistics));

        /// <summary>
        /// The suffix is needed: in C# a member can't bear the name of its enclosing class, so
        /// plain Statistics would not compile.
        /// </summary>
        public static string StatisticsTab => Of(nameof(Statistics));

        public static string Defeat => Of(nameof(Statistics));

        public static string PointerHint => Of(nameof(Statistics));
    }
}
