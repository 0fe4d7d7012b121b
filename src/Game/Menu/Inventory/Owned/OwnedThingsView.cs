using Quorvane.Engine;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The things that the player owns, page by page. A click opens a menu beside it.</summary>
public sealed class OwnedThingsView : SlideView<InventoryItemView, InventoryItem>
{
    InventoryItem[] shown = [];

    public InventoryActionPopupMenu? Menu { get; set; }

    public override void SetItems(IEnumerable<InventoryItem> newItems)
    {
        shown = [.. newItems];
        base.SetItems(shown);
    }

    /// <summary>
    /// Something has changed. As long as nothing came or went, all stays at its place: the cell that was clicked must not jump away because
    /// it isn't new any more.
    /// </summary>
    public void Follow(IReadOnlyList<InventoryItem> owned)
    {
        Dictionary<int, InventoryItem> byId = owned.ToDictionary(thing => thing.Id);
        shown = owned.Count == shown.Length && Array.TrueForAll(shown, thing => byId.ContainsKey(thing.Id))
            ? [.. shown.Select(thing => byId[thing.Id])]
            : [.. owned.InOrder()];
        ReplaceItems(shown);
    }

    protected override void BindItem(InventoryItemView view, InventoryItem item)
    {
        view.SetDefinition(item.Definition!);
        view.SetEquipped(item.IsEquipped());
        view.SetNew(item.IsNew());
    }

    protected override void OnItemClicked(InventoryItemView view, InventoryItem item, PointerData pointer)
    {
        Menu!.ShowForItem(item, pointer.Position);
        InventoryManager.Instance.MarkSeen(item);
    }
}
