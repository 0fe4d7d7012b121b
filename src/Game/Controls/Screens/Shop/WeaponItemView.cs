/*
 * One row of the weapon list, made by Add and filled again by SetWeapon whenever its weapon or
 * state changes. A click ends in Choose, which reports through Clicked only if the weapon is
 * selectable and not owned; the pointer's arrival is reported through Pointed in either case. The
 * background depends on both ownership and the pointer, so each change of one of them passes
 * through ShowGround.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>A weapon that can be bought with one click. Its details are shown as soon as the pointer is on it.</summary>
public sealed class WeaponItemView : View, IPointerEnter, IPointerExit, IPointerClick
{
    public const float Height = 56;

    const float Margin = 12;

    Image ground = null!;
    Image edge = null!;
    Image icon = null!;
    Text nameText = null!;
    Text cost = null!;
    SceneObject check = null!;
    SceneObject key = null!;
    bool isOwned;
    bool isSelectable;
    /// <summary>
    /// Kept apart from the weapon's state, so that SetWeapon can repaint the row correctly while
    /// the pointer rests on it.
    /// </summary>
    bool isUnderPointer;

    public Action? Clicked { get; set; }

    public Action? Pointed { get; set; }

    /// <param name="parent">The list.</param>
    /// <param name="number">Of the row, from 1: its key.</param>
    public static WeaponItemView Add(SceneObject parent, int number)
    {
        const float roomForKey = 30;
        SceneObject row = parent.AddElement("Weapon", Rectangle.Sized(0, Height));
        Image ground = row.Add(new Image { Sprite = Shapes.Control });
        // Leaves room for the key only where there is a keyboard: the content starts at 12 for
        // fingers and at 12 + 30 = 42 otherwise.
        float left = PlayerControls.IsForFingers ? Margin : Margin + roomForKey;
        row.Add(new HorizontalLayout { Padding = new Edges(left, 0, 16, 0), Spacing = 16, Alignment = Corner.Left, Stretch = false });
        Image edge = row.AddImage("Edge", Rectangle.Fill(), Shapes.ControlOutline, Colors.Accent);
        // The outline lies over the whole row; in the layout it would take a place beside the icon
        // and the name.
        edge.Rectangle.IgnoresLayout = true;
        var style = new TextStyle(17, FontWeight.SemiBold, 1.2f, 0, EvenDigits: true);
        var view = new WeaponItemView
        {
            ground = ground,
            edge = edge,
            icon = row.AddImage("Icon", Rectangle.Sized(120, 45)),
            nameText = row.AddText("Name", Rectangle.Sized(0, 24, grow: 1), "", style),
            cost = row.AddText("Price", Rectangle.Fitted(), "", style),
            check = row.AddImage("Owned", Rectangle.Sized(20, 20), Icons.Check, Colors.Accent).Owner,
            key = row.AddKey("Key", Rectangle.At(Corner.Left, Margin, 0, 0, 0), $"{number}"),
        };
        // The key stands at the margin, in the room left free by the padding, and must not push
        // the icon aside.
        view.key.Get<Rectangle>()!.IgnoresLayout = true;
        view.icon.KeepProportions = true;
        // A new row has no weapon yet and stays hidden until its user activates it; SetWeapon
        // doesn't do that.
        row.Active = false;
        return row.Add(view);
    }

    /// <param name="owned">The player has it already: it can't be bought again.</param>
    public void SetWeapon(WeaponParameters weapon, bool owned, bool selectable, bool showsPrice)
    {
        (isOwned, isSelectable) = (owned, selectable);
        // An owned weapon keeps the full colour though it can't be bought. Only one that is
        // neither owned nor selectable turns faint.
        Color color = selectable || owned ? Colors.Text : Colors.TextFaint.WithAlpha(0.7f);
        icon.Sprite = weapon.Sprites.Icon;
        nameText.Value = weapon.ShownName;
        cost.Value = MoneyFormat.MoneyText(weapon.Cost);
        icon.Color = nameText.Color = cost.Color = color;
        // The price goes away for an owned weapon even where prices are shown, and the check mark
        // takes over.
        cost.Owner.Active = showsPrice && !owned;
        check.Active = edge.Enabled = owned;
        ShowGround();
    }

    /// <summary>While the number keys choose among the weapons.</summary>
    public void SetKeyVisible(bool visible) => key.Active = visible;

    /// <summary>Buys the weapon if that is possible.</summary>
    public void Choose()
    {
        // Returns before the sound, so a refused choice is silent as well as without effect.
        if (!isSelectable || isOwned)
            return;
        AudioManager.Instance.PlayClick();
        Clicked?.Invoke();
    }

    void IPointerEnter.OnPointerEnter(PointerData pointer)
    {
        isUnderPointer = true;
        ShowGround();
        // Comes for weapons that can't be bought too, so that their details can still be read.
        Pointed?.Invoke();
    }

    void IPointerExit.OnPointerExit(PointerData pointer)
    {
        isUnderPointer = false;
        ShowGround();
    }

    void IPointerClick.OnPointerClick(PointerData pointer) => Choose();

    /// <summary>
    /// Ownership wins over the pointer: an owned row doesn't light up, while others go from 0.08 to
    /// 0.26.
    /// </summary>
    void ShowGround() => ground.Color = isOwned ? Colors.Own : Colors.Raised.WithAlpha(isUnderPointer ? 0.26f : 0.08f);
}
