/*
 * Serves the choice of a region under the group "RegionSelect". The names of the regions
 * themselves are in the sibling class Regions, which passes its own group.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class RegionSelect
    {
        public static string Title => Of(nameof(RegionSelect));

        public static string Region => Of(nameof(RegionSelect));

        public static string None => Of(nameof(RegionSelect));

        public static string Milliseconds => Of(nameof(RegionSelect));

        /// <summary>Beside a number of its own size.</summary>
        public static string Unit => Of(nameof(RegionSelect));
    }
}
