/*
 * Names the regions under the group "Regions", apart from the texts around the choice in
 * RegionSelect. No server or ping is tied to them here.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Regions
    {
        public static string Europe => Of(nameof(Regions));

        public static string Russia => Of(nameof(Regions));

        public static string UsaEast => Of(nameof(Regions));

        public static string UsaWest => Of(nameof(Regions));

        public static string Asia => Of(nameof(Regions));

        public static string SouthAmerica => Of(nameof(Regions));
    }
}
