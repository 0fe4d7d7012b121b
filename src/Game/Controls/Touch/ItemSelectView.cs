/*
 * Draws the fan of weapon plates that opens while a finger chooses a weapon. Add builds everything
 * once and leaves it hidden; at each opening SetWeapons fills the plates from the carried weapons,
 * and HighlightItem then moves the accent as the finger slides. Items have the numbers that
 * ItemSelectArea reports: 0 is reloading in the middle, and the plate at index i is item i + 1.
 */
using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>The carried weapons in a fan around the weapon in the dock, where the finger comes down, with reloading in the middle.</summary>
public sealed class ItemSelectView : View
{
    /// <summary>
    /// Middles of the fan from left to right, in the order of the sectors in ItemSelectArea;
    /// reordering them would light a plate away from the finger.
    /// </summary>
    static readonly ImmutableArray<Vector2> Places = [new(-190, 30), new(-96, 118), new(96, 118), new(190, 30)];

    readonly Item[] items = new Item[Places.Length];
    Image reload = null!;

    public static ItemSelectView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Weapons", Rectangle.At(Corner.Bottom, 130, 0, 560, 260));
        var view = new ItemSelectView();
        SceneObject middle = root.AddImage("Reload", Rectangle.At(Corner.Bottom, 0, 70, 64, 64), RoundedShape.Pill, Colors.Dock).Owner;
        view.reload = middle.AddImage("Icon", Rectangle.At(Corner.Center, 0, 0, 30, 30), Icons.Refresh, Colors.Text);
        // Places count from the middle of the reload button, which lies at 70 + 64 / 2 = 102 above
        // the lower edge.
        for (int i = 0; i < Places.Length; i++)
            view.items[i] = new Item(root, Places[i] + new Vector2(0, 102));
        root.Add(new OpeningMotion());
        root.Active = false;
        return root.Add(view);
    }

    /// <param name="carried">For each slot from 1 on its weapon, or null.</param>
    public void SetWeapons(ReadOnlySpan<WeaponController?> carried)
    {
        // Plates beyond the end of the span are emptied too, so none keeps a weapon from an
        // earlier opening.
        for (int i = 0; i < items.Length; i++)
            items[i].SetWeapon(i < carried.Length ? carried[i] : null);
        HighlightItem(ItemSelectArea.Middle);
    }

    public void HighlightItem(int item)
    {
        reload.Color = item == ItemSelectArea.Middle ? Colors.Accent : Colors.Text;
        // Item 0 matches no plate, so choosing the middle clears them all.
        for (int i = 0; i < items.Length; i++)
            items[i].SetSelected(i + 1 == item);
    }

    sealed class Item
    {
        readonly Image plate;
        readonly Image edge;
        readonly Image icon;
        readonly Text rounds;

        public Item(SceneObject parent, Vector2 place)
        {
            plate = parent.AddImage("Weapon", Rectangle.At(Corner.Bottom, place.X, place.Y - 40, 150, 72), Shapes.Panel, Colors.Dock);
            edge = plate.Owner.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, outline: 2), Colors.Accent);
            icon = plate.Owner.AddImage("Icon", Rectangle.At(Corner.Top, 0, 6, 112, 40), null, Colors.Text);
            icon.KeepProportions = true;
            rounds = plate.Owner.AddText("Rounds", Rectangle.At(Corner.Bottom, 0, 5, 130, 18), "", TextStyles.Small with { EvenDigits = true }, Colors.TextSoft, Corner.Center);
        }

        public void SetWeapon(WeaponController? weapon)
        {
            // An empty slot hides its whole plate; the old icon and rounds may stay, because the
            // next weapon overwrites both.
            plate.Owner.Active = weapon != null;
            if (weapon == null)
                return;
            icon.Sprite = weapon.Parameters.Sprites.Icon;
            rounds.Value = weapon is GunController gun ? $"{gun.MagazineAmmo} / {gun.ReserveAmmo}" : "";
        }

        public void SetSelected(bool selected)
        {
            edge.Enabled = selected;
            plate.Color = Colors.Dock.WithAlpha(selected ? 0.95f : 0.7f);
        }
    }
}
