/*
 * Passes a thing when the inventory finds a skin under its id and that skin belongs to the given
 * weapon; what is no skin fails.
 */
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Skins of one weapon.</summary>
public sealed class InventoryTypeFilter(WeaponParameters weapon) : IMarketplaceFilter
{
    public WeaponParameters Weapon => weapon;

    public string Caption => weapon.ShownName;

    public bool Matches(InventoryItemDefinition thing) => InventoryManager.Instance.FindSkin(thing.Id)?.WeaponId == weapon.Id;
}
