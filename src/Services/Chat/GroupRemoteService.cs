using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>Chat groups.</summary>
[RemoteService("GroupRemoteService")]
public sealed class GroupRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("createGroup")]
    public Task<Protobuf.Group> CreateGroup(string[] playerIds, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Group>([playerIds], cancellation);

    [RemoteMethod("joinGroup")]
    public Task<Protobuf.Group> JoinGroup(string groupId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Group>([groupId], cancellation);

    [RemoteMethod("leaveGroup")]
    public Task LeaveGroup(string groupId, CancellationToken cancellation = default) =>
        Invoke([groupId], cancellation);
}
