using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.MatchGallery;

/// <summary>The player's own state in all its states, side by side.</summary>
static class VitalsPage
{
    const float Width = 400;
    const float Height = 92;

    public static void Show(SceneObject ground)
    {
        ground.AddImage("Plain ground", Rectangle.Fill(), null, Color.Hex(0x587990));
        ground.AddFacets(1024, 512);
        int place = 0;
        foreach (var (caption, health, armor) in new[] { ("Healthy", 86, 66), ("From 20 health down", 18, 0), ("Full", 100, 100) })
        {
            PlayerStatsView vitals = PlayerStatsView.Add(AddFrame(caption, 0));
            vitals.ShowVitals(health, armor);
        }

        place = 0;
        foreach (var (caption, id, magazine) in new[] { ("A gun", WeaponId.M4, 24), ("From a quarter of the magazine down", WeaponId.AKR, 7), ("A knife has no rounds", WeaponId.Knife, 0) })
        {
            WeaponInfoView weapon = WeaponInfoView.Add(AddFrame(caption, 1));
            weapon.ShowWeapon(WeaponResources.LoadParameters(id));
            weapon.ShowRounds(30, (short)magazine, 90);
        }

        place = 0;
        foreach (SightStyle style in Enum.GetValues<SightStyle>())
            AimView.Add(AddFrame($"{style}", 2)).SetStyle(style);

        SceneObject AddFrame(string caption, int column)
        {
            float top = 80 + (place++ * (Height + 36));
            ground.AddText("Caption", Rectangle.At(Corner.TopLeft, 24 + (column * (Width + 16)), top, Width, 18), caption, TextStyles.Strong).Shadow = Colors.Shadow;
            SceneObject frame = ground.AddElement("Frame", Rectangle.At(Corner.TopLeft, 24 + (column * (Width + 16)), top + 22, Width, Height));
            frame.Add(new Mask());
            return frame;
        }
    }
}
