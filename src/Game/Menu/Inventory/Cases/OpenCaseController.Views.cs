/*
 * Builds the case screen, fills it and moves its parts. What is seen at rest hangs under still,
 * while the band and its marker take its place during a roll; ShowRolling switches between the
 * two. ShowContainer and ShowContents read the container and its contents, so those must be set
 * before. When a case is opened, ShakeLid runs first and Roll then starts the band, both while
 * rolling is set.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

public sealed partial class OpenCaseController
{
    const float BandTop = 152;
    const float PictureSize = 476, BoxSize = 440;

    /// <summary>So far it reaches beyond the upper edge: pictures have air around them.</summary>
    const float PictureAbove = 8;
    const float Margin = 72;
    const float Gap = 8;

    /// <summary>
    /// Cell i shows contents[i]. The list grows to the longest contents shown so far and is not cut
    /// back; cells left over are hidden.
    /// </summary>
    readonly List<CaseContentView> cells = [];
    SceneObject screen = null!;
    SceneObject still = null!;
    SceneObject marker = null!;
    SceneObject inside = null!;
    Image glow = null!;
    Image emblem = null!;
    Text kind = null!;
    Text title = null!;
    Image picture = null!;
    Image lid = null!;
    ButtonEx main = null!;
    CloseButton close = null!;
    RouletteView roulette = null!;
    /// <summary>
    /// The width that the cells were last arranged for. Update compares it with the present one, so
    /// a resized window arranges them anew.
    /// </summary>
    float arrangedWidth;

    public static OpenCaseController Add(SceneObject parent)
    {
        OpenCaseController made = parent.AddScreen(new OpenCaseController());
        SceneObject all = made.screen = made.Owner.AddElement("Screen", Rectangle.Fill());
        made.glow = all.AddFullGround();
        (made.emblem, made.kind, made.title) = all.AddFullTitle();

        SceneObject still = made.still = all.AddElement("Still", Rectangle.Fill());
        still.AddImage("Rays", Rectangle.At(Corner.Top, 0, -190, 900, 900), Assets.Load<PictureSprite>("pictures/interface/rays.png"), Color.White.WithAlpha(0.14f));
        made.picture = still.AddImage("Case", Rectangle.At(Corner.Top, 0, -PictureAbove, PictureSize, PictureSize));
        // A child of the picture that fills it, so it takes on each size that ArrangeContents
        // gives the picture.
        made.lid = made.picture.Owner.AddImage("Lid", Rectangle.Fill());
        made.main = still.AddButton("Open", Rectangle.At(Corner.Top, 0, 432, 280, 64), " ", ButtonLook.Primary);
        made.main.Text!.Style = TextStyles.Heading with { Size = 24, Weight = FontWeight.Bold };
        made.close = still.AddWayBack();

        made.inside = all.AddElement("Inside", Rectangle.Along(Side.Bottom, 0, 32, Margin));
        made.inside.Add(new CanvasGroup());
        made.roulette = RouletteView.Add(all, BandTop);
        made.marker = all.AddMarker(BandTop);
        return made;
    }

    public override void Update(float seconds)
    {
        if (inside.Get<Rectangle>()!.Width != arrangedWidth)
            ArrangeContents();
    }

    void ShowContainer(InventoryItemDefinition opened)
    {
        (kind.Value, title.Value) = ItemNames.Split(opened);
        glow.Color = opened.GetColor().WithAlpha(0.6f);
        emblem.Sprite = ThingsParts.EmblemOf(opened);
        (Sprite? whole, Sprite? lidPart) = ItemLook.FindParts(opened);
        picture.Sprite = whole;
        lid.Sprite = lidPart;
        // Shake reads this too, to decide whether the lid or the whole picture moves.
        lid.Enabled = lidPart != null;
        // This switches the main button on. OnShow sets the button after this call, and so can
        // still turn it off for a case without contents.
        ShowRolling(false);
    }

    void ShowContents()
    {
        while (cells.Count < contents.Length)
        {
            // Each handler needs a number of its own; cells.Count would be read at the click, when
            // it has grown. The contents are looked up at the click, so a reused cell opens what
            // it shows now.
            int number = cells.Count;
            cells.Add(CaseContentView.Add(inside, Rectangle.At(Corner.BottomLeft, 0, 0, 0, 0), () => Inspect(number)));
        }

        for (int i = 0; i < cells.Count; i++)
        {
            cells[i].SetVisible(i < contents.Length);
            if (i < contents.Length)
                cells[i].SetDefinition(contents[i]);
        }

        ArrangeContents();
    }

    /// <summary>Two rows, whatever may be in it: the lower one is centred.</summary>
    void ArrangeContents()
    {
        const int fewest = 8;
        const float proportion = 135 / 78f;
        arrangedWidth = inside.Get<Rectangle>()!.Width;

        // The title stands beside the case, also on a narrow screen.
        float size = MathF.Min(container is { } box && ItemKinds.IsBoxId(box.Id) ? BoxSize : PictureSize, (arrangedWidth + (2 * Margin)) * 0.372f);
        // The factor takes hold on narrow screens: at a full width of 1200 the picture is about
        // 446 instead of 476.
        picture.Rectangle.SizeDelta = new Vector2(size);
        // Moves the top down by half of what the size lacks, so the middle stays at the same
        // height. A box of 440 lacks 36 and gets 8 - 18 = -10.
        picture.Rectangle.Position = new Vector2(0, PictureAbove - ((PictureSize - size) / 2));
        // Half the things, rounded up, fit in one row, so two rows are enough: 17 things make 9
        // columns. Below 17 there are 8 columns, and cells do not widen for a short list.
        int columns = Math.Max(fewest, (contents.Length + 1) / 2);
        float width = MathF.Floor((arrangedWidth - ((columns - 1) * Gap)) / columns);
        float height = MathF.Min(78, MathF.Round(width / proportion));
        for (int i = 0; i < contents.Length; i++)
        {
            // The last row may be shorter, and is centred by its own count. With 17 things in a
            // width of 1776, cells are 190 wide; the row of 9 starts at 1 and the row of 8 at 100.
            int row = i / columns, inRow = Math.Min(columns, contents.Length - (row * columns));
            int rows = (contents.Length + columns - 1) / columns;
            float left = (arrangedWidth - (inRow * (width + Gap)) + Gap) / 2;
            Rectangle place = cells[i].Rectangle;
            place.SizeDelta = new Vector2(width, height);
            // Positions count upwards from the bottom, so row 0 gets the highest place. A single
            // row lies at the bottom.
            place.Position = new Vector2(left + (i % columns * (width + Gap)), (rows - 1 - row) * (height + Gap));
        }
    }

    void Inspect(int number)
    {
        // The cells stay in view during a roll, only fainter, so a click on them has to be turned
        // away here.
        if (!IsRolling)
            InspectController.Instance?.Show(contents[number]);
    }

    void ShowRolling(bool isRolling)
    {
        still.Active = !isRolling;
        marker.Active = isRolling;
        inside.Get<CanvasGroup>()!.Alpha = isRolling ? 0.35f : 1;
        if (!isRolling)
            main.Interactable = true;
    }

    /// <summary>
    /// The strip is only for show: Spin repeats it until StopAt brings the real winner.
    /// </summary>
    void Roll()
    {
        ShowRolling(true);
        ThingSounds.PlayLid();
        roulette.Spin(CaseStrip.Draw(contents, World.Random));
    }

    /// <summary>Twice, while the request is on its way.</summary>
    async Task ShakeLid()
    {
        main.Interactable = false;
        ThingSounds.PlayShake();
        await CoroutineAwaiter.AwaitRoutine(Shake());
    }

    IEnumerator<Wait> Shake()
    {
        const int shakes = 2;
        const float height = 14, angle = 2.5f;
        // Without a lid of its own, the whole picture hops.
        Rectangle moved = lid.Enabled ? lid.Rectangle : picture.Rectangle;
        float rest = moved.Position.Y;
        for (float passed = 0; passed < Motion.Announce; passed += World.Clock.FrameTime)
        {
            // Runs from 0 to 2, and each whole number is one hop. At 0.5 the thing is 14 up and
            // turned by 2.5, at 1.5 just as high and turned by -2.5; the side changes at 1, where
            // height and turn are both 0.
            float part = passed / Motion.Announce * shakes;
            float up = MathF.Abs(MathF.Sin(part * MathF.PI));
            moved.Position = moved.Position with { Y = rest + (up * height) };
            moved.Rotation = up * ((int)part % 2 == 0 ? angle : -angle);
            yield return Wait.Frame;
            // Leaves the loop but not the method, so that a screen closed in the middle of a hop
            // still gets its picture back in place below.
            if (!this.Exists() || !IsRolling)
                break;
        }

        if (moved.Exists())
            (moved.Position, moved.Rotation) = (moved.Position with { Y = rest }, 0);
    }
}
