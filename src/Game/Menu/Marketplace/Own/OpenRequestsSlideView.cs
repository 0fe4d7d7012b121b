using Quorvane.Engine;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>What the player offers or asks for, page by page. A click opens a menu beside it.</summary>
public sealed class OpenRequestsSlideView : SlideView<OpenRequestItemView, MarketplaceRequest>
{
    public MarketplaceActionPopupMenu? Menu { get; set; }

    public override void Initialize()
    {
        LayoutGroup!.ShareWidth();
        base.Initialize();
    }

    public override void LateUpdate(float seconds)
    {
        LayoutGroup!.ShareWidth();
        base.LateUpdate(seconds);
    }

    protected override void BindItem(OpenRequestItemView view, MarketplaceRequest item) => view.Bind(item);

    protected override void OnItemClicked(OpenRequestItemView view, MarketplaceRequest item, PointerData pointer) => Menu!.ShowFor(item, pointer.Position);

    /// <summary>Whoever has one page needs no way to others.</summary>
    protected override void UpdateCounter()
    {
        base.UpdateCounter();
        ItemsCounter!.Owner.Parent!.Active = ItemCount > PageSize;
    }
}
