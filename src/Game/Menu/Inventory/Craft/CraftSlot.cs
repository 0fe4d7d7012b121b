using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>A thing that could be crafted with others.</summary>
sealed class CraftSlot(InventoryItem item)
{
    public InventoryItem Item => item;

    public bool IsSelected { get; set; }

    /// <summary>The player would miss it: it is worn, or a medal, which isn't found in cases.</summary>
    public bool IsDear => item.IsEquipped() || ItemKinds.IsBadgeId(item.Definition!.Id);
}
