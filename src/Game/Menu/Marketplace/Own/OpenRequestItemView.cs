/*
 * Builds and fills one card in the grid of the player's open requests: Add creates it with its
 * price, Bind writes a request into it.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Something that the player offers or asks for.</summary>
public sealed class OpenRequestItemView : InventoryItemView
{
    public PriceView? Price { get; set; }

    public static OpenRequestItemView Add(SceneObject grid)
    {
        OpenRequestItemView view = grid.AddThing("Thing", Rectangle.Sized(0, 0), new OpenRequestItemView());
        view.Price = view.AddPriceOfThing();
        return view;
    }

    public void Bind(MarketplaceRequest request)
    {
        ArgumentNullException.ThrowIfNull(request);
        SetDefinition(request.Definition);
        // Only a purchase shows its own count, such as 5; a sale is always shown as 1.
        NoteText!.Value = LocalizedTerms.Marketplace.RequestCount.With(request.IsPurchase ? request.Count : 1);
        Price!.ShowPrice(request.Price);
    }
}
