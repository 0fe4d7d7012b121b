/*
 * A dialog that asks the market for a number of things at a highest price each. Show stores the
 * thing and what is set aside for a request being replaced, then opens the dialog. Every change of
 * a field or of the balance leads to Refresh, which turns the text into Price and Count and
 * updates hint, total and button. The button works only while both are valid, and OnOrderClicked
 * relies on that.
 */
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Asks for some things of one kind, for a price each at the most.</summary>
public sealed class CreatePurchaseController : OrderScreen<CreatePurchaseController>
{
    const int MostLettersOfPrice = 10, MostLettersOfCount = 4;

    TextField priceField = null!;
    TextField countField = null!;
    PriceView total = null!;

    /// <summary>Null while the dialog is closed.</summary>
    public MarketItemSummary? Thing { get; private set; }

    /// <summary>For each; null while there stands no price.</summary>
    public decimal? Price { get; private set; }

    /// <summary>Null while there stands no count.</summary>
    public int? Count { get; private set; }

    /// <summary>What is set aside for the request that this one replaces. It counts as there.</summary>
    decimal aside;

    /// <summary>
    /// A missing price or count makes it 0, so a half-filled form shows no debt.
    /// </summary>
    decimal Total => (Price ?? 0) * (Count ?? 0);

    /// <summary>
    /// Gold set aside for the old request is counted as available. Three things at 5 make 15; with
    /// 6 set aside and a balance of 4, 5 are missing.
    /// </summary>
    decimal Missing => Total - aside - InventoryManager.Instance.GetBalance(CurrencyType.Gold);

    public static CreatePurchaseController Add(SceneObject parent)
    {
        var screen = new CreatePurchaseController();
        SceneObject rows = AddOrder(parent, screen, 412, static () => LocalizedTerms.Marketplace.AskTitle, static () => LocalizedTerms.Marketplace.AskButton);
        screen.priceField = AddNumberField(AddRow(rows, static () => LocalizedTerms.Marketplace.PayForEach), MostLettersOfPrice, hasGold: true);
        screen.countField = AddNumberField(AddRow(rows, static () => LocalizedTerms.Marketplace.HowMany), MostLettersOfCount, hasGold: false);
        AddLine(rows);
        screen.total = AddRow(rows, static () => LocalizedTerms.Marketplace.InAll, isResult: true).AddMoney("Total", Rectangle.Fitted(), 34);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        priceField.Changed += _ => Refresh();
        countField.Changed += _ => Refresh();
        OrderButton.Clicked += OnOrderClicked;
    }

    /// <summary>Whoever has too little gold is led to more of it, and comes back here.</summary>
    public void OnOrderClicked()
    {
        // Missing can be above 0 only when price and count both stand, so an incomplete form does
        // not lead to the gold screen.
        if (Missing > 0)
            GoldCurrencyController.Instance?.ShowMissing(Missing);
        else
            Send(Services.OpenPurchase(Thing!.DefinitionId, Price!.Value, Count!.Value)).Forget();
    }

    /// <param name="thing">How it stands on the market.</param>
    /// <param name="replaced">What the player asks for now; null for nothing.</param>
    public void Show(MarketItemSummary thing, OpenMarketplaceRequest? replaced)
    {
        (Thing, aside) = (thing, replaced == null ? 0 : replaced.Price * replaced.Count);
        Open();
    }

    protected override void OnShow()
    {
        ShowThing(Thing!.Definition);
        countField.Value = 1.ToString(CultureInfo.InvariantCulture);
        // Suggests the price of the market when somebody sells; otherwise the field stays empty,
        // as there is no price to go by.
        priceField.Value = Thing.SaleCount > 0 ? PriceText.Format(Thing.SalePrice) : "";
        InventoryManager.Instance.BalanceChanged.Add(Refresh);
        // Run by hand as well, so that the state is right even if the texts above are the same as
        // before.
        Refresh();
        priceField.Focus();
    }

    /// <summary>
    /// Stops listening to the balance before Thing is cleared.
    /// </summary>
    protected override void OnHide()
    {
        base.OnHide();
        if (InventoryManager.IsCreated)
            InventoryManager.Instance.BalanceChanged.Remove(Refresh);
        Thing = null;
    }

    /// <summary>
    /// Locks the fields while the request is under way, so that what is shown stays what was sent.
    /// </summary>
    protected override void SetWaiting(bool isWaiting)
    {
        base.SetWaiting(isWaiting);
        priceField.Interactable = countField.Interactable = !isWaiting;
    }

    void Refresh()
    {
        // The fields can change while the dialog is closed; there is nothing to work out then.
        if (Thing == null)
            return;
        MarketLimits limits = Services.MarketLimits;
        // Null both for text that is no price and for a price outside the limits, so the code
        // below needs to check only for null.
        Price = TypedPrice.Read(priceField.Value, MidpointRounding.ToEven) is { } price && limits.IsPrice(price) ? price : null;
        // Allowed are 1 up to and including MostWanted; 0 counts as wrong.
        Count = TypedPrice.ReadCount(countField.Value) is { } count && count > 0 && count <= limits.MostWanted ? count : null;
        // An empty field is not marked as wrong, but it still keeps the button off.
        bool isPriceWrong = Price == null && priceField.Value.Length > 0, isCountWrong = Count == null && countField.Value.Length > 0;
        priceField.SetWrong(isPriceWrong);
        countField.SetWrong(isCountWrong);
        // One hint at a time: a wrong price goes before a wrong count.
        Hint.Value = isPriceWrong ? PriceHint : isCountWrong ? LocalizedTerms.Marketplace.CountHint.With(limits.MostWanted) : "";
        total.ShowPrice(Total);
        total.Amount!.Color = Missing > 0 ? Colors.DangerText : Colors.Text;
        // Too little gold does not switch the button off, since the click then leads to the gold
        // screen.
        OrderButton.Interactable = Price != null && Count != null;
    }
}
