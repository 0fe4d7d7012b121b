/*
 * A dialog that buys a single offer at its fixed price. Show checks and stores the offer and opens
 * the dialog, and OnShow fills it and listens for changes of the balance. The order button either
 * sends the purchase or, when gold is missing, opens the gold screen. Offer must be set for as
 * long as the balance is listened to, because Missing reads it.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Buys one offer, for its price.</summary>
public sealed class CreatePurchaseBySaleController : OrderScreen<CreatePurchaseBySaleController>
{
    AvatarImage face = null!;
    Text seller = null!;
    PriceView price = null!;
    PriceView balance = null!;

    /// <summary>Null while the dialog is closed.</summary>
    public OpenMarketplaceRequest? Offer { get; private set; }

    /// <summary>
    /// Zero or less means there is enough. At a price of 12 and a balance of 10 it is 2; at a
    /// balance of 15 it is -3.
    /// </summary>
    decimal Missing => Offer!.Price - InventoryManager.Instance.GetBalance(CurrencyType.Gold);

    public static CreatePurchaseBySaleController Add(SceneObject parent)
    {
        var screen = new CreatePurchaseBySaleController();
        SceneObject rows = AddOrder(parent, screen, 356, static () => LocalizedTerms.Inventory.Buy, static () => LocalizedTerms.Inventory.Buy);
        SceneObject person = rows.AddElement("Seller", Rectangle.Sized(0, 64));
        person.Add(new HorizontalLayout { Spacing = 14, Alignment = Corner.Left, Stretch = false });
        screen.face = person.AddAvatar("Face", Rectangle.Sized(48, 48));
        screen.seller = person.AddText("Name", Rectangle.Sized(0, 24, grow: 1), "", TextStyles.Row);
        screen.seller.Overflow = TextOverflow.Dots;
        screen.price = person.AddMoney("Price", Rectangle.Fitted(), 34);
        AddLine(rows);
        screen.balance = AddRow(rows, static () => LocalizedTerms.Marketplace.YouHave).AddMoney("Balance", Rectangle.Fitted(), 20);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        OrderButton.Clicked += OnOrderClicked;
    }

    /// <summary>Whoever has too little gold is led to more of it, and comes back here.</summary>
    public void OnOrderClicked()
    {
        // Exactly enough gold gives 0 and goes on to the purchase.
        if (Missing > 0)
            GoldCurrencyController.Instance?.ShowMissing(Missing);
        else
            Send(Services.BuySale(Offer!.Id)).Forget();
    }

    public void Show(OpenMarketplaceRequest offer)
    {
        ArgumentNullException.ThrowIfNull(offer);
        // A request to buy is turned down before anything is stored, so a wrong call leaves Offer
        // as it was and the dialog unopened.
        Offer = offer.IsSale ? offer : throw new ArgumentException("Only an offer can be bought.", nameof(offer));
        Open();
    }

    protected override void OnShow()
    {
        ShowThing(Offer!.Definition);
        if (Offer.Requester is { } player)
            face.ShowAvatar(player);
        seller.Value = Offer.Requester?.Name ?? "";
        price.ShowPrice(Offer.Price);
        // Gold may arrive while the dialog is open; the balance and its colour then follow. The
        // call below fills in the first value.
        InventoryManager.Instance.BalanceChanged.Add(RefreshBalance);
        RefreshBalance();
    }

    protected override void OnHide()
    {
        base.OnHide();
        // Asks for the manager only while there is one, as the dialog may be hidden after it is
        // gone.
        if (InventoryManager.IsCreated)
            InventoryManager.Instance.BalanceChanged.Remove(RefreshBalance);
        // Cleared last: RefreshBalance needs the offer until the handler is removed.
        Offer = null;
    }

    /// <summary>
    /// The balance turns red under the same condition that makes the button lead to the gold
    /// screen.
    /// </summary>
    void RefreshBalance()
    {
        balance.ShowPrice(InventoryManager.Instance.GetBalance(CurrencyType.Gold));
        balance.Amount!.Color = Missing > 0 ? Colors.DangerText : Colors.Text;
    }
}
