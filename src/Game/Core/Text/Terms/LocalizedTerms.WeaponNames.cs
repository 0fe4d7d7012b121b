/*
 * Names the knife, bomb and defuse kit through Of, under the group "WeaponNames".
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class WeaponNames
    {
        public static string Knife => Of(nameof(WeaponNames));

        public static string Bomb => Of(nameof(WeaponNames));

        public static string DefuseKit => Of(nameof(WeaponNames));
    }
}
