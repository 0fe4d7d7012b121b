/*
 * Shows one side of a trade: a heading with the friend's name above slides of items. Add builds
 * the panel and its view, Initialize prepares the slides, and Show fills both for a given offer.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.App.MenuGallery.TradeOffers;

/// <summary>One side of an offer: what the friend gives, or what they get.</summary>
sealed class TradeView : View
{
    readonly TradeItemsView items = new();
    /// <summary>
    /// Set by Add, so a view must be made there and not with the constructor alone.
    /// </summary>
    Text title = null!;

    public static TradeView Add(SceneObject parent, string name)
    {
        SceneObject panel = parent.AddPanel(name, Rectangle.Sized(0, 0, grow: 1));
        var view = new TradeView { title = panel.AddText("Title", Rectangle.Along(Side.Top, 26, Space.Large, Space.Large), "", TextStyles.Heading) };
        panel.AddSlides(
            "Things", Rectangle.Fill(new Edges(Space.Large, Space.Large, Space.Large, 56)), view.items, new(193, 182),
            static grid => grid.AddThing("Thing", Rectangle.Sized(0, 0), new InventoryItemView()));
        return panel.Add(view);
    }

    public void Initialize() => items.Initialize();

    public void Show(bool isOutgoingSide, Friend friend, InventoryItem[] shown)
    {
        // Worded from the friend's point of view: what goes out is what the friend gets.
        title.Value = (isOutgoingSide ? LocalizedTerms.Trade.Gets : LocalizedTerms.Trade.Gives).With(friend.Name);
        items.SetItems(shown);
    }
}
