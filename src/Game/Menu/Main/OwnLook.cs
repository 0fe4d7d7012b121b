using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Menu;

/// <summary>What the player's own soldier looks like in the menu.</summary>
static class OwnLook
{
    const string Model = "ct_trooper";

    /// <summary>With the rarest skin that the player wears, or a plain M4.</summary>
    public static MenuSoldier Find()
    {
        var found = new MenuSoldier(Model, Weapon: WeaponId.M4, IsOwn: true);
        ItemRarity rarest = ItemRarity.None;
        foreach (WeaponId weapon in WeaponResources.AllWeaponIds)
        {
            int skin = InventoryManager.Instance.GetEquippedSkinId(weapon);
            if (skin == 0 || ItemLook.Find(skin) is not { } look || (found.Skin != 0 && look.Rarity <= rarest))
                continue;
            found = found with { Weapon = weapon, Skin = skin };
            rarest = look.Rarity;
        }

        return found;
    }
}
