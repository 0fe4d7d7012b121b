using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>The weapon in hand with its rounds, in the lower right corner. It is small: right beside it, the player sees the hand that shoots.</summary>
public sealed class WeaponInfoView : HudComponentView
{
    const float GunWidth = 84;
    const float OtherWidth = 116;

    Image field = null!;
    Image icon = null!;
    Image glow = null!;
    WeaponController? shown;
    float secondsShown;

    public AmmoView AmmoView { get; private set; } = null!;

    public static WeaponInfoView Add(SceneObject canvas)
    {
        SceneObject dock = canvas.AddDock("Weapon", Corner.BottomRight, Space.Screen, 60);
        dock.AddDockEdge();
        dock.Add(new CanvasGroup());   // the player may want to see through it
        Image field = dock.AddDockField("Picture", GunWidth);
        Image glow = field.Owner.AddImage("Glow", Rectangle.At(Corner.Center, 0, 0, 88, 33));
        Image icon = field.Owner.AddImage("Icon", Rectangle.At(Corner.Center, 0, 0, 74, 28), null, Colors.Text);
        glow.KeepProportions = icon.KeepProportions = true;
        return dock.Add(new WeaponInfoView { field = field, icon = icon, glow = glow, AmmoView = AmmoView.Add(dock) });
    }

    /// <summary>Whoever has nothing in hand yet isn't shown with the last player's weapon.</summary>
    public override void SetPlayer(PlayerController? player)
    {
        shown = null;
        ShowWeapon(null);
    }

    public override void UpdateView(PlayerController player)
    {
        if (shown != null && player.ArmsAnimation.IsLastWeaponSeen)
            return;   // it tells of the weapon that is seen in the hands
        WeaponController? weapon = player.Weaponry.CurrentWeapon;
        if (weapon != shown)
        {
            shown = weapon;
            ShowWeapon(weapon?.Parameters, InventoryManager.Instance.FindSkin(weapon?.SkinId ?? 0)?.GetRarity() ?? ItemRarity.None);
        }

        if (weapon is GunController gun)
        {
            ShowRounds(gun.Parameters.Ammunition.MagazineCapacity, gun.MagazineAmmo, gun.ReserveAmmo);
            AmmoView.SetMagazineChange(gun.MagazineChange);
        }

        SlideIn();
    }

    /// <summary>The picture; knife and bomb have no rounds.</summary>
    /// <param name="rarity">Of its skin: rare ones glow.</param>
    public void ShowWeapon(WeaponParameters? weapon, ItemRarity rarity = ItemRarity.None)
    {
        secondsShown = 0;
        bool isGun = weapon is GunParameters;
        field.Rectangle.Width = isGun ? GunWidth : OtherWidth;
        AmmoView.SetVisible(isGun);
        icon.Enabled = weapon != null;
        icon.Sprite = weapon?.Sprites.Icon;
        glow.Enabled = weapon != null && rarity > ItemRarity.Uncommon;
        glow.Sprite = weapon?.Sprites.Glow;
        glow.Color = rarity.GetColor().WithAlpha(0.62f);
    }

    public void ShowRounds(short capacity, short magazine, short reserve)
    {
        AmmoView.SetMagazineAmmo(magazine);
        AmmoView.SetReserveAmmo(reserve);
        AmmoView.SetMagazineCritical(magazine <= (int)(capacity * GunController.LowAmmo));
    }

    /// <summary>A new weapon comes from the right.</summary>
    void SlideIn()
    {
        const float way = 12;
        if (secondsShown > Motion.Open)
            return;
        secondsShown += World.Clock.FrameTime;
        icon.Rectangle.Position = new(way * (1 - Motion.Arrive(secondsShown / Motion.Open)), 0);
    }
}
