using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>Clans, which have no service of their own yet: callers get the messages as they are.</summary>
[RemoteService("ClanRemoteService")]
public sealed class ClanRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("createClan")]
    public Task CreateClan(string name, CancellationToken cancellation = default) =>
        Invoke([name], cancellation);

    [RemoteMethod("findClan")]
    public Task<Protobuf.Clan[]?> FindClan(string text, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Clan[]?>([text], cancellation);

    [RemoteMethod("getClan")]
    public Task<Protobuf.Clan?> GetClan(string key, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Clan?>([key], cancellation);

    [RemoteMethod("requestToJoinClan")]
    public Task RequestToJoinClan(string key, CancellationToken cancellation = default) =>
        Invoke([key], cancellation);

    [RemoteMethod("inviteToClan")]
    public Task InviteToClan(string playerId, CancellationToken cancellation = default) =>
        Invoke([playerId], cancellation);

    [RemoteMethod("assignRoleToMember")]
    public Task AssignRoleToMember(
        string playerId, Protobuf.ClanRole role, CancellationToken cancellation = default) =>
        Invoke([playerId, role], cancellation);

    [RemoteMethod("sendMsgToClan")]
    public Task SendMsgToClan(string text, CancellationToken cancellation = default) =>
        Invoke([text], cancellation);
}
