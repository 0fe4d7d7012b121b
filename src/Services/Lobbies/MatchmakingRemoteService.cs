/*
 * Declares the lobby and game server calls as typed methods that pack their arguments in parameter
 * order for the inherited Invoke. Results are raw messages, which mappers such as LobbyMapper turn
 * into models; calls without a result only complete. Nothing here touches the local lobby:
 * MatchmakingEventListener brings that in step when the server announces a change.
 */
using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>Lobbies and game servers. What names no lobby acts on the one that the caller is in.</summary>
[RemoteService("MatchmakingRemoteService")]
public sealed class MatchmakingRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("createLobby")]
    public Task<Protobuf.Lobby> CreateLobby(
        string name, Protobuf.LobbyType type, int maxMembers, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Lobby>([name, type, maxMembers], cancellation);

    /// <summary>
    /// The answer is the same whole message as for a new lobby, so LobbyMapper can read either.
    /// </summary>
    [RemoteMethod("joinLobby")]
    public Task<Protobuf.Lobby> JoinLobby(string lobbyId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Lobby>([lobbyId], cancellation);

    [RemoteMethod("leaveLobby")]
    public Task LeaveLobby(CancellationToken cancellation = default) =>
        Invoke([], cancellation);

    [RemoteMethod("getLobby")]
    public Task<Protobuf.Lobby> GetLobby(string lobbyId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Lobby>([lobbyId], cancellation);

    /// <summary>
    /// The answer is a Player message, not the PlayerFriend that the event handlers map, so
    /// FriendMapper as they use it doesn't fit.
    /// </summary>
    [RemoteMethod("getLobbyOwner")]
    public Task<Protobuf.Player> GetLobbyOwner(string lobbyId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Player>([lobbyId], cancellation);

    [RemoteMethod("getLobbyMembers")]
    public Task<Protobuf.Player[]> GetLobbyMembers(string lobbyId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Player[]>([lobbyId], cancellation);

    /// <summary>
    /// No invitation comes back. The listener adds one to the sent list on
    /// onNewPlayerInvitedToLobby, unless it is there already.
    /// </summary>
    [RemoteMethod("invitePlayerToLobby")]
    public Task InvitePlayerToLobby(string playerId, CancellationToken cancellation = default) =>
        Invoke([playerId], cancellation);

    /// <summary>
    /// Names the invited player, whereas a refusal names the lobby.
    /// </summary>
    [RemoteMethod("revokePlayerInvitationToLobby")]
    public Task RevokePlayerInvitationToLobby(string playerId, CancellationToken cancellation = default) =>
        Invoke([playerId], cancellation);

    /// <summary>
    /// The lobby id is enough to single out an invitation, as AddOrRenew keeps one for each lobby.
    /// </summary>
    [RemoteMethod("refuseInvitationToLobby")]
    public Task RefuseInvitationToLobby(string lobbyId, CancellationToken cancellation = default) =>
        Invoke([lobbyId], cancellation);

    /// <summary>
    /// These invitations carry their own time, which LobbyInviteMapper keeps; one that arrives as
    /// an event is stamped locally.
    /// </summary>
    [RemoteMethod("getInvitesToLobby")]
    public Task<Protobuf.LobbyInvite[]> GetInvitesToLobby(CancellationToken cancellation = default) =>
        Invoke<Protobuf.LobbyInvite[]>([], cancellation);

    [RemoteMethod("kickPlayerFromLobby")]
    public Task KickPlayerFromLobby(string playerId, CancellationToken cancellation = default) =>
        Invoke([playerId], cancellation);

    [RemoteMethod("setLobbyName")]
    public Task SetLobbyName(string name, CancellationToken cancellation = default) =>
        Invoke([name], cancellation);

    [RemoteMethod("setLobbyType")]
    public Task SetLobbyType(Protobuf.LobbyType type, CancellationToken cancellation = default) =>
        Invoke([type], cancellation);

    /// <summary>
    /// Takes a player id, and onLobbyOwnerChanged likewise announces the new owner by id.
    /// </summary>
    [RemoteMethod("setLobbyOwner")]
    public Task SetLobbyOwner(string playerId, CancellationToken cancellation = default) =>
        Invoke([playerId], cancellation);

    /// <summary>
    /// Sent as an int, while onLobbyMaxMembersChanged announces the limit as a byte, which ends at
    /// 255.
    /// </summary>
    [RemoteMethod("setLobbyMaxMembers")]
    public Task SetLobbyMaxMembers(int maxMembers, CancellationToken cancellation = default) =>
        Invoke([maxMembers], cancellation);

    [RemoteMethod("setLobbyJoinable")]
    public Task SetLobbyJoinable(bool joinable, CancellationToken cancellation = default) =>
        Invoke([joinable], cancellation);

    /// <summary>
    /// The listener merges announced entries into the lobby's data, so keys that aren't named keep
    /// their values.
    /// </summary>
    [RemoteMethod("setLobbyData")]
    public Task SetLobbyData(Protobuf.StringMap entries, CancellationToken cancellation = default) =>
        Invoke([entries], cancellation);

    /// <summary>
    /// The brackets wrap the array, so the keys travel as one argument and not as one argument
    /// each.
    /// </summary>
    [RemoteMethod("deleteLobbyData")]
    public Task DeleteLobbyData(string[] keys, CancellationToken cancellation = default) =>
        Invoke([keys], cancellation);

    [RemoteMethod("sendLobbyChatMsg")]
    public Task SendLobbyChatMsg(string text, CancellationToken cancellation = default) =>
        Invoke([text], cancellation);

    /// <summary>
    /// A room is required here, whereas the announcement of a change may also carry none.
    /// </summary>
    [RemoteMethod("setLobbyRelayGame")]
    public Task SetLobbyRelayGame(Protobuf.RelayGame room, CancellationToken cancellation = default) =>
        Invoke([room], cancellation);

    [RemoteMethod("getLobbyRelayGame")]
    public Task<Protobuf.RelayGame> GetLobbyRelayGame(string lobbyId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.RelayGame>([lobbyId], cancellation);

    /// <summary>
    /// LobbyFilterMapper.ToMessage makes these filters from models. The array is a single argument
    /// after the distance, also when it is empty.
    /// </summary>
    [RemoteMethod("requestLobbyList")]
    public Task<Protobuf.Lobby[]> RequestLobbyList(
        Protobuf.LobbyDistance distance, Protobuf.LobbyFilter[] filters, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Lobby[]>([distance, filters], cancellation);

    /// <summary>The server alone gives these values a meaning.</summary>
    [RemoteMethod("requestInternetServerList")]
    public Task<Protobuf.GameServer[]> RequestInternetServerList(
        string text, byte? first, byte? second, bool flag, CancellationToken cancellation = default) =>
        Invoke<Protobuf.GameServer[]>([text, first, second, flag], cancellation);

    /// <summary>
    /// Gives the fuller details message for one server; the server list holds the plain GameServer
    /// message.
    /// </summary>
    [RemoteMethod("getGameServerDetails")]
    public Task<Protobuf.GameServerDetails> GetGameServerDetails(
        string serverId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.GameServerDetails>([serverId], cancellation);

    [RemoteMethod("getGameServerPlayers")]
    public Task<Protobuf.Player[]> GetGameServerPlayers(string serverId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.Player[]>([serverId], cancellation);

    /// <summary>
    /// Expects a lobby id, not a server id, and answers with the same message as
    /// GetGameServerDetails.
    /// </summary>
    [RemoteMethod("getLobbyGameServer")]
    public Task<Protobuf.GameServerDetails> GetLobbyGameServer(
        string lobbyId, CancellationToken cancellation = default) =>
        Invoke<Protobuf.GameServerDetails>([lobbyId], cancellation);

    /// <summary>
    /// Only the server's id goes out; the listener receives the whole GameServer message when the
    /// change is announced.
    /// </summary>
    [RemoteMethod("setLobbyGameServer")]
    public Task SetLobbyGameServer(string serverId, CancellationToken cancellation = default) =>
        Invoke([serverId], cancellation);
}
