/*
 * Lays the display of a running match over the gallery with fixed sample values: vitals, a weapon
 * with its rounds, and two bare texts, all directly on the root.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>How the look works while playing: few things, large numbers, nothing in the middle.</summary>
static class GalleryHud
{
    public static void Fill(SceneObject root)
    {
        PlayerStatsView.Add(root).ShowVitals(86, 66);
        WeaponInfoView weapon = WeaponInfoView.Add(root);
        weapon.ShowWeapon(WeaponResources.LoadParameters(WeaponId.M4));
        weapon.ShowRounds(30, 24, 90);
        // No panel lies behind this text, so its shadow has to set it off from the bright ground.
        root.AddText("Bare", Rectangle.At(Corner.TopLeft, 196, 28, 240, 24), "A text on the open sky", TextStyles.Strong).Shadow = Colors.Shadow;
        root.AddText("Bare2", Rectangle.At(Corner.Bottom, 0, 34, 300, 24), "Press  E  to defuse", TextStyles.Strong, null, Corner.Center).Shadow = Colors.Shadow;
    }
}
