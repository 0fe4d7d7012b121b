/*
 * Sorts weapons into the categories of the shop and names these. WeaponBuyView calls CategoryOf
 * for each weapon of the match, leaves out those that give null and builds its catalogue from the
 * rest.
 */
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>How the shop sorts weapons, in the order of its column.</summary>
public enum BuyMenuCategory
{
    /// <summary>
    /// The values count: WeaponBuyView sorts the categories by them, so they set the order of the
    /// column.
    /// </summary>
    Pistols = 0,
    Heavy = 1,
    Smg = 2,
    Rifles = 3,
    Equipment = 4,
    Grenades = 5,
}

static class BuyMenuCategories
{
    static readonly Logger Log = Logger.Create(typeof(BuyMenuCategory));

    /// <summary>Null for what no shop sells: knives, the bomb, the kit.</summary>
    public static BuyMenuCategory? CategoryOf(WeaponParameters weapon)
    {
        if (weapon is not GunParameters gun)
            return null;
        switch (gun.GunType)
        {
            case GunType.Pistol: return BuyMenuCategory.Pistols;
            case GunType.Heavy or GunType.Shotgun: return BuyMenuCategory.Heavy;
            case GunType.Smg: return BuyMenuCategory.Smg;
            case GunType.Rifles: return BuyMenuCategory.Rifles;
            default:
                // Unlike the weapons above, a gun is expected in the shop, so one without a case
                // is logged before it is left out. A new GunType needs a case here.
                Log.Error($"The {weapon.Id} is missing in the shop: there is no category for guns of the type {gun.GunType}.");
                return null;
        }
    }

    public static string NameOf(BuyMenuCategory category) => category switch
    {
        BuyMenuCategory.Pistols => LocalizedTerms.WeaponCategories.Pistols,
        BuyMenuCategory.Heavy => LocalizedTerms.WeaponCategories.Heavy,
        BuyMenuCategory.Smg => LocalizedTerms.WeaponCategories.Smg,
        BuyMenuCategory.Rifles => LocalizedTerms.WeaponCategories.Rifles,
        BuyMenuCategory.Grenades => LocalizedTerms.WeaponCategories.Grenades,
        _ => category.ToString(),
    };
}
