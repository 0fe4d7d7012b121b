using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The five medals of those who helped, over the whole screen. Each stands for all below it.</summary>
public sealed class MedalsController : TabController<MedalsController>
{
    const int Bronze = 100, Brilliant = 104;

    readonly List<MedalItemView> row = [];
    Text kind = null!;
    Text title = null!;
    Image picture = null!;
    Text hint = null!;
    CloseButton close = null!;
    int highestOwned;

    public override bool IsOverlay => true;

    public int Selected { get; private set; } = Bronze;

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
        screen.close = item.AddWayBack();

        SceneObject line = item.AddElement("Medals", Rectangle.At(Corner.Bottom, 0, 32, (5 * MedalItemView.Width) + (4 * Space.Medium), MedalItemView.Height));
        line.Add(new HorizontalLayout { Spacing = Space.Medium });
        line.Add(new ShrinkToFit((5 * (MedalItemView.Width + Space.Medium)) + Space.Screen));
        for (int id = Bronze; id <= Brilliant; id++)
        {
            int medal = id;
            screen.row.Add(MedalItemView.Add(line, () => screen.Select(medal)));
        }

        return screen;
    }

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
        highestOwned = InventoryManager.Instance.Items.Select(static thing => thing.Definition!.Id).Where(static id => id is >= Bronze and <= Brilliant).DefaultIfEmpty().Max();
        Select(Math.Clamp(highestOwned + 1, Bronze, Brilliant));
    }

    protected override void OnHide()
    {
    }

    void Refresh()
    {
        for (int i = 0; i < row.Count; i++)
        {
            int medal = Bronze + i;
            if (ZurInventory.Definitions.TryGetValue(medal, out InventoryItemDefinition? known))
                row[i].SetMedal(known);
            row[i].SetState(medal <= highestOwned, medal == Math.Max(highestOwned + 1, Bronze), medal == Selected);
        }

        kind.Value = LocalizedTerms.Things.AssistanceMedal;
        title.Value = LevelName(Selected);
        picture.Sprite = ZurInventory.Definitions.TryGetValue(Selected, out InventoryItemDefinition? shown) ? ItemLook.FindLargePicture(shown) : null;
        picture.Enabled = picture.Sprite != null;
        hint.Value = Selected > Math.Max(highestOwned + 1, Bronze) ? LocalizedTerms.Medals.Unavailable.With(LevelName(Selected - 1)) : "";
    }
}
