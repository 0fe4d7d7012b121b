using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

[RemoteService("TestAuthRemoteService")]
public sealed class TestAuthRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    /// <summary>Returns the ticket.</summary>
    [RemoteMethod("auth")]
    public Task<string?> Auth(string gameId, string gameVersion, Protobuf.Platform platform, string token, CancellationToken cancellation = default) =>
        Invoke<string?>([gameId, gameVersion, platform, token], cancellation);
}
