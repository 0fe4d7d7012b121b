using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>What the player asks for of one thing. It is hidden while there is nothing.</summary>
public sealed class PlayerPurchaseView : View
{
    public const float Height = 106;

    Text text = null!;
    PriceView price = null!;

    public ButtonEx CancelButton { get; private set; } = null!;

    /// <summary>Null while there is none, or none is known.</summary>
    public OpenMarketplaceRequest? Request { get; private set; }

    public static PlayerPurchaseView Add(SceneObject column, Rectangle place)
    {
        var view = new PlayerPurchaseView();
        SceneObject panel = column.AddElement("Own request", place);
        panel.Add(new Image { Sprite = Shapes.Control, Color = Colors.Own });
        panel.AddImage("Edge", Rectangle.Fill(), Shapes.ControlOutline, Colors.Accent);
        (view.text, view.price) = TradePurchasesView.AddLine(panel);
        view.CancelButton = panel.AddButton("Withdraw", Rectangle.Along(Side.Bottom, 40, Space.Large, Space.Large), static () => LocalizedTerms.Marketplace.Withdraw);
        return panel.Add(view);
    }

    /// <param name="request">Nothing is wanted any more: there is none.</param>
    public void Show(OpenMarketplaceRequest? request)
    {
        Request = request is { Count: > 0 } ? request : null;
        SetVisible(Request != null);
        if (Request == null)
            return;
        text.Value = LocalizedTerms.Marketplace.OwnPurchase.With(Request.Count);
        price.ShowPrice(Request.Price);
    }
}
