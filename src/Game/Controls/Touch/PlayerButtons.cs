using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>Fires, and shows with what.</summary>
public sealed class ShootButton : InteractableButton, IHudElement
{
    WeaponCategory shown = WeaponCategory.Gun;

    public void SetPlayer(PlayerController? player)
    {
    }

    public void UpdateView(PlayerController player)
    {
        if (player.Weaponry.CurrentWeapon is not { } weapon || weapon.Category == shown)
            return;
        shown = weapon.Category;
        Icon.Sprite = shown switch
        {
            WeaponCategory.Bomb => Icons.Bomb,
            WeaponCategory.Knife => weapon.Parameters.Sprites.Icon,
            _ => Icons.Shoot,
        };
    }
}

/// <summary>Uses the kit. It is there only where the kit can be used.</summary>
public sealed class ActionButton : InteractableButton, IHudElement
{
    public void SetPlayer(PlayerController? player) => Owner.Active = false;

    public void UpdateView(PlayerController player)
    {
        if (player.NetView.IsMine)
            Owner.Active = player.Weaponry.Kit?.IsUsable == true;
    }
}

/// <summary>Lets go of the weapon in hand. It is there only if that is possible.</summary>
public sealed class DropButton : InteractableButton, IHudElement
{
    public void SetPlayer(PlayerController? player) => Owner.Active = false;

    public void UpdateView(PlayerController player) =>
        Owner.Active = WeaponDropManager.Exists && player.Weaponry.CurrentWeapon?.CanDrop() == true;
}
