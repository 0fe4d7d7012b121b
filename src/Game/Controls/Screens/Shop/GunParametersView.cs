/*
 * Draws a gun's figures as bars against the best gun of the match. Statistics lists the figures,
 * and maxima, bars, marks and values hold the parts of each under the same index. Add builds a row
 * for the ammunition and one for each figure. SetScale has to run before ShowGun, because a bar's
 * length is the value divided by the maximum found there. A second gun, the one in hand, appears
 * as a mark on each bar.
 */
using System.Collections.Immutable;
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>What a gun can do, as bars: the best gun of the match fills each of them.</summary>
public sealed class GunParametersView : View
{
    const float NameWidth = 156;

    /// <summary>
    /// The order sets that of the rows and of FiguresOf. The movement is a percentage of the full
    /// rate; the penetration power is divided by what 0.01 of wood costs, so it tells how many
    /// times the power covers that cost.
    /// </summary>
    static readonly ImmutableArray<Statistic> Statistics =
    [
        new(static () => LocalizedTerms.GunParameters.Damage, static gun => gun.Damage.ChestAndArmsDamage),
        new(static () => LocalizedTerms.GunParameters.FireRate, static gun => gun.FireRate),
        new(static () => LocalizedTerms.GunParameters.RecoilControl, static gun => gun.RecoilControl),
        new(static () => LocalizedTerms.GunParameters.AccurateRange, static gun => gun.AccurateRange),
        new(static () => LocalizedTerms.GunParameters.MovementRate, static gun => 100 * gun.MovementRate / MovementController.FullMovementRate),
        new(static () => LocalizedTerms.GunParameters.ArmorPenetration, static gun => gun.ArmorPenetration),
        new(static () => LocalizedTerms.GunParameters.PenetrationPower, static gun => gun.PenetrationPower / SurfacePenetration.PenetrationCost(SurfaceType.Wood, 0.01f)),
    ];

    /// <summary>
    /// Zero until SetScale. The values only rise: guns with 30 and 40 leave 40, and a later call
    /// with 35 keeps it.
    /// </summary>
    readonly float[] maxima = new float[Statistics.Length];
    readonly Image[] bars = new Image[Statistics.Length];
    readonly Image[] marks = new Image[Statistics.Length];
    readonly Text[] values = new Text[Statistics.Length];
    Text ammunition = null!;
    Text legend = null!;

    public static GunParametersView Add(SceneObject parent, Rectangle place)
    {
        TextStyle valueStyle = TextStyles.Small with { Weight = FontWeight.SemiBold, EvenDigits = true };
        SceneObject list = parent.AddElement("Statistics", place);
        list.Add(new VerticalLayout());
        var view = new GunParametersView();
        SceneObject first = AddRow(25);
        first.AddText("Name", Rectangle.Sized(NameWidth, 18), static () => LocalizedTerms.GunParameters.Ammunition, TextStyles.Small, Colors.TextSoft);
        view.legend = first.AddText("In hand", Rectangle.Sized(0, 18, grow: 1), "", TextStyles.Small, Colors.Accent);
        view.ammunition = first.AddText("Value", Rectangle.Fitted(), "", valueStyle);
        for (int i = 0; i < Statistics.Length; i++)
        {
            SceneObject row = AddRow(23);
            row.AddText("Name", Rectangle.Sized(NameWidth, 18), Statistics[i].Name, TextStyles.Small, Colors.TextSoft).Overflow = TextOverflow.Dots;
            SceneObject way = row.AddImage("Bar", Rectangle.Sized(0, 6, grow: 1), null, Colors.Gauge).Owner;
            view.bars[i] = way.AddImage("Value", Rectangle.Fill(), null, Colors.Text);
            // The picture covers the whole bar; ShowGun shortens it through FillAmount.
            view.bars[i].Fill = FillMode.FromLeft;
            view.marks[i] = way.AddImage("In hand", Rectangle.At(Corner.Left, 0, 0, 3, 14), null, Colors.Accent);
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

    /// <summary>What the bars show, in their order.</summary>
    public static float[] FiguresOf(GunParameters gun) => [.. Statistics.Select(figure => figure.Read(gun))];

    /// <summary>Raises the scale to the best of these guns.</summary>
    public void SetScale(IEnumerable<GunParameters> guns)
    {
        foreach (GunParameters gun in guns)
        {
            for (int i = 0; i < Statistics.Length; i++)
                maxima[i] = Math.Max(maxima[i], Statistics[i].Read(gun));
        }
    }

    /// <param name="inHand">Is marked on each bar, or null.</param>
    public void ShowGun(GunParameters gun, GunParameters? inHand)
    {
        // A comparison of a gun with itself would only mark the ends of its own bars, so it counts
        // as none.
        if (inHand == gun)
            inHand = null;
        // The stroke stands for the marks on the bars, which have the same colour.
        legend.Value = inHand == null ? "" : $"| {LocalizedTerms.GunParameters.InHand.With(inHand.ShownName)}";
        Show();
        ammunition.Value = string.Create(CultureInfo.InvariantCulture, $"{gun.Ammunition.MagazineCapacity} / {gun.Ammunition.Capacity}");
        for (int i = 0; i < Statistics.Length; i++)
        {
            float value = Statistics[i].Read(gun);
            // A damage of 30 against a best of 40 fills 0.75. A maximum of zero leaves the bar
            // empty instead of dividing by it.
            bars[i].FillAmount = maxima[i] > 0 ? value / maxima[i] : 0;
            // Only the number is rounded, halves to the even neighbour: 2.5 becomes 2. The bar
            // uses the exact value.
            values[i].Write((int)MathF.Round(value));
            marks[i].Enabled = inHand != null;
            // Both anchors at one point place the mark at its share of the bar's width, whatever
            // width the layout gives: 30 of 40 lies at three quarters.
            if (inHand != null)
                marks[i].Rectangle.AnchorMin = marks[i].Rectangle.AnchorMax = new(Statistics[i].Read(inHand) / maxima[i], 0.5f);
        }
    }

    /// <param name="Name">With the unit.</param>
    sealed record Statistic(Func<string> Name, Func<GunParameters, float> Read);
}
