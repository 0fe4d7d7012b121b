using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

[RemoteService("AnalyticsRemoteService")]
public sealed class AnalyticsRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("event")]
    public Task Event(Protobuf.UserEvent[] userEvents, CancellationToken cancellation = default) =>
        Invoke([userEvents], cancellation);

    [RemoteMethod("eventsCount")]
    public Task<long?> EventsCount(CancellationToken cancellation = default) =>
        Invoke<long?>([], cancellation);
}
