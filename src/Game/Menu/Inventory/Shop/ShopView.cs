/*
 * Lays the shop's cards out in one row of four, as wide as the layout group allows. ShareWidth
 * runs before the base method at the start and in each LateUpdate, so the base finds the current
 * cell size. Clicks go to Menu, which must be set before the first one.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Four wares side by side, as wide as the screen lets them be.</summary>
public sealed class ShopView : SlideView<ShopItemView, InventoryItemDefinition>
{
    public const float CardHeight = 564;

    const int Columns = 4;

    public InventoryActionPopupMenu? Menu { get; set; }

    public override void Initialize()
    {
        ShareWidth();
        base.Initialize();
    }

    public override void LateUpdate(float seconds)
    {
        ShareWidth();
        base.LateUpdate(seconds);
    }

    protected override void BindItem(ShopItemView view, InventoryItemDefinition item) => view.SetDefinition(item);

    protected override void OnItemClicked(ShopItemView view, InventoryItemDefinition item, PointerData pointer) => Menu!.ShowForDefinition(item, pointer.Position);

    protected override void UpdateCounter()
    {
        base.UpdateCounter();

        // One page needs no way to others: a code can be entered there.
        PaginationLayout!.Owner.Parent!.Active = ItemCount > PageSize;
    }

    protected override int CountRowsThatFit() => 1;

    void ShareWidth()
    {
        // Four cards have three gaps: a group 1000 wide with gaps of 20 would give (1000 - 60) / 4
        // = 235.
        float width = MathF.Floor((LayoutGroup!.Rectangle.Width - ((Columns - 1) * Space.Medium)) / Columns);
        if (LayoutGroup.CellSize.X != width)
            LayoutGroup.CellSize = new Vector2(width, CardHeight);
    }
}
