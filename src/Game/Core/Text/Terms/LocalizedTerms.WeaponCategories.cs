/*
 * Gives the headings for kinds of weapons under the group "WeaponCategories". Which weapon belongs
 * to which heading is not settled here.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class WeaponCategories
    {
        public static string Pistols => Of(nameof(WeaponCategories));

        public static string Heavy => Of(nameof(WeaponCategories));

        public static string Rifles => Of(nameof(WeaponCategories));

        public static string Grenades => Of(nameof(WeaponCategories));

        public static string Smg => Of(nameof(WeaponCategories));
    }
}
