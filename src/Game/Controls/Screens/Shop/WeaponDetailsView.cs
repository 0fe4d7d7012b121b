/*
 * Shows one weapon at a time in a panel: picture, name, price and, for guns, their parameters. Add
 * builds all the elements once, and afterwards the panel switches between two states: ShowWeapon
 * fills it and puts the hint away, while Clear empties it and brings the hint back. SetWeaponTable
 * supplies what depends on the whole set of weapons, the scale of the parameters and the picture
 * in the hint.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>A weapon in the look in which the player would get it, with what it can do.</summary>
public sealed class WeaponDetailsView : View
{
    static readonly Color Ground = Color.Hex(0x1D3446);

    /// <summary>
    /// Add fills these fields in its initializer, so a view made in another way would have nulls
    /// here.
    /// </summary>
    Image preview = null!;
    Text nameText = null!;
    Text cost = null!;
    GunParametersView gunParameters = null!;
    SceneObject hint = null!;
    Image hintPicture = null!;

    /// <summary>
    /// Read only while a weapon is shown: a change takes effect with the next ShowWeapon, not at
    /// once.
    /// </summary>
    public bool ShowsPrice { get; set; }

    public static WeaponDetailsView Add(SceneObject parent, Rectangle place)
    {
        const float width = 412, height = 416, pictureHeight = 180;
        SceneObject panel = parent.AddElement("Details", place);
        panel.Add(new Mask { Radius = Shapes.PanelRadius });
        panel.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Raised.WithAlpha(0.07f), TakesPointer = false });
        SceneObject top = panel.AddImage("Top", Rectangle.Along(Side.Top, pictureHeight), null, Ground).Owner;
        top.AddFacets(width, pictureHeight, 300);
        Image preview = top.AddImage("Picture", Rectangle.At(Corner.Center, 0, 0, 348, 164));
        preview.KeepProportions = true;
        var title = new TextStyle(22, FontWeight.Bold, 1.2f);
        // Covers the whole panel, but the name, price and parameters are its siblings, not its
        // children. Switching the hint on therefore doesn't switch them off, and Clear has to
        // empty them itself.
        SceneObject hint = panel.AddImage("Hint", Rectangle.Fill(), null, Ground).Owner;
        hint.AddFacets(width, height, 300);
        Image hintPicture = hint.AddImage("Picture", Rectangle.At(Corner.Center, 0, 24, 300, 113), null, Colors.Text.WithAlpha(0.3f));
        hintPicture.KeepProportions = true;
        hint.AddText("Text", Rectangle.At(Corner.Center, 0, -64, 340, 44), static () => LocalizedTerms.WeaponBuy.Hint, TextStyles.Body, Colors.TextSoft, Corner.Center);
        var view = new WeaponDetailsView
        {
            preview = preview,
            nameText = panel.AddText("Name", Rectangle.At(Corner.TopLeft, 20, 188, 260, 36), "", title),
            cost = panel.AddText("Price", Rectangle.At(Corner.TopRight, 20, 188, 110, 36), "", title with { EvenDigits = true }, null, Corner.Right),
            gunParameters = GunParametersView.Add(panel, Rectangle.Along(Side.Top, 190, 224, 20)),
            hint = hint,
            hintPicture = hintPicture,
        };
        return panel.Add(view);
    }

    public void SetWeaponTable(IReadOnlyList<WeaponParameters> weapons)
    {
        // The scale comes from all guns of the table, so that one gun can be judged against the
        // others. Weapons of other kinds are left out.
        gunParameters.SetScale(weapons.OfType<GunParameters>());
        // The first rifle in the order of the table lends its picture. Without a rifle the sprite
        // is null, and the next line turns the image off.
        hintPicture.Sprite = weapons.OfType<GunParameters>().FirstOrDefault(static gun => gun.GunType == GunType.Rifles)?.Sprites.Line;
        hintPicture.Enabled = hintPicture.Sprite != null;
    }

    /// <param name="inHand">To compare with, or null.</param>
    public void ShowWeapon(WeaponParameters weapon, GunParameters? inHand)
    {
        // May be null when no skin is found, and is handed on like that to the choice of the
        // picture.
        SkinDefinition? skin = InventoryManager.Instance.FindSkin(WeaponManager.Instance.GetEquippedSkinId(weapon.Id));
        hint.Active = false;
        nameText.Value = weapon.ShownName;
        // Undoes what Clear switched off, since the panel may have been empty before.
        preview.Enabled = true;
        preview.Sprite = WeaponResources.PreviewSpriteOf(weapon, skin);
        // An empty text stands for a hidden price, which also wipes the price of the weapon shown
        // before.
        cost.Value = ShowsPrice ? MoneyFormat.MoneyText(weapon.Cost) : "";
        // Only guns have these parameters. For another weapon they are hidden, or those of the
        // last gun would stay beside it.
        if (weapon is GunParameters gun)
            gunParameters.ShowGun(gun, inHand);
        else
            gunParameters.Hide();
    }

    /// <summary>Until the pointer is on a weapon, the panel tells what it is for.</summary>
    public void Clear()
    {
        hint.Active = true;
        nameText.Value = cost.Value = "";
        preview.Enabled = false;
        gunParameters.Hide();
    }
}
