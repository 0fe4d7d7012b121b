/*
 * Shows the player's things in a grid, with a menu of actions for the one clicked. Add builds the
 * screen, and Init then sets up the grid. While the screen is shown, both inventory events only
 * raise isStale; the next Update hands the current items to the grid.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What the player owns.</summary>
public sealed class InventoryTabController : TabController<InventoryTabController>
{
    OwnedThingsView grid = null!;
    bool isStale;

    public static InventoryTabController Add(SceneObject parent)
    {
        InventoryTabController screen = parent.AddScreen(new InventoryTabController());
        SceneObject item = screen.Owner;
        item.AddShadeAtLeft(0.84f);
        screen.grid = new OwnedThingsView { Menu = item.AddPopupMenu("Actions", new InventoryActionPopupMenu(), 212) };
        item.AddThingsGrid("Things", screen.grid);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        grid.Initialize();
    }

    /// <summary>Several changes come at once, and are shown once.</summary>
    public override void Update(float seconds)
    {
        if (!isStale)
            return;
        // Lowered before the grid follows, so that a change noted during that call isn't lost but
        // leads to another pass.
        isStale = false;
        grid.Follow(InventoryManager.Instance.Items);
    }

    protected override void OnShow()
    {
        InventoryManager.Instance.ItemsChanged.Add(NoteChange);
        InventoryManager.Instance.ItemStatesChanged.Add(NoteChange);
        grid.EmptyText = LocalizedTerms.Inventory.NothingOwned;
        // Showing sorts afresh, whereas Follow keeps the places as long as nothing came or went.
        grid.SetItems(InventoryManager.Instance.Items.InOrder());
    }

    protected override void OnHide()
    {
        if (!InventoryManager.IsCreated)
            return;   // the scene goes
        InventoryManager.Instance.ItemsChanged.Remove(NoteChange);
        InventoryManager.Instance.ItemStatesChanged.Remove(NoteChange);
    }

    void NoteChange() => isStale = true;
}
