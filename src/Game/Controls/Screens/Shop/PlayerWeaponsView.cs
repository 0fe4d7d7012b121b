/*
 * Shows the strip at the bottom of the shop: up to five carried weapons and, on the right, the
 * player's money. Add builds five entries once; SetWeapons fills as many as there are weapons and
 * hides the rest. WeaponBuyView calls it and SetMoney in its Refresh, and shows or hides the money
 * through SetMoneyVisible.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>What the player carries, and their money where weapons cost some.</summary>
public sealed class PlayerWeaponsView : View
{
    /// <summary>
    /// A sixth weapon isn't shown: SetWeapons goes only through these entries.
    /// </summary>
    const int MostWeapons = 5;

    static readonly Color PlainGlow = Colors.Raised.WithAlpha(0.18f);

    readonly (SceneObject Place, Image Line, Image Glow, Text Name)[] entries = new (SceneObject, Image, Image, Text)[MostWeapons];
    SceneObject moneyPanel = null!;
    Text money = null!;

    public static PlayerWeaponsView Add(SceneObject parent, Rectangle place)
    {
        // As wide as the details above it in WeaponBuyView, so that both stand flush.
        const float moneyWidth = 412;
        SceneObject strip = parent.AddElement("Carried", place);
        // Leaves the money its room even while its panel is hidden, so the weapons don't move when
        // it appears.
        SceneObject list = strip.AddElement("Weapons", Rectangle.Fill(new Edges(0, 0, moneyWidth + Space.Medium, 0)));
        list.Add(new HorizontalLayout { Spacing = Space.Tight });
        var view = new PlayerWeaponsView();
        for (int i = 0; i < MostWeapons; i++)
        {
            SceneObject entry = list.AddImage("Weapon", Rectangle.Sized(0, 0, grow: 1), Shapes.Control, Colors.Raised.WithAlpha(0.07f)).Owner;
            Image glow = entry.AddImage("Glow", Rectangle.At(Corner.Top, 0, 5, 136, 51), null, PlainGlow);
            Image line = entry.AddImage("Line", Rectangle.At(Corner.Top, 0, 6, 127, 48), null, Colors.Text);
            line.KeepProportions = glow.KeepProportions = true;
            Text name = entry.AddText("Name", Rectangle.At(Corner.BottomLeft, 12, 6, 130, 16), "", TextStyles.Small with { Size = 12 }, Colors.TextSoft);
            view.entries[i] = (entry, line, glow, name);
        }

        SceneObject moneyPanel = strip.AddImage("Money", Rectangle.Along(Side.Right, moneyWidth), Shapes.Panel, Colors.Accent.WithAlpha(0.12f)).Owner;
        moneyPanel.AddText("Caption", Rectangle.Fill(new Edges(20, 0)), static () => LocalizedTerms.WeaponBuy.Money, TextStyles.Small, Colors.TextSoft);
        view.money = moneyPanel.AddText("Amount", Rectangle.Fill(new Edges(20, 0)), "", TextStyles.HudLarge, Colors.Accent, Corner.Right);
        view.moneyPanel = moneyPanel;
        // Stays hidden until SetMoneyVisible asks for it. SetMoney writes the amount meanwhile all
        // the same.
        moneyPanel.Active = false;
        return strip.Add(view);
    }

    /// <param name="skinOf">The look in which each is carried: it glows in the colour of its rarity.</param>
    public void SetWeapons(IReadOnlyList<WeaponParameters> weapons, Func<WeaponId, int> skinOf)
    {
        for (int i = 0; i < MostWeapons; i++)
        {
            var (place, line, glow, name) = entries[i];
            place.Active = i < weapons.Count;
            // The entry is hidden by now, and there is no weapon to read at this index.
            if (i >= weapons.Count)
                continue;
            line.Sprite = weapons[i].Sprites.Line;
            glow.Sprite = weapons[i].Sprites.Glow;
            // A look that FindSkin doesn't find counts as one without rarity, and both get the
            // plain glow.
            ItemRarity rarity = InventoryManager.Instance.FindSkin(skinOf(weapons[i].Id))?.GetRarity() ?? ItemRarity.None;
            glow.Color = rarity == ItemRarity.None ? PlainGlow : rarity.GetColor().WithAlpha(0.8f);
            name.Value = weapons[i].ShownName;
        }
    }

    public void SetMoney(int amount) => money.Value = MoneyFormat.MoneyText(amount);

    public void SetMoneyVisible(bool visible) => moneyPanel.Active = visible;
}
