/*
 * Gives two terms for a defusal under way, fetched through Of when read.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class DefuseKit
    {
        public static string Defusing => Of(nameof(DefuseKit));

        public static string MateDefuses => Of(nameof(DefuseKit));
    }
}
