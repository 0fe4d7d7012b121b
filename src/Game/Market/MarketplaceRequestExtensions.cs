using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Marketplace;

public static class MarketplaceRequestExtensions
{
    /// <summary>Whether the player who sits here has made it.</summary>
    public static bool IsOwn(this MarketplaceRequest request) => request.Requester is { } player && FoxieVorn.Instance?.IsOwnPlayer(player) == true;
}
