using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>Rewards for watched videos. They arrive as an event.</summary>
[RemoteService("AdsRemoteService")]
public sealed class AdsRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("giveAdReward")]
    public Task GiveAdReward(string placement, CancellationToken cancellation = default) =>
        Invoke([placement], cancellation);
}
