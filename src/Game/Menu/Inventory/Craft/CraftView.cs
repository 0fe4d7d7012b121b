/*
 * Binds each candidate to an item view, whose equipped mark stands for the selection here while
 * the note tells what is worn.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The candidates, page by page. A click puts one in or takes it out.</summary>
sealed class CraftView : SlideView<InventoryItemView, CraftSlot>
{
    public Action<CraftSlot>? Toggled { get; set; }

    protected override void BindItem(InventoryItemView view, CraftSlot item)
    {
        view.SetDefinition(item.Item.Definition!);
        view.SetEquipped(item.IsSelected);
        view.NoteText!.Value = item.Item.IsEquipped() ? LocalizedTerms.Inventory.WornNote : "";
        view.NoteText.Color = Colors.Accent;
    }

    protected override void OnItemClicked(InventoryItemView view, CraftSlot item, PointerData pointer)
    {
        Toggled!(item);
        // Toggled has run by now, so this shows the selection as its handler left it.
        BindItem(view, item);
    }
}
