using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

[RemoteService("VornRemoteService")]
public sealed class VornRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("systemTime")]
    public Task<long> SystemTime(CancellationToken cancellation = default) => Invoke<long>([], cancellation);
}
