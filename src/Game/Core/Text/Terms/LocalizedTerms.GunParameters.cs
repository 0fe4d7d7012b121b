/*
 * Names the properties by which guns are described; the figures come from elsewhere, since no
 * getter takes a weapon or a value.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class GunParameters
    {
        public static string Damage => Of(nameof(GunParameters));

        public static string FireRate => Of(nameof(GunParameters));

        public static string RecoilControl => Of(nameof(GunParameters));

        public static string AccurateRange => Of(nameof(GunParameters));

        public static string MovementRate => Of(nameof(GunParameters));

        public static string ArmorPenetration => Of(nameof(GunParameters));

        /// <summary>
        /// Not the same term as ArmorPenetration, so take care not to swap the two beside their
        /// figures.
        /// </summary>
        public static string PenetrationPower => Of(nameof(GunParameters));

        public static string Ammunition => Of(nameof(GunParameters));

        public static string InHand => Of(nameof(GunParameters));
    }
}
