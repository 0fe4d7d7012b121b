/*
 * Shows one weapon at a time in a panel that is built once: picture above, name and price below
 * it, then the values of a gun. The table of weapons gives those values their scale, so it belongs
 * before the first gun is shown. Showing a weapon overwrites everything the last one left, and
 * clearing empties the panel without hiding it.
 */
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>A weapon in the look in which the player would get it, with what it can do.</summary>
public sealed class WeaponDetailsView : View
{
    Image preview = null!;
    Text nameText = null!;
    Text cost = null!;
    GunParametersView gunParameters = null!;

    /// <summary>
    /// Read only while a weapon is being shown: a change appears with the next call of ShowWeapon.
    /// </summary>
    public bool ShowsPrice { get; set; }

    public static WeaponDetailsView Add(SceneObject parent, Rectangle place)
    {
        // The width goes to the facets alone, while the panel is as wide as its place. Name and
        // price start at 188, 8 below the picture's 180.
        const float width = 412, pictureHeight = 180;
        SceneObject panel = parent.AddElement("Details", place);
        panel.Add(new Mask { Radius = Shapes.PanelRadius });
        panel.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Raised.WithAlpha(0.07f), TakesPointer = false });
        SceneObject top = panel.AddImage("Top", Rectangle.Along(Side.Top, pictureHeight), null, Color.Hex(0x1D3446)).Owner;
        top.AddFacets(width, pictureHeight, 300);
        Image preview = top.AddImage("Picture", Rectangle.At(Corner.Center, 0, 0, 348, 164));
        preview.KeepProportions = true;
        var title = new TextStyle(22, FontWeight.Bold, 1.2f);
        var view = new WeaponDetailsView
        {
            preview = preview,
            nameText = panel.AddText("Name", Rectangle.At(Corner.TopLeft, 20, 188, 260, 36), "", title),
            cost = panel.AddText("Price", Rectangle.At(Corner.TopRight, 20, 188, 110, 36), "", title with { EvenDigits = true }, null, Corner.Right),
            gunParameters = GunParametersView.Add(panel, Rectangle.Along(Side.Top, 190, 224, 20)),
        };
        return panel.Add(view);
    }

    /// <summary>
    /// Knives and other weapons without rounds are left out of the scale.
    /// </summary>
    public void SetWeaponTable(IEnumerable<WeaponParameters> weapons) => gunParameters.SetScale(weapons.OfType<GunParameters>());

    public void ShowWeapon(WeaponParameters weapon)
    {
        // Null without a matching skin; the picture is then chosen with the weapon alone.
        SkinDefinition? skin = InventoryManager.Instance.FindSkin(WeaponManager.Instance.GetEquippedSkinId(weapon.Id));
        nameText.Value = weapon.DisplayName;
        // Clear may have switched it off.
        preview.Enabled = true;
        preview.Sprite = WeaponResources.PreviewSpriteOf(weapon, skin);
        // The empty text also removes the price of the weapon before.
        cost.Value = ShowsPrice ? string.Create(CultureInfo.InvariantCulture, $"${weapon.Cost}") : "";
        if (weapon is GunParameters gun)
            gunParameters.ShowGun(gun);
        else
            gunParameters.Hide();
    }

    public void Clear()
    {
        nameText.Value = cost.Value = "";
        preview.Enabled = false;
        gunParameters.Hide();
    }
}
