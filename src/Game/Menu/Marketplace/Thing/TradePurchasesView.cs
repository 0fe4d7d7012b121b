/*
 * Shows the demand for a thing as a line of text with a price, above a button for ordering.
 * TradeController calls Show when the tab opens and after each newer summary, and gives
 * OrderButton its click handler.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>How many players want a thing, for how much at the most, and the way to join them.</summary>
public sealed class TradePurchasesView : View
{
    public const float Height = 114;

    Text text = null!;
    PriceView price = null!;

    public ButtonEx OrderButton { get; private set; } = null!;

    public static TradePurchasesView Add(SceneObject column, Rectangle place)
    {
        var view = new TradePurchasesView();
        SceneObject panel = column.AddPanel("Wanted", place, Colors.Raised);
        (view.text, view.price) = AddLine(panel);
        view.OrderButton = panel.AddButton("Ask", Rectangle.Along(Side.Bottom, 48, Space.Large, Space.Large), static () => LocalizedTerms.Marketplace.Ask);
        return panel.Add(view);
    }

    public void Show(MarketItemSummary thing)
    {
        ArgumentNullException.ThrowIfNull(thing);
        // One purchase has a sentence of its own for the singular; 5 go into PurchaseCount as a
        // number.
        text.Value = thing.PurchaseCount switch
        {
            0 => LocalizedTerms.Marketplace.NoPurchases,
            1 => LocalizedTerms.Marketplace.OnePurchase,
            _ => LocalizedTerms.Marketplace.PurchaseCount.With(thing.PurchaseCount),
        };
        // Without purchases there is no price to speak of, so the view is hidden and PurchasePrice
        // isn't read.
        price.SetVisible(thing.PurchaseCount > 0);
        if (thing.PurchaseCount > 0)
            price.ShowPrice(thing.PurchasePrice);
    }

    /// <summary>Words at the left, and an amount at the right.</summary>
    internal static (Text Text, PriceView Price) AddLine(SceneObject panel)
    {
        SceneObject line = panel.AddElement("Line", Rectangle.Along(Side.Top, 24, 14, Space.Large));
        line.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        Text text = line.AddText("Text", Rectangle.Sized(0, 22, grow: 1), "", TextStyles.Strong);
        // The text takes the width that is left over, and a long one ends in dots instead of
        // pushing the price out.
        text.Overflow = TextOverflow.Dots;
        return (text, line.AddMoney("Price", Rectangle.Fitted(), 17));
    }
}
