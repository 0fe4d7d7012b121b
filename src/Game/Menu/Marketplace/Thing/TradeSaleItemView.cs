/*
 * Draws one row of the offers list and reports clicks on its buttons. Add builds the row with
 * every button and background it may need, OnCreated connects the buttons, and Bind fills in an
 * offer and switches the parts on or off. TradeSalesScrollView binds rows, sets BuyClicked and
 * CancelClicked just before, and binds a row again when its offer closes or the cheapest one
 * changes.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>One offer: who sells, for how much, and what the player can do about it.</summary>
public sealed class TradeSaleItemView : View
{
    public const float Height = 57;

    /// <summary>
    /// The offer bound last, null before the first Bind. The click handlers read it at the moment
    /// of the click, so a row that is bound to another offer acts on that one.
    /// </summary>
    OpenMarketplaceRequest? offer;

    public AvatarImage? Face { get; set; }

    public Text? Seller { get; set; }

    public PriceView? Price { get; set; }

    /// <summary>Stands behind what is the player's own.</summary>
    public SceneObject? OwnGround { get; set; }

    /// <summary>Stands behind the offer that players buy next.</summary>
    public SceneObject? CheapestGround { get; set; }

    /// <summary>Yellow, for the cheapest one.</summary>
    public ButtonEx? BuyCheapest { get; set; }

    public ButtonEx? Buy { get; set; }

    public ButtonEx? Cancel { get; set; }

    public Text? ClosedText { get; set; }

    /// <summary>
    /// TradeSalesScrollView sets it again whenever it binds the row.
    /// </summary>
    [NotCloned]
    public Action<OpenMarketplaceRequest>? BuyClicked { get; set; }

    [NotCloned]
    public Action<OpenMarketplaceRequest>? CancelClicked { get; set; }

    public static TradeSaleItemView Add(SceneObject list)
    {
        const float buttonWidth = 96, buttonHeight = 36;
        SceneObject row = list.AddRowGround("Offer", Height);
        var view = new TradeSaleItemView { CheapestGround = row.AddImage("Cheapest", Rectangle.Fill(), Shapes.Control, Colors.Chosen.WithAlpha(0.12f)).Owner };
        view.OwnGround = row.AddImage("Own", Rectangle.Fill(), Shapes.Control, Colors.Own).Owner;
        view.OwnGround.AddImage("Edge", Rectangle.Fill(), Shapes.ControlOutline, Colors.Accent);
        SceneObject line = row.AddElement("Line", Rectangle.Fill(new Edges(10, 0)));
        line.Add(new HorizontalLayout { Spacing = Space.Medium, Alignment = Corner.Left, Stretch = false });
        view.Face = line.AddAvatar("Face", Rectangle.Sized(38, 38));
        view.Seller = line.AddText("Seller", Rectangle.Sized(0, 22, grow: 1), "", TextStyles.Strong);
        view.Seller.Overflow = TextOverflow.Dots;
        view.Price = line.AddMoney("Price", Rectangle.Fitted(), 17);
        view.BuyCheapest = line.AddButton("Buy cheapest", Rectangle.Sized(buttonWidth, buttonHeight), static () => LocalizedTerms.Inventory.Buy, ButtonLook.Primary);
        view.Buy = line.AddButton("Buy", Rectangle.Sized(buttonWidth, buttonHeight), static () => LocalizedTerms.Inventory.Buy);
        view.Cancel = line.AddButton("Cancel", Rectangle.Sized(buttonWidth, buttonHeight), static () => LocalizedTerms.Marketplace.Withdraw);
        view.ClosedText = line.AddText("Closed", Rectangle.Fitted(), "", TextStyles.Strong with { Size = 14 }, null, Corner.Right);
        return row.Add(view);
    }

    public override void OnCreated()
    {
        // The handlers look up BuyClicked and the offer only when clicked, so they are added once
        // here and not in Bind, where they would pile up with each call.
        BuyCheapest!.Clicked += () => BuyClicked?.Invoke(offer!);
        Buy!.Clicked += () => BuyClicked?.Invoke(offer!);
        Cancel!.Clicked += () => CancelClicked?.Invoke(offer!);
    }

    /// <param name="newOffer">What the row shows.</param>
    /// <param name="closed">How it ended; null while others can answer it.</param>
    /// <param name="isCheapest">Nobody sells for less to this player.</param>
    public void Bind(OpenMarketplaceRequest newOffer, ClosedMarketplaceRequest? closed, bool isCheapest)
    {
        offer = newOffer;
        // Being closed outweighs being the player's own: an own offer that has ended loses its
        // background and its button.
        bool isOwn = newOffer.IsOwn(), isOpen = closed == null;
        if (newOffer.Requester is { } seller)
            Face!.ShowAvatar(seller);
        Seller!.Value = newOffer.Requester?.Name ?? "";
        Seller.Color = isOpen ? Colors.Text : Colors.TextFaint;
        Face!.Color = Color.White.WithAlpha(isOpen ? 1 : 0.45f);
        Price!.ShowPrice(newOffer.Price);
        // The group is added at the first Bind and found again at later ones; it fades the price
        // as a whole.
        Price.Owner.GetOrAdd<CanvasGroup>().Alpha = isOpen ? 1 : 0.45f;
        OwnGround!.Active = isOwn && isOpen;
        CheapestGround!.Active = isCheapest;
        // The caller has to pass isCheapest only for an open offer of somebody else, as
        // TradeSalesScrollView does, for it isn't checked here. Then one control shows at a time:
        // BuyCheapest for the cheapest, Buy for others' open offers, Cancel for an open one of the
        // player's own, and ClosedText for what has ended.
        BuyCheapest!.Owner.Active = isCheapest;
        Buy!.Owner.Active = isOpen && !isOwn && !isCheapest;
        Cancel!.Owner.Active = isOpen && isOwn;
        ClosedText!.Owner.Active = !isOpen;
        ClosedText.Color = Seller.Color;
        // Any result but SuccessTransaction reads as closed. An open offer gets that text too, but
        // its owner was switched off above.
        ClosedText.Value = closed?.Result == MarketplaceTransactionResult.SuccessTransaction ? LocalizedTerms.Marketplace.Sold : LocalizedTerms.Marketplace.Closed;
    }
}
