/*
 * Supplies the texts around buying weapons under the group "WeaponBuy"; the time and money
 * themselves are not passed in here.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class WeaponBuy
    {
        public static string TimeLeft => Of(nameof(WeaponBuy));

        public static string Open => Of(nameof(WeaponBuy));

        public static string Choose => Of(nameof(WeaponBuy));

        public static string Hint => Of(nameof(WeaponBuy));

        public static string Money => Of(nameof(WeaponBuy));
    }
}
