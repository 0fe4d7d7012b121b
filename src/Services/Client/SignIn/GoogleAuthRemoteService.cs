using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

[RemoteService("GoogleAuthRemoteService")]
public sealed class GoogleAuthRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    /// <summary>Returns the ticket.</summary>
    [RemoteMethod("auth")]
    public Task<string?> Auth(string gameId, string gameVersion, Protobuf.Platform platform, string authCode, CancellationToken cancellation = default) =>
        Invoke<string?>([gameId, gameVersion, platform, authCode], cancellation);
}
