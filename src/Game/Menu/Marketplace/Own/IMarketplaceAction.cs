namespace Quorvane.Zandrove.Marketplace;

/// <summary>Something that can be done with one of the player's own requests. It is offered only where it can be done.</summary>
public interface IMarketplaceAction
{
    /// <summary>In the player's language.</summary>
    string Caption { get; }

    bool IsAvailable(MarketplaceRequest request);

    void Execute(MarketplaceRequest request);
}
