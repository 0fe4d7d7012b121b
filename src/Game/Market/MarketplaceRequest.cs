using Quorvane.Vorn;
using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Somebody's wish to sell or to buy an item.</summary>
public abstract class MarketplaceRequest
{
    /// <summary>Empty for a purchase: each player has one for a kind of item at most.</summary>
    public string Id { get; init; } = "";

    public required InventoryItemDefinition Definition { get; init; }

    public int DefinitionId => Definition.Id;

    public required MarketplaceRequestKind Kind { get; init; }

    /// <summary>Null for a purchase of the own player.</summary>
    public VornPlayer? Requester { get; init; }

    /// <summary>Of one item.</summary>
    public required decimal Price { get; init; }

    /// <summary>How many are to be bought; a sale is always of one item.</summary>
    public int Count { get; init; }

    public bool IsSale => Kind == MarketplaceRequestKind.Sale;

    public bool IsPurchase => Kind == MarketplaceRequestKind.Purchase;
}
