using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>The rounds in the magazine, and those in reserve. While a magazine is changed, light rises behind the number.</summary>
public sealed class AmmoView : View
{
    const float TileHeight = 44;

    /// <summary>The light rises in so many steps: each of them paints the HUD anew.</summary>
    const int Steps = 22;

    /// <summary>A change that ends sooner was broken off. A slow frame may pass over the last steps.</summary>
    const int LeastStepsToArrive = Steps - 4;

    Image magazineTile = null!;
    Image change = null!;
    Pulse arrival = null!;
    int step = -1;
    bool isCritical;
    Text magazine = null!;
    Text reserve = null!;

    public static AmmoView Add(SceneObject dock)
    {
        SceneObject field = dock.AddElement("Ammo", new Rectangle { FitWidth = true });
        field.Add(new HorizontalLayout { Spacing = 6, Padding = new Edges(0, 0, 14, 0), Alignment = Corner.Center, Stretch = false });
        Image tile = field.AddImage("Magazine", Rectangle.Sized(62, TileHeight), Shapes.Control, Color.Clear);
        Image change = tile.Owner.AddImage("Change", Rectangle.Along(Side.Bottom, 0), Shapes.Control, Colors.Text.WithAlpha(0.3f));
        Text magazine = tile.Owner.AddText("Rounds", Rectangle.Fill(), "", TextStyles.HudLarge, null, Corner.Center);
        return field.Add(new AmmoView
        {
            magazineTile = tile,
            change = change,
            magazine = magazine,
            arrival = magazine.Owner.Add(new Pulse()),
            reserve = field.AddText("Reserve", new Rectangle { FitWidth = true, Height = 32 }, "", TextStyles.HudMedium with { Size = 20, Weight = FontWeight.Medium }, Colors.TextSoft, Corner.Bottom),
        });
    }

    public void SetMagazineAmmo(short rounds) => magazine.Write(rounds);

    public void SetReserveAmmo(short rounds) => reserve.Write(rounds);

    /// <param name="share">How near the next magazine is to being in. Null while none is changed.</param>
    public void SetMagazineChange(float? share)
    {
        int reached = share is { } done ? (int)(done * Steps) : -1;
        if (reached == step)
            return;
        if (reached < 0 && step >= LeastStepsToArrive)
            arrival.Scale(1.3f, 1, 0.25f, Motion.Pop);
        step = reached;
        change.Rectangle.Height = TileHeight * Math.Max(0, reached) / Steps;
        PaintTile();
    }

    /// <summary>Few rounds are left: their number stands on red.</summary>
    public void SetMagazineCritical(bool critical)
    {
        isCritical = critical;
        PaintTile();
    }

    /// <summary>The next rounds are on their way then, and white on red and light was hard to read.</summary>
    void PaintTile() => magazineTile.Color = isCritical && step < 0 ? Colors.Danger : Color.Clear;
}
