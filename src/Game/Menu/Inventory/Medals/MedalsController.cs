/*
 * Shows the medals in a row and the selected one large above, with its progress, a button to claim
 * it or a line on its state. Add builds the scene once, with a card for each id from Bronze to
 * Brilliant. A click on a card, a changed profile and a finished claim end in Refresh, which
 * derives the display anew from the inventory, Selected and AssistanceMedals.FindWay. Only the
 * selection is remembered between two refreshes.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The five medals of those who help, over the whole screen.</summary>
public sealed class MedalsController : TabController<MedalsController>
{
    readonly List<MedalItemView> row = [];
    Text kind = null!;
    Text title = null!;
    Image picture = null!;
    Text hint = null!;
    SceneObject way = null!;
    Image done = null!;
    ButtonEx claim = null!;
    CloseButton close = null!;

    public override bool IsOverlay => true;

    public int Selected { get; private set; } = AssistanceMedals.Bronze;

    public static MedalsController Add(SceneObject parent)
    {
        MedalsController screen = parent.AddScreen(new MedalsController());
        SceneObject item = screen.Owner;
        item.AddFullGround(0x12303C).Color = CollectionColors.Origin.WithAlpha(0.8f);
        item.AddImage("Rays", Rectangle.At(Corner.Top, 0, -274, 1100, 1100), Assets.Load<PictureSprite>("pictures/interface/rays.png"), Color.White.WithAlpha(0.2f));
        screen.picture = item.AddImage("Medal", Rectangle.At(Corner.Top, 0, -14, 420, 420));
        (Image emblem, screen.kind, screen.title) = item.AddFullTitle();
        emblem.Sprite = Assets.Load<PictureSprite>("pictures/interface/collection_assistance.png");
        screen.hint = item.AddText("Hint", Rectangle.At(Corner.Top, 0, 446, 700, 28), "", TextStyles.Row, Colors.TextCalm, Corner.Center);
        Image way = item.AddImage("Way", Rectangle.At(Corner.Top, 0, 484, 400, 8), RoundedShape.Pill, Colors.Night);
        (screen.way, screen.done) = (way.Owner, way.Owner.AddImage("Done", Rectangle.Fill(), RoundedShape.Pill, Colors.Accent));
        screen.done.Fill = FillMode.FromLeft;
        // The button lies where hint and bar are. Refresh keeps them apart: a medal that can be
        // claimed has no bar and an empty hint.
        screen.claim = item.AddButton("Claim", Rectangle.At(Corner.Top, 0, 430, 280, 64), static () => LocalizedTerms.Medals.Claim, ButtonLook.Primary);
        screen.claim.Text!.Style = TextStyles.Button with { Size = 24, Weight = FontWeight.Bold };
        screen.claim.Clicked += () => screen.Claim().Forget();
        screen.close = item.AddWayBack();

        SceneObject line = item.AddElement("Medals", Rectangle.At(Corner.Bottom, 0, 32, (5 * MedalItemView.Width) + (4 * Space.Medium), MedalItemView.Height));
        line.Add(new HorizontalLayout { Spacing = Space.Medium });
        line.Add(new ShrinkToFit((5 * (MedalItemView.Width + Space.Medium)) + Space.Screen));
        for (int id = AssistanceMedals.Bronze; id <= AssistanceMedals.Brilliant; id++)
        {
            // Each handler needs its own copy: the closures would share the loop variable, which
            // stands at 105 when the loop is over.
            int medal = id;
            screen.row.Add(MedalItemView.Add(line, () => screen.Select(medal)));
        }

        return screen;
    }

    /// <summary>0 for who has none.</summary>
    public static int HighestOwnedMedal() =>
        InventoryManager.Instance.Items.Select(static thing => thing.Definition!.Id).Where(static id => id is >= AssistanceMedals.Bronze and <= AssistanceMedals.Brilliant).DefaultIfEmpty().Max();

    /// <summary>"Gold", in the player's language.</summary>
    public static string LevelName(int medal) => ItemNames.FindMedalLevel(medal) ?? throw new ArgumentOutOfRangeException(nameof(medal), medal, "There are five medals.");

    public override void Init()
    {
        base.Init();
        close.CloseAction = Close;
    }

    public void Select(int medal)
    {
        Selected = medal;
        Refresh();
    }

    protected override void OnShow()
    {
        // Starts at the medal to reach next, which is 100 for a player without one. Later profile
        // changes keep the selection.
        Select(AssistanceMedals.Next);
        FoxieVorn.Instance?.ProfileChanged.Add(Refresh);
    }

    protected override void OnHide() => FoxieVorn.Instance?.ProfileChanged.Remove(Refresh);

    /// <summary>The medal stays in sight, now as the player's own.</summary>
    async Task Claim()
    {
        // Ends early without services, without a medal in return, or when the screen went away
        // during the wait and must not be touched any more.
        if (FoxieVorn.Instance is not { } services || await UiTaskRunner.RunWithProgress(services.ClaimAssistanceMedal()) is not { } medal || !this.Exists())
            return;
        ThingSounds.PlayWon(medal.Definition!.GetRarity());
        Refresh();
    }

    void Refresh()
    {
        int owned = HighestOwnedMedal(), next = AssistanceMedals.Next;
        for (int i = 0; i < row.Count; i++)
        {
            int medal = AssistanceMedals.Bronze + i;
            if (ZurInventory.Definitions.TryGetValue(medal, out InventoryItemDefinition? known))
                row[i].SetMedal(known);
            // The highest owned medal counts for the lower ones too: with 102 owned, 100 and 101
            // also show as owned, and 103 is within reach.
            row[i].SetState(medal <= owned, medal == next, medal == Selected);
        }

        kind.Value = LocalizedTerms.Things.AssistanceMedal;
        title.Value = LevelName(Selected);
        picture.Sprite = ZurInventory.Definitions.TryGetValue(Selected, out InventoryItemDefinition? shown) ? ItemLook.FindLargePicture(shown) : null;
        picture.Enabled = picture.Sprite != null;

        (int assists, int needed) = Selected == next && AssistanceMedals.FindWay() is { } found ? found : default;
        // FindWay caps the assists at what is needed, so equality means enough. Without a way both
        // numbers are 0, which hides button and bar alike.
        claim.Owner.Active = needed > 0 && assists == needed;
        way.Active = assists < needed;
        // At 30 of 120 assists the bar is a quarter full. Asking for the active way first also
        // keeps a needed count of 0 out of the division.
        done.FillAmount = way.Active ? assists / (float)needed : 0;
        // A medal beyond the next one names its predecessor, so 103 points to 102. The empty text
        // remains for a next medal that can be claimed or whose requirement is unknown.
        hint.Value = way.Active ? LocalizedTerms.Medals.Assists.With(assists, needed)
            : Selected > next ? LocalizedTerms.Medals.Unavailable.With(LevelName(Selected - 1))
            : Selected <= owned ? LocalizedTerms.Medals.Owned
            : "";
    }
}
