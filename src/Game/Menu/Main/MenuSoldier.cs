using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Menu;

/// <summary>Somebody who stands in the menu's world. What isn't said is as the place's data say.</summary>
/// <param name="Model">A file of <c>assets/models/characters</c>.</param>
/// <param name="Clip">How they stand: see <see cref="StandingSoldier.Play"/>.</param>
/// <param name="Skin">The skin of the weapon; 0 for the plain one.</param>
/// <param name="Glass">How well a soldier of glass is seen, up to 1: somebody who isn't there yet. 0 for one of flesh and blood.</param>
/// <param name="IsOwn">The player's: they hold the rarest thing that they wear.</param>
public readonly record struct MenuSoldier(string? Model = null, string? Clip = null, WeaponId? Weapon = null, int Skin = 0, float Glass = 0, bool IsOwn = false)
{
    public static MenuSoldier Own => new(IsOwn: true);

    /// <summary>The same soldier at a place, with nothing left open.</summary>
    public MenuSoldier At(MenuPersonData spot)
    {
        MenuSoldier look = this;
        if (IsOwn)
        {
            MenuSoldier own = OwnLook.Find();
            look = look with { Model = own.Model, Weapon = own.Weapon, Skin = own.Skin };
        }

        return look with
        {
            Model = look.Model ?? spot.Model,
            Clip = look.Clip ?? spot.Clip,
            Weapon = look.Weapon ?? spot.Weapon,
            Skin = look.Weapon == null ? spot.SkinId : look.Skin,
            IsOwn = false,
        };
    }
}
