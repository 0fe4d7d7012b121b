namespace Quorvane.Zandrove.Marketplace;

/// <summary>Others can still answer it.</summary>
public sealed class OpenMarketplaceRequest : MarketplaceRequest;
