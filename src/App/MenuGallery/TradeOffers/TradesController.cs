/*
 * Lays out one offer as two equal sides above a row of answers, and passes a trade's items to
 * them. The owner calls Reset first, which prepares both sides and hides the view; ShowTrade then
 * reveals it and can be called again for another trade.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.App.MenuGallery.TradeOffers;

/// <summary>One offer with both of its sides. Nobody has said yet what accepting it does.</summary>
sealed class TradesController : View
{
    TradeView incoming = null!;
    TradeView outgoing = null!;

    public static TradesController Add(SceneObject parent, Rectangle place)
    {
        SceneObject item = parent.AddElement("Offer", place);
        // Leaves 60 free at the bottom: 48 for the answers and a gap of 12.
        SceneObject sides = item.AddElement("Sides", Rectangle.Fill(new Edges(0, 60, 0, 0)));
        sides.Add(new HorizontalLayout { Spacing = Space.Medium });
        var view = new TradesController { incoming = TradeView.Add(sides, "Incoming"), outgoing = TradeView.Add(sides, "Outgoing") };
        SceneObject answers = item.AddElement("Answers", Rectangle.Along(Side.Bottom, 48));
        answers.Add(new HorizontalLayout { Spacing = Space.Small });
        answers.AddButton("Decline", Rectangle.Sized(160, 0), static () => LocalizedTerms.Trade.Decline);
        // Grows to take the width that the 160 of "Decline" leaves.
        answers.AddButton("Accept", Rectangle.Sized(0, 0, grow: 1), static () => LocalizedTerms.Trade.Accept, ButtonLook.Primary);
        return item.Add(view);
    }

    public void Reset()
    {
        incoming.Initialize();
        outgoing.Initialize();
        Hide();
    }

    public void ShowTrade(ZurTrade trade)
    {
        Show();
        incoming.Show(isOutgoingSide: false, trade.Friend, trade.IncomingItems);
        // Both sides get the same friend; the flag alone decides the wording of the heading.
        outgoing.Show(isOutgoingSide: true, trade.Friend, trade.OutgoingItems);
    }
}
