using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

[RemoteService("GameCenterAuthRemoteService")]
public sealed class GameCenterAuthRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    /// <summary>Returns the ticket.</summary>
    [RemoteMethod("auth")]
    public Task<string?> Auth(
        string gameId, string gameVersion, Protobuf.Platform platform, string playerId, string bundleId, string publicKeyUrl,
        byte[] signature, byte[] salt, long timestamp, string playerName, CancellationToken cancellation = default) =>
        Invoke<string?>(
            [gameId, gameVersion, platform, playerId, bundleId, publicKeyUrl, signature, salt, timestamp, playerName], cancellation);
}
