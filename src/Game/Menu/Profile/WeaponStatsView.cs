/*
 * Shows one line in the list of weapons: place, icon, name, kills and accuracy over a bar that
 * compares the kills. Add makes an empty row, and WeaponsStatsView binds it to a weapon on every
 * refresh, so a row can change its weapon and Bind has to set everything that differs between
 * them.
 */
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Profile;

/// <summary>What the player has done with one weapon.</summary>
public sealed class WeaponStatsView : View
{
    Image bar = null!;
    Text number = null!;
    Image icon = null!;
    Text title = null!;
    Text kills = null!;
    Text accuracy = null!;

    public static WeaponStatsView Add(SceneObject parent, Rectangle place)
    {
        SceneObject row = parent.AddElement("Weapon", place);
        // Rounds the bar as well, which has no shape of its own.
        row.Add(new Mask { Radius = Shapes.ControlRadius });
        row.Add(new Image { Sprite = Shapes.Control, Color = PlayerGeneralStatsView.Ground, TakesPointer = false });
        // Added before the line, so that it lies behind the texts.
        Image bar = row.AddImage("Bar", Rectangle.Fill(), null, Colors.Line.WithAlpha(0.12f));
        bar.Fill = FillMode.FromLeft;
        SceneObject line = row.AddElement("Line", Rectangle.Fill(new Edges(10, 0, 14, 0)));
        line.Add(new HorizontalLayout { Spacing = 10, Alignment = Corner.Left, Stretch = false });
        // The name takes the width that the others leave and ends in dots when that is too little.
        // Kills are as wide as their number, so a longer one narrows the name.
        var view = new WeaponStatsView
        {
            bar = bar,
            number = line.AddText("Number", Rectangle.Sized(22, 20), "", TextStyles.Strong, Colors.TextFaint, Corner.Right),
            icon = line.AddImage("Icon", Rectangle.Sized(104, 39)),
            title = line.AddText("Name", Rectangle.Sized(0, 22, grow: 1), "", TextStyles.Tab),
            kills = line.AddText("Kills", Rectangle.Fitted(), "", new TextStyle(19, FontWeight.Bold, 1.2f, 0, EvenDigits: true)),
            accuracy = line.AddText("Accuracy", Rectangle.Sized(44, 20), "", TextStyles.Small with { Size = 14, EvenDigits = true }, Colors.TextSoft, Corner.Right),
        };
        view.icon.KeepProportions = true;
        view.title.Overflow = TextOverflow.Dots;
        return row.Add(view);
    }

    /// <param name="share">Of the kills with the best weapon.</param>
    public void Bind(int index, WeaponId weapon, float share)
    {
        WeaponParameters parameters = WeaponResources.LoadParameters(weapon);
        // The index counts from 0, the player from 1.
        number.Value = (index + 1).ToString(CultureInfo.InvariantCulture);
        icon.Sprite = parameters.Sprites.Icon;
        title.Value = parameters.ShownName;
        kills.Value = PlayerGeneralStatsView.FormatCount(PlayerStats.WeaponKills(weapon));
        accuracy.Value = PlayerGeneralStatsView.FormatPercent(PlayerStats.WeaponAccuracy(weapon));
        bar.FillAmount = share;
    }
}
