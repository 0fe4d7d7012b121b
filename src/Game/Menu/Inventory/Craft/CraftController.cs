/*
 * Lets the player choose things of one rarity and trade them for another one. Show collects the
 * candidates and opens the screen; OnShow then gives the same slots to the grid and the panel. A
 * click in the grid comes back through Toggle, which changes the slot and has the panel drawn
 * again. The panel's button leads to AskAndCraft, which asks first if something dear is chosen,
 * and on to Craft.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Ten things become a better one.</summary>
public sealed class CraftController : TabController<CraftController>, IConfirmHandler
{
    /// <summary>
    /// The dialog's answer is compared with this button, so the one that is passed and the one that
    /// is compared must be the same.
    /// </summary>
    static readonly DialogButton CraftButton = new(static () => LocalizedTerms.Inventory.Craft) { IsLoss = true };

    /// <summary>
    /// Grid and panel work on these same slot objects. The array itself also marks one showing of
    /// the screen: Show makes a new one each time, and Leave compares it.
    /// </summary>
    CraftSlot[] slots = [];
    CraftView grid = null!;
    CraftPanel panel = null!;
    CloseButton close = null!;
    /// <summary>
    /// While set, the selection cannot change and the close button does nothing.
    /// </summary>
    bool isCrafting;

    public override bool IsOverlay => true;

    public static CraftController Add(SceneObject parent)
    {
        CraftController screen = parent.AddScreen(new CraftController());
        SceneObject item = screen.Owner;
        item.AddImage("Shade", Rectangle.Fill(), null, Colors.Shade.WithAlpha(0.84f)).TakesPointer = true;
        item.AddText("Title", Rectangle.At(Corner.TopLeft, Space.MenuLeft, 20, 500, 44), static () => LocalizedTerms.Inventory.Craft, TextStyles.Screen);
        screen.close = item.AddEscape("Close", Rectangle.At(Corner.TopRight, Space.Screen, 31, 0, 0));
        screen.grid = new CraftView();
        // Keeps the right side free for the panel, with the same space on both sides of it.
        item.AddThingsGrid("Things", screen.grid, Rectangle.Fill(new Edges(Space.MenuLeft, Space.Screen, CraftPanel.Width + (2 * Space.Screen), Space.MenuTop)));
        screen.grid.LayoutGroup!.Alignment = Corner.TopLeft;
        screen.panel = CraftPanel.Add(item);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        grid.Initialize();
        grid.Toggled = Toggle;
        panel.Craft.Clicked += AskAndCraft;
        close.CloseAction = CloseUnlessCrafting;
    }

    /// <summary>The thing is the first of the ten; all others of its rarity can follow.</summary>
    public void Show(InventoryItem first)
    {
        ArgumentNullException.ThrowIfNull(first);
        ItemRarity rarity = first.Definition!.GetRarity();
        // The first thing stays in front even if it is dear, and is left out of the search by its
        // id so that it does not come twice. The others follow with the dear ones last, otherwise
        // in the order of the inventory.
        slots =
        [
            new CraftSlot(first) { IsSelected = true },
            .. InventoryManager.Instance.Items.Where(thing => thing.Id != first.Id && thing.Definition!.GetRarity() == rarity)
                .Select(static thing => new CraftSlot(thing)).OrderBy(static slot => slot.IsDear),
        ];
        Open();
    }

    void IConfirmHandler.OnConfirm() => panel.Craft.Press();

    protected override void OnShow()
    {
        grid.SetItems(slots);
        panel.Show(slots);
    }

    /// <summary>
    /// A craft that is still running then no longer finds its own slots, and Leave does nothing.
    /// </summary>
    protected override void OnHide() => slots = [];

    void CloseUnlessCrafting()
    {
        if (!isCrafting)
            Close();
    }

    void Toggle(CraftSlot slot)
    {
        // Something chosen can be taken out at any time before crafting. Once the full number is
        // chosen, a click on another thing is ignored until one is taken out.
        if (isCrafting || (!slot.IsSelected && slots.Count(static other => other.IsSelected) == FoxieTypes.ThingsForCraft))
            return;
        slot.IsSelected = !slot.IsSelected;
        panel.Show(slots);
    }

    void AskAndCraft()
    {
        // Taken before the question is asked, so that exactly the things named there are crafted.
        CraftSlot[] chosen = [.. slots.Where(static slot => slot.IsSelected)];
        string[] dear = [.. chosen.Where(static slot => slot.IsDear).Select(static slot => slot.Item.Definition!.ShownName())];
        if (dear.Length == 0)
        {
            Craft(chosen).Forget();
            return;
        }

        Dialogs.CreateConfirm(LocalizedTerms.Inventory.CraftWornTitle, LocalizedTerms.Inventory.CraftWornText.With(string.Join(", ", dear)), CraftButton)
            .ShowWithCallback(answer =>
            {
                if (answer == CraftButton)
                    Craft(chosen).Forget();
            });
    }

    async Task Craft(CraftSlot[] chosen)
    {
        isCrafting = true;
        CraftSlot[] candidates = slots;
        try
        {
            // The request starts before the flight, so the wait is partly covered by it. The
            // answer is looked at only afterwards: a quick one does not cut the flight short, and
            // a failure is shown once it has ended.
            Task<InventoryItem> crafting = InventoryManager.Instance.CraftItems([.. chosen.Select(static slot => slot.Item)]);
            await panel.PlayFlight();
            InventoryItemDefinition made = (await crafting).Definition!;
            // Reported before the check below, so it counts even when the screen is gone by now.
            AnalyticsReporter.ReportCraft(made);
            if (!this.Exists())
                return;
            Leave(candidates);
            InspectController.Instance?.ShowWon(made);
        }
        catch (FoxieException failure)
        {
            if (!this.Exists())
                return;
            Leave(candidates);
            Dialogs.ShowError(LocalizedTerms.Inventory.CraftFailed, ServiceErrorPresenter.TextOf(failure));
        }
        finally
        {
            // Reached on each way out, also by the early returns; otherwise the screen would stay
            // locked.
            isCrafting = false;
        }
    }

    /// <summary>The player may have gone elsewhere meanwhile, and closed this screen, or opened it again for something else.</summary>
    void Leave(CraftSlot[] candidates)
    {
        // Compares the arrays themselves, not what is in them: the same things shown a second time
        // are another showing, which must stay open.
        if (IsOpen && slots == candidates)
            Close();
    }
}
