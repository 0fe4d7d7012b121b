using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>The offers of one kind of thing. What was sold meanwhile stays at its place, grey, until the list is loaded again.</summary>
public sealed class TradeSalesScrollView : PagingScrollView<TradeSaleItemView, OpenMarketplaceRequest>
{
    /// <summary>By the offer's id: how it ended.</summary>
    readonly Dictionary<string, ClosedMarketplaceRequest> closedSales = [];

    /// <summary>Offers that came while the first page was on its way, which has them or not.</summary>
    readonly List<OpenMarketplaceRequest> early = [];

    public Action<OpenMarketplaceRequest>? BuyAction { get; set; }

    public Action<OpenMarketplaceRequest>? CancelAction { get; set; }

    /// <summary>The one to buy next; null when the player could buy none.</summary>
    OpenMarketplaceRequest? Cheapest => Items.FirstOrDefault(offer => !offer.IsOwn() && !closedSales.ContainsKey(offer.Id));

    bool AwaitsFirstPage => Items.Count == 0 && !EndReached;

    public override void Reload()
    {
        closedSales.Clear();
        early.Clear();
        base.Reload();
    }

    public override void LateUpdate(float seconds)
    {
        base.LateUpdate(seconds);
        if (early.Count == 0 || AwaitsFirstPage)
            return;
        foreach (OpenMarketplaceRequest offer in early)
        {
            if (!closedSales.ContainsKey(offer.Id))
                Add(offer);
        }

        early.Clear();
    }

    /// <summary>Shows an offer that somebody has just made, if it belongs among those that are seen.</summary>
    public void Add(OpenMarketplaceRequest offer)
    {
        if (AwaitsFirstPage)
        {
            // Who asked anew for each would never see a list while many come.
            early.Add(offer);
            return;
        }

        if (SaleOrder.PlaceOf(offer, Items, EndReached) is not { } place)
            return;
        OpenMarketplaceRequest? cheapest = Cheapest;
        InsertItem(offer, place);
        RefreshCheapest(cheapest);
    }

    public void RecordClosed(ClosedMarketplaceRequest closed)
    {
        ArgumentNullException.ThrowIfNull(closed);
        OpenMarketplaceRequest? cheapest = Cheapest;
        closedSales[closed.Id] = closed;
        if (Items.FirstOrDefault(offer => offer.Id == closed.Id) is { } shown)
            RefreshItem(shown);
        RefreshCheapest(cheapest);
    }

    protected override void BindRow(RowSlot<TradeSaleItemView, OpenMarketplaceRequest> slot)
    {
        OpenMarketplaceRequest offer = slot.Data!;
        slot.RowView.BuyClicked = BuyAction;
        slot.RowView.CancelClicked = CancelAction;
        slot.RowView.Bind(offer, closedSales.GetValueOrDefault(offer.Id), offer == Cheapest);
    }

    protected override void OnRowClicked(RowSlot<TradeSaleItemView, OpenMarketplaceRequest> slot, PointerData? pointer)
    {
        if (InventoryManager.Instance.FindSkin(slot.Data!.DefinitionId) != null)
            InspectController.Instance?.Show(slot.Data.Definition);
    }

    protected override void OnRowDeselected(RowSlot<TradeSaleItemView, OpenMarketplaceRequest> slot)
    {
    }

    /// <summary>Pages follow the last offer that is loaded, whatever came and went before it.</summary>
    protected override void TakePage(OpenMarketplaceRequest[] page, int start)
    {
        AppendItems(page.Where(offer => Items.All(other => other.Id != offer.Id)));
        RefreshCheapest(null);
    }

    /// <summary>Its button is yellow, and that of the one before isn't any more.</summary>
    void RefreshCheapest(OpenMarketplaceRequest? before)
    {
        if (Cheapest == before)
            return;
        if (before != null)
            RefreshItem(before);
        if (Cheapest is { } now)
            RefreshItem(now);
    }
}
