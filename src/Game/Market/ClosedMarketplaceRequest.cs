using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove.Marketplace;

public sealed class ClosedMarketplaceRequest : MarketplaceRequest
{
    public required MarketplaceTransactionResult Result { get; init; }

    /// <summary>When it ended, in milliseconds since 1970, UTC.</summary>
    public required long ClosedTime { get; init; }

    /// <summary>The other player; null when there was none.</summary>
    public VornPlayer? Counterparty { get; init; }
}
