/*
 * Looks up the names of rarities under the group "Rarities". The compiler doesn't check these
 * properties against ItemRarity, so a value renamed or added there still builds without its match
 * here.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    /// <summary>Named like the values of <see cref="Vorn.ItemRarity"/>.</summary>
    public static class Rarities
    {
        public static string Common => Of(nameof(Rarities));

        public static string Uncommon => Of(nameof(Rarities));

        public static string Rare => Of(nameof(Rarities));

        public static string Epic => Of(nameof(Rarities));

        public static string Legendary => Of(nameof(Rarities));

        public static string Arcane => Of(nameof(Rarities));
    }
}
