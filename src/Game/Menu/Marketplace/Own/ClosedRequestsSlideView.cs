using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>What the player has sold or bought, one below the other. A click opens a menu beside it.</summary>
public sealed class ClosedRequestsSlideView : PagingSlideView<ClosedRequestItemView, ClosedMarketplaceRequest>
{
    public MarketplaceActionPopupMenu? Menu { get; set; }

    public override void Initialize()
    {
        TakeWidth();
        base.Initialize();
    }

    public override void LateUpdate(float seconds)
    {
        TakeWidth();
        base.LateUpdate(seconds);
    }

    protected override void BindItem(ClosedRequestItemView view, ClosedMarketplaceRequest item) => view.Bind(item);

    protected override void OnItemClicked(ClosedRequestItemView view, ClosedMarketplaceRequest item, PointerData pointer) => Menu!.ShowFor(item, pointer.Position);

    protected override void UpdateCounter()
    {
        base.UpdateCounter();
        ItemsCounter!.Owner.Parent!.Active = HasNextPage || HasPreviousPage;
    }

    protected override int CountRowsThatFit()
    {
        int rows = base.CountRowsThatFit();
        LayoutGroup!.Padding = default;   // the first one stands where the first things of other grids do
        return rows;
    }

    void TakeWidth()
    {
        GridLayout grid = LayoutGroup!;
        Vector2 size = new(grid.Rectangle.Width, ClosedRequestItemView.Height);
        if (grid.CellSize != size)
            (grid.Columns, grid.CellSize) = (1, size);
    }
}
