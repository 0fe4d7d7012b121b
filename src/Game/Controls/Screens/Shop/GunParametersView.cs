using System.Collections.Immutable;
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>What a gun can do, as bars: the best gun of the match fills each of them.</summary>
public sealed class GunParametersView : View
{
    static readonly ImmutableArray<Statistic> Statistics =
    [
        new(static () => LocalizedTerms.GunParameters.Damage, static gun => gun.Damage.ChestAndArmsDamage, "{0}"),
        new(static () => LocalizedTerms.GunParameters.FireRate, static gun => gun.FireRate, ""),
        new(static () => LocalizedTerms.GunParameters.RecoilControl, static gun => gun.RecoilControl, ""),
        new(static () => LocalizedTerms.GunParameters.AccurateRange, static gun => gun.AccurateRange, "{0} m"),
        new(static () => LocalizedTerms.GunParameters.MovementRate, static gun => gun.MovementRate, "{0}"),
        new(static () => LocalizedTerms.GunParameters.ArmorPenetration, static gun => gun.ArmorPenetration, "{0}"),
        new(static () => LocalizedTerms.GunParameters.PenetrationPower, static gun => gun.PenetrationPower, "{0}"),
    ];

    readonly float[] maxima = new float[Statistics.Length];
    readonly Image[] bars = new Image[Statistics.Length];
    readonly Text[] values = new Text[Statistics.Length];
    Text ammunition = null!;

    public static GunParametersView Add(SceneObject parent, Rectangle place)
    {
        TextStyle valueStyle = TextStyles.Small with { Weight = FontWeight.SemiBold, EvenDigits = true };
        SceneObject list = parent.AddElement("Statistics", place);
        list.Add(new VerticalLayout());
        var view = new GunParametersView();
        SceneObject first = AddRow(25);
        first.AddText("Name", Rectangle.Sized(0, 18, grow: 1), static () => LocalizedTerms.GunParameters.Ammunition, TextStyles.Small, Colors.TextSoft);
        view.ammunition = first.AddText("Value", Rectangle.Fitted(), "", valueStyle);
        for (int i = 0; i < Statistics.Length; i++)
        {
            SceneObject row = AddRow(23);
            row.AddText("Name", Rectangle.Sized(116, 18), Statistics[i].Name, TextStyles.Small, Colors.TextSoft).Overflow = TextOverflow.Dots;
            SceneObject way = row.AddImage("Bar", Rectangle.Sized(0, 6, grow: 1), null, Colors.Gauge).Owner;
            view.bars[i] = way.AddImage("Value", Rectangle.Fill(), null, Colors.Text);
            view.bars[i].Fill = FillMode.FromLeft;
            view.values[i] = row.AddText("Value", Rectangle.Sized(42, 18), "", valueStyle, null, Corner.Right);
        }

        return list.Add(view);

        SceneObject AddRow(float height)
        {
            SceneObject row = list.AddElement("Row", Rectangle.Sized(0, height));
            row.Add(new HorizontalLayout { Spacing = 10, Alignment = Corner.Left, Stretch = false });
            return row;
        }
    }

    /// <summary>Raises the scale to the best of these guns.</summary>
    public void SetScale(IEnumerable<GunParameters> guns)
    {
        foreach (GunParameters gun in guns)
        {
            for (int i = 0; i < Statistics.Length; i++)
                maxima[i] = Math.Max(maxima[i], Statistics[i].Read(gun));
        }
    }

    public void ShowGun(GunParameters gun)
    {
        Show();
        ammunition.Value = string.Create(CultureInfo.InvariantCulture, $"{gun.Ammunition.MagazineCapacity} / {gun.Ammunition.Capacity}");
        for (int i = 0; i < Statistics.Length; i++)
        {
            float value = Statistics[i].Read(gun);
            bars[i].FillAmount = maxima[i] > 0 ? value / maxima[i] : 0;
            values[i].Value = string.Format(CultureInfo.InvariantCulture, Statistics[i].Format, value);
        }
    }

    /// <param name="Format">Of the value beside the bar; empty for none.</param>
    sealed record Statistic(Func<string> Name, Func<GunParameters, float> Read, string Format);
}
