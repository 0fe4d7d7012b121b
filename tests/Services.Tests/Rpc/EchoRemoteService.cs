/*
 * Gives the connection tests a proxy to call through: each method passes its arguments as an array
 * to the inherited Invoke, and the attributes hold the names a request carries.
 */
using Quorvane.RpcSupport;
using Quorvane.Vorn.Protobuf;

namespace Quorvane.Services.Tests.Rpc;

[RemoteService("EchoRemoteService")]
public sealed class EchoRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("number")]
    public Task<int> Number(int value, CancellationToken cancellation = default) => Invoke<int>([value], cancellation);

    [RemoteMethod("player")]
    public Task<Player?> Player(string? id, CancellationToken cancellation = default) => Invoke<Player?>([id], cancellation);

    [RemoteMethod("nothing")]
    public Task Nothing(CancellationToken cancellation = default) => Invoke([], cancellation);
}
