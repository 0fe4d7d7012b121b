using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>Tells the server whose connection this is.</summary>
[RemoteService("HandshakeRemoteService")]
public sealed class HandshakeRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("handshake")]
    public Task Handshake(string ticket, CancellationToken cancellation = default) => Invoke([ticket], cancellation);

    [RemoteMethod("logout")]
    public Task Logout(CancellationToken cancellation = default) => Invoke([], cancellation);
}
