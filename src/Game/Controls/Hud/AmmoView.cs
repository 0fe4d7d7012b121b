using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>The rounds in the magazine, and those in reserve.</summary>
public sealed class AmmoView : View
{
    Image magazineTile = null!;
    Text magazine = null!;
    Text reserve = null!;

    public static AmmoView Add(SceneObject dock)
    {
        SceneObject field = dock.AddElement("Ammo", new Rectangle { FitWidth = true });
        field.Add(new HorizontalLayout { Spacing = 6, Padding = new Edges(0, 0, 14, 0), Alignment = Corner.Center, Stretch = false });
        Image tile = field.AddImage("Magazine", Rectangle.Sized(62, 44), Shapes.Control, Color.Clear);
        return field.Add(new AmmoView
        {
            magazineTile = tile,
            magazine = tile.Owner.AddText("Rounds", Rectangle.Fill(), "", TextStyles.HudLarge, null, Corner.Center),
            reserve = field.AddText("Reserve", new Rectangle { FitWidth = true, Height = 32 }, "", TextStyles.HudMedium with { Size = 20, Weight = FontWeight.Medium }, Colors.TextSoft, Corner.Bottom),
        });
    }

    public void SetMagazineAmmo(short rounds) => magazine.Write(rounds);

    public void SetReserveAmmo(short rounds) => reserve.Write(rounds);

    /// <summary>Few rounds are left: their number stands on red.</summary>
    public void SetMagazineCritical(bool critical) => magazineTile.Color = critical ? Colors.Danger : Color.Clear;
}
