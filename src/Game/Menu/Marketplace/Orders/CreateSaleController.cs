/*
 * A dialog that offers one of the player's things for sale. Show stores the item and opens the
 * dialog; OnShow empties the price and puts the cursor there. Each change of the text goes through
 * Refresh, which reads the price, shows what is left for the seller and switches the button. The
 * button sends the item's id with the price the buyer pays, not with the net amount.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Offers a thing of the player's at a price, and says what of it they get.</summary>
public sealed class CreateSaleController : OrderScreen<CreateSaleController>
{
    const int MostLetters = 10;

    TextField priceField = null!;
    PriceView net = null!;

    /// <summary>Null while the dialog is closed.</summary>
    public InventoryItem? Item { get; private set; }

    /// <summary>What the buyer pays; null while there stands no price.</summary>
    public decimal? Price { get; private set; }

    /// <summary>The list of offers lies behind the dialog.</summary>
    string OthersHint => TradeController.Instance?.Thing is { SaleCount: > 0 } others && others.Definition == Item?.Definition
        ? LocalizedTerms.Marketplace.OthersAsk.With(PriceText.Format(others.SalePrice))
        : "";

    public static CreateSaleController Add(SceneObject parent)
    {
        var screen = new CreateSaleController();
        SceneObject rows = AddOrder(parent, screen, 356, static () => LocalizedTerms.Inventory.Sell, static () => LocalizedTerms.Marketplace.Offer);
        screen.priceField = AddNumberField(AddRow(rows, static () => LocalizedTerms.Marketplace.BuyerPays), MostLetters, hasGold: true);
        AddLine(rows);
        screen.net = AddRow(rows, static () => LocalizedTerms.Marketplace.YouGet, isResult: true).AddMoney("Net", Rectangle.Fitted(), 34);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        priceField.Changed += _ => Refresh();
        // Price is set whenever the button can be clicked, as Refresh switches the button off
        // without one.
        OrderButton.Clicked += () => Send(Services.OpenSale(Item!.Id, Price!.Value)).Forget();
    }

    /// <summary>
    /// The item must be set before Open, and it needs a definition, because OnShow reads both.
    /// </summary>
    public void Show(InventoryItem item)
    {
        Item = item;
        Open();
    }

    protected override void OnShow()
    {
        ShowThing(Item!.Definition!);
        priceField.Value = "";
        // Run by hand too: the field may have been empty already, and net, button and hint must
        // still be set for this item.
        Refresh();
        priceField.Focus();
    }

    protected override void OnHide()
    {
        base.OnHide();
        // Without an item OthersHint finds no match and stays empty.
        Item = null;
    }

    /// <summary>
    /// Locks the price while the offer is being sent.
    /// </summary>
    protected override void SetWaiting(bool isWaiting)
    {
        base.SetWaiting(isWaiting);
        priceField.Interactable = !isWaiting;
    }

    /// <summary>
    /// Works everything out from the text each time, so nothing is left over from an earlier price.
    /// Text that gives no valid price sets Price to null, the net amount to 0 and the button off.
    /// </summary>
    void Refresh()
    {
        MarketLimits limits = Services.MarketLimits;
        decimal? typed = TypedPrice.Read(priceField.Value, MidpointRounding.AwayFromZero);
        // A readable price outside the market's limits is treated like unreadable text.
        Price = typed is { } price && limits.IsPrice(price) ? price : null;
        // The limits work out the seller's share, and only for a valid price.
        net.ShowPrice(Price is { } valid ? limits.NetOf(valid) : 0);
        OrderButton.Interactable = Price != null;
        // An empty field is no mistake, so a freshly opened dialog shows no warning.
        bool isWrong = Price == null && priceField.Value.Length > 0;
        priceField.SetWrong(isWrong);
        // The line serves two ends: a warning while the price is wrong, otherwise what others ask
        // for the same thing. The colour is therefore set each time as well, or the red would stay
        // after a correction.
        Hint.Value = isWrong ? PriceHint : OthersHint;
        Hint.Color = isWrong ? Colors.DangerText : Colors.TextCalm;
    }
}
