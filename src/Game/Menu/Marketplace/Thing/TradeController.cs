/*
 * Runs the tab for one thing on the market: its offers, the player's own purchase request, a short
 * log of events and the buttons that lead to the selling and ordering dialogs. ShowSummary stores
 * the thing and opens the tab; OnShow then fills the controls, adds the event handlers, asks the
 * server to watch the thing and has the offers loaded page by page through IPageSource. From there
 * on the handlers keep the view current and pass over market events about other things. OnHide
 * takes the handlers away again, so it has to stay in step with Listen.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>The market of one kind of thing: who sells it, who wants it, and what happens there while the player looks.</summary>
public sealed partial class TradeController : TabController<TradeController>, IPageSource<OpenMarketplaceRequest>
{
    const int SalesOfPage = 20;

    static readonly Logger Log = Logger.Create(typeof(TradeController));

    readonly TradeSalesScrollView sales = new();
    CloseButton backButton = null!;
    Text titleText = null!;
    ThingView picture = null!;
    Image collectionImage = null!;
    Text collectionNameText = null!;
    ButtonEx inspectButton = null!;
    ButtonEx sellButton = null!;
    TradePurchasesView purchases = null!;
    PlayerPurchaseView playerPurchase = null!;
    Text saleCountText = null!;
    Toggle onlyOwn = null!;
    ButtonEx reloadButton = null!;
    TradeLogsView logs = null!;

    public override bool IsOverlay => true;

    /// <summary>
    /// Set by ShowSummary and replaced by OnSummaryUpdated with newer numbers for the same
    /// definition. It stays set after the tab closes; the handlers can use it without a null check
    /// because OnShow throws before it adds them if there is none.
    /// </summary>
    public MarketItemSummary? Thing { get; private set; }

    /// <summary>It was opened from the market's list, which goes on afterwards.</summary>
    public bool ReturnToMarketList { get; private set; }

    /// <summary>
    /// Throws a FoxieException so that Load and LoadOwnPurchase, which read it inside their try
    /// blocks, treat missing services like any failed request. OnHide reads FoxieVorn.Instance
    /// itself, as an exception there would stop the cleaning up.
    /// </summary>
    static FoxieVorn Services => FoxieVorn.Instance ?? throw new FoxieException("There are no services here.");

    public override void Init()
    {
        base.Init();
        SceneObject above = MainController.Instance?.FullScreen ?? Owner;
        foreach (ITab dialog in (ITab[])[CreatePurchaseController.Add(above), CreatePurchaseBySaleController.Add(above), CreateSaleController.Add(above)])
            dialog.Init();
        backButton.CloseAction = Close;
        inspectButton.Clicked += () => InspectController.Instance?.Show(Thing!.Definition);
        // ThingToSell is asked again at the click, and may be null only while RefreshSellButton
        // keeps the button disabled.
        sellButton.Clicked += () => CreateSaleController.Instance?.Show(ThingToSell()!);
        purchases.OrderButton.Clicked += () => CreatePurchaseController.Instance?.Show(Thing!, playerPurchase.Request);
        // A purchase is closed by the thing's definition id, a sale further down by the id of the
        // offer itself.
        playerPurchase.CancelButton.Clicked += () => UiTaskRunner.RunWithProgress(Services.ClosePurchase(Thing!.DefinitionId));
        reloadButton.Clicked += sales.Reload;
        onlyOwn.OnValueChanged = _ => sales.Reload();
        sales.BuyAction = static offer => CreatePurchaseBySaleController.Instance?.Show(offer);
        sales.CancelAction = static offer => UiTaskRunner.RunWithProgress(Services.CloseSale(offer.Id));
        sales.SetPageSource(this, SalesOfPage);
    }

    /// <param name="thing">How it stands on the market now.</param>
    /// <param name="returnsToList">The market's list is open behind.</param>
    public void ShowSummary(MarketItemSummary thing, bool returnsToList)
    {
        ArgumentNullException.ThrowIfNull(thing);
        // The fields change only after the open tab is closed, so that closing still goes by the
        // old ReturnToMarketList, and the handlers are removed before OnShow adds them again.
        if (IsOpen)
            Close();
        (Thing, ReturnToMarketList) = (thing, returnsToList);
        Open();
    }

    /// <summary>
    /// The page number only tells the first page from the rest. Later pages start from the last
    /// offer in the list, so offers that were inserted meanwhile don't shift them: with 20 loaded
    /// and 2 added, page 1 still asks for what follows the last one, not for number 21.
    /// </summary>
    void IPageSource<OpenMarketplaceRequest>.LoadPage(int page, int pageSize, Action<OpenMarketplaceRequest[]> loaded, Action<Exception> failed) =>
        Load(page == 0 ? null : sales.Items[^1], pageSize, loaded, failed).Forget();

    /// <summary>The number for sale comes with the thing.</summary>
    void IPageSource<OpenMarketplaceRequest>.RequestCount(Action<int> counted, Action<Exception> failed)
    {
    }

    async Task Load(OpenMarketplaceRequest? last, int pageSize, Action<OpenMarketplaceRequest[]> loaded, Action<Exception> failed)
    {
        try
        {
            loaded(await Services.GetSales(Thing!.DefinitionId, onlyOwn.Value, last, pageSize));
        }
        catch (FoxieException failure)
        {
            failed(failure);
        }
    }

    protected override void OnShow()
    {
        InventoryItemDefinition definition = Thing?.Definition ?? throw new InvalidOperationException("Say with ShowSummary which thing it is about.");
        Arrange();
        titleText.Value = definition.ShownName();
        picture.Show(ItemLook.FindLargePicture(definition), definition.GetColor());
        collectionImage.Sprite = ThingsParts.EmblemOf(definition);
        // A thing without an emblem gets no image at all rather than an empty one.
        collectionImage.Owner.Active = collectionImage.Sprite != null;
        collectionNameText.Value = definition.GetCollection() is { } collection ? ItemNames.NameOfCollection(collection) : "";
        inspectButton.Interactable = InventoryManager.Instance.FindSkin(definition.Id) != null;
        RefreshSummary();
        RefreshSellButton();
        // Clears the request of the thing shown before; LoadOwnPurchase fills it in when the
        // answer comes.
        playerPurchase.Show(null);
        sales.EmptyText = LocalizedTerms.Marketplace.NoSales;
        Listen(Services);
        FollowMarket();   // first, so that nothing gets lost between the offers and the news
        onlyOwn.Value = false;   // which loads the offers
    }

    protected override void OnHide()
    {
        // The services' handlers go before the check for a vanishing scene below, because that
        // check returns early and would leave them subscribed.
        if (FoxieVorn.Instance is { } services)
        {
            services.MarketItemUpdated.Remove(OnSummaryUpdated);
            services.SaleOpened.Remove(OnSaleOpened);
            services.RequestClosed.Remove(OnRequestClosed);
            services.OwnRequestOpened.Remove(OnOwnRequestOpened);
            services.LoggedIn.Remove(OnLoggedIn);
            if (!ReturnToMarketList)
                services.WatchMarket(0);
        }

        // When the inventory or the log view is gone already, the rest has nothing left to work on
        // and is skipped.
        if (!InventoryManager.IsCreated || !logs.Exists())
            return;   // the scene goes
        InventoryManager.Instance.ItemsChanged.Remove(RefreshSellButton);
        CloseDialogs();
        logs.Clear();
        sales.SetItems([]);
        if (ReturnToMarketList)
            TradesTabController.Instance?.CatchUp().Forget();
    }

    static void CloseDialogs()
    {
        if (CreateSaleController.Instance is { IsOpen: true } sale)
            sale.Close();
        if (CreatePurchaseController.Instance is { IsOpen: true } purchase)
            purchase.Close();
        if (CreatePurchaseBySaleController.Instance is { IsOpen: true } order)
            order.Close();
    }

    /// <summary>
    /// Each handler added here needs its counterpart in OnHide, or it would run twice after the tab
    /// is opened again.
    /// </summary>
    void Listen(FoxieVorn services)
    {
        services.MarketItemUpdated.Add(OnSummaryUpdated);
        services.SaleOpened.Add(OnSaleOpened);
        services.RequestClosed.Add(OnRequestClosed);
        services.OwnRequestOpened.Add(OnOwnRequestOpened);
        services.LoggedIn.Add(OnLoggedIn);
        InventoryManager.Instance.ItemsChanged.Add(RefreshSellButton);
    }

    /// <summary>From now on the server tells what happens to this thing. What the player asks for is shown when it is known.</summary>
    void FollowMarket()
    {
        Services.WatchMarket(Thing!.DefinitionId);
        LoadOwnPurchase(Thing).Forget();
    }

    async Task LoadOwnPurchase(MarketItemSummary asked)
    {
        try
        {
            OpenMarketplaceRequest own = await Services.GetPurchaseRequest(asked.DefinitionId);
            // The answer may come after the tab was closed or has moved on to another thing. If 7
            // was asked for and 9 is shown by now, the ids differ and the answer is dropped.
            if (this.Exists() && IsOpen && Thing!.DefinitionId == own.DefinitionId)
                playerPurchase.Show(own);
        }
        catch (FoxieException failure)
        {
            Log.Warning($"What the player asks for isn't known: {failure.Message}");
        }
    }

    /// <summary>Whatever happened while the line was lost is in none of the events.</summary>
    void OnLoggedIn()
    {
        // The same order as in OnShow: watching starts before the offers are loaded, so that none
        // falls in between.
        FollowMarket();
        sales.Reload();
        CatchUp(Thing!.DefinitionId).Forget();

        // The id is handed over at the start, since Thing may be another one when the answer
        // arrives; OnSummaryUpdated then drops it.
        async Task CatchUp(int definitionId)
        {
            try
            {
                MarketItemSummary now = await Services.GetMarketItemSummary(definitionId);
                if (this.Exists())
                    OnSummaryUpdated(now);
            }
            catch (FoxieException failure)
            {
                Log.Warning($"The thing's numbers are as they were before: {failure.Message}");
            }
        }
    }

    void OnSummaryUpdated(MarketItemSummary thing)
    {
        // IsOpen is checked because CatchUp calls this after waiting, when the tab may be closed.
        if (!IsOpen || thing.DefinitionId != Thing!.DefinitionId)
            return;
        Thing = thing;
        RefreshSummary();
    }

    void OnSaleOpened(OpenMarketplaceRequest offer)
    {
        if (offer.DefinitionId != Thing!.DefinitionId)
            return;
        // The log takes every new offer for this thing, even while the list is limited to the
        // player's own: somebody else's offer then appears in the log and not in the list.
        logs.AddOpened(offer);
        if (!onlyOwn.Value || offer.IsOwn())
            sales.Add(offer);
    }

    void OnRequestClosed(ClosedMarketplaceRequest closed)
    {
        // Closed purchases are passed over, as the log and the list deal with sales only.
        if (closed.DefinitionId != Thing!.DefinitionId || !closed.IsSale)
            return;
        logs.AddClosed(closed);
        sales.RecordClosed(closed);
    }

    void OnOwnRequestOpened(OpenMarketplaceRequest request)
    {
        if (request.IsPurchase && request.DefinitionId == Thing!.DefinitionId)
            playerPurchase.Show(request);
    }

    void RefreshSummary()
    {
        purchases.Show(Thing!);
        saleCountText.Value = Thing!.SaleCount > 0 ? LocalizedTerms.Marketplace.SaleCount.With(Thing.SaleCount) : "";
    }

    /// <summary>
    /// Runs when the tab is shown and whenever the inventory changes. ThingToSell sorts by
    /// IsEquipped, and false comes before true, so a worn item is picked only when the player has
    /// no other of this kind.
    /// </summary>
    void RefreshSellButton() => sellButton.Interactable = ThingToSell() != null;

    /// <summary>One that isn't worn, if there is any.</summary>
    InventoryItem? ThingToSell() => InventoryManager.Instance.Items.Where(item => item.Definition!.Id == Thing!.DefinitionId).OrderBy(static item => item.IsEquipped()).FirstOrDefault();
}
