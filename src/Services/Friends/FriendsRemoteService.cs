using Quorvane.RpcSupport;

namespace Quorvane.Vorn.Friends;

/// <summary>Friends, requests and the search for players. Changes return what the other player is afterwards.</summary>
[RemoteService("FriendsRemoteService")]
public sealed class FriendsRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("getPlayerFriends")]
    public Task<Protobuf.PlayerFriend[]> GetPlayerFriends(
        Protobuf.RelationshipStatus[] statuses, int page, int pageSize, CancellationToken cancellation = default) =>
        Invoke<Protobuf.PlayerFriend[]>([statuses, page, pageSize], cancellation);

    [RemoteMethod("getPlayerFriendsCount")]
    public Task<long> GetPlayerFriendsCount(
        Protobuf.RelationshipStatus[] statuses, CancellationToken cancellation = default) =>
        Invoke<long>([statuses], cancellation);

    [RemoteMethod("getPlayerFriendsIds")]
    public Task<string[]> GetPlayerFriendsIds(
        Protobuf.RelationshipStatus[] statuses, CancellationToken cancellation = default) =>
        Invoke<string[]>([statuses], cancellation);

    [RemoteMethod("searchPlayers")]
    public Task<Protobuf.PlayerFriend[]> SearchPlayers(
        string text, int page, int pageSize, CancellationToken cancellation = default) =>
        Invoke<Protobuf.PlayerFriend[]>([text, page, pageSize], cancellation);

    [RemoteMethod("getPlayersCount")]
    public Task<long> GetPlayersCount(string text, CancellationToken cancellation = default) =>
        Invoke<long>([text], cancellation);

    [RemoteMethod("getPlayerFriendById")]
    public Task<Protobuf.PlayerFriend> GetPlayerFriendById(
        string playerId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.PlayerFriend>([playerId], cancellation);

    [RemoteMethod("getPlayerById")]
    public Task<Protobuf.Player> GetPlayerById(string playerId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Player>([playerId], cancellation);

    [RemoteMethod("getOnlineStatus")]
    public Task<Protobuf.OnlineStatus> GetOnlineStatus(string playerId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.OnlineStatus>([playerId], cancellation);

    [RemoteMethod("getAvatars")]
    public Task<Protobuf.PlayerAvatar[]> GetAvatars(string[] avatarIds, CancellationToken cancellation = default) =>
        Invoke<Protobuf.PlayerAvatar[]>([avatarIds], cancellation);

    [RemoteMethod("sendFriendRequest")]
    public Task<Protobuf.RelationshipStatus> SendFriendRequest(
        string playerId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.RelationshipStatus>([playerId], cancellation);

    [RemoteMethod("revokeFriendRequest")]
    public Task<Protobuf.RelationshipStatus> RevokeFriendRequest(
        string playerId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.RelationshipStatus>([playerId], cancellation);

    [RemoteMethod("acceptFriendRequest")]
    public Task<Protobuf.RelationshipStatus> AcceptFriendRequest(
        string playerId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.RelationshipStatus>([playerId], cancellation);

    [RemoteMethod("ignoreFriendRequest")]
    public Task<Protobuf.RelationshipStatus> IgnoreFriendRequest(
        string playerId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.RelationshipStatus>([playerId], cancellation);

    [RemoteMethod("blockFriend")]
    public Task<Protobuf.RelationshipStatus> BlockFriend(string playerId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.RelationshipStatus>([playerId], cancellation);

    [RemoteMethod("unblockFriend")]
    public Task<Protobuf.RelationshipStatus> UnblockFriend(
        string playerId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.RelationshipStatus>([playerId], cancellation);

    [RemoteMethod("removeFriend")]
    public Task<Protobuf.RelationshipStatus> RemoveFriend(
        string playerId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.RelationshipStatus>([playerId], cancellation);
}
