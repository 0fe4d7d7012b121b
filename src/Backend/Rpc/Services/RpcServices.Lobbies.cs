/*
 * Registers the remote methods for lobbies and for game servers, both under the one matchmaking
 * service name. Changes made from inside a lobby, such as its name, type or data, take no lobby
 * id: the Lobbies service finds the lobby through client.PlayerId and decides whether that player
 * may do it. Queries name the lobby and go through lobbies.Get, which also receives the caller's
 * id. The handlers themselves only translate arguments and results, apart from the limit on
 * filters and the matching of searches.
 */
using Quorvane.Vorn.Protobuf;

namespace Quorvane.Backend.Rpc;

public sealed partial class RpcServices
{
    const string Matchmaking = "MatchmakingRemoteService";

    /// <summary>
    /// Bounds the work of one search, since filters are tested lobby by lobby.
    /// </summary>
    const int MostFilters = 20;

    void HandleLobbies()
    {
        Lobbies lobbies = services.Lobbies;
        // Both enums are called LobbyType; the parameter is the message's, and Messages.Read turns
        // it into the rules' one.
        door.Handle(Matchmaking, "createLobby", async Task<Vorn.Protobuf.Lobby> (RpcClient client, string name, LobbyType type, int maxMembers) =>
            Messages.Of(await lobbies.Create(client.PlayerId, name, Messages.Read(type), maxMembers)));
        door.Handle(Matchmaking, "joinLobby", async Task<Vorn.Protobuf.Lobby> (RpcClient client, string lobbyId) =>
            Messages.Of(await lobbies.Join(client.PlayerId, lobbyId)));
        door.Handle(Matchmaking, "leaveLobby", (RpcClient client) => lobbies.Leave(client.PlayerId));
        door.Handle(Matchmaking, "getLobby", (RpcClient client, string lobbyId) => Messages.Of(lobbies.Get(client.PlayerId, lobbyId)));
        // Relies on the owner being among the members of the view: First throws if nobody there
        // has the owner's id.
        door.Handle(Matchmaking, "getLobbyOwner", (RpcClient client, string lobbyId) =>
        {
            LobbyView view = lobbies.Get(client.PlayerId, lobbyId);
            return Messages.Of(view.Members.First(member => member.Player.Id == view.Lobby.OwnerId).Player);
        });
        door.Handle(Matchmaking, "getLobbyMembers", (RpcClient client, string lobbyId) =>
            lobbies.Get(client.PlayerId, lobbyId).Members.Select(member => Messages.Of(member.Player)).ToArray());
        door.Handle(Matchmaking, "requestLobbyList", (RpcClient client, LobbyDistance distance, LobbyFilter[] filters) =>
        {
            // 20 filters still pass, 21 refuse the whole search before any lobby is looked at.
            Demand.That(filters.Length <= MostFilters, Refusal.Invalid);
            // A lobby must meet all filters. TrueForAll holds for an empty array, so a search
            // without filters leaves the choice to Find alone.
            return lobbies.Find(client.PlayerId, lobby => Array.TrueForAll(filters, filter => LobbyConditions.IsMet(filter, lobby))).Select(Messages.Of).ToArray();
        });

        door.Handle(Matchmaking, "invitePlayerToLobby", (RpcClient client, string playerId) => lobbies.Invite(client.PlayerId, playerId));
        door.Handle(Matchmaking, "revokePlayerInvitationToLobby", (RpcClient client, string playerId) => lobbies.Revoke(client.PlayerId, playerId));
        door.Handle(Matchmaking, "refuseInvitationToLobby", (RpcClient client, string lobbyId) => lobbies.Refuse(client.PlayerId, lobbyId));
        // Each invitation is sent with the inviter's record, so the client can show who asked
        // without a second call.
        door.Handle(Matchmaking, "getInvitesToLobby", (RpcClient client) => lobbies.InvitationsOf(client.PlayerId)
            .Select(found => new LobbyInvite { LobbyId = found.Invitation.LobbyId, Inviter = Messages.Of(found.Inviter), Time = found.Invitation.Time })
            .ToArray());
        door.Handle(Matchmaking, "kickPlayerFromLobby", (RpcClient client, string playerId) => lobbies.Kick(client.PlayerId, playerId));

        door.Handle(Matchmaking, "setLobbyName", (RpcClient client, string name) => lobbies.Rename(client.PlayerId, name));
        door.Handle(Matchmaking, "setLobbyType", (RpcClient client, LobbyType type) => lobbies.SetType(client.PlayerId, Messages.Read(type)));
        door.Handle(Matchmaking, "setLobbyOwner", (RpcClient client, string playerId) => lobbies.SetOwner(client.PlayerId, playerId));
        door.Handle(Matchmaking, "setLobbyMaxMembers", (RpcClient client, int maxMembers) => lobbies.SetMaxMembers(client.PlayerId, maxMembers));
        door.Handle(Matchmaking, "setLobbyJoinable", (RpcClient client, bool joinable) => lobbies.SetJoinable(client.PlayerId, joinable));
        door.Handle(Matchmaking, "setLobbyData", (RpcClient client, StringMap entries) => lobbies.SetData(client.PlayerId, entries.Entries.ToDictionary()));
        // Deletion goes through SetData too, with one entry for each key. Distinct comes first
        // because ToDictionary throws on a repeated key: map, map, mode becomes two entries.
        door.Handle(Matchmaking, "deleteLobbyData", (RpcClient client, string[] keys) =>
            lobbies.SetData(client.PlayerId, keys.Distinct().ToDictionary(key => key, _ => "")));
        door.Handle(Matchmaking, "sendLobbyChatMsg", (RpcClient client, string text) => lobbies.Say(client.PlayerId, text));
        door.Handle(Matchmaking, "setLobbyRelayGame", (RpcClient client, RelayGame room) =>
            lobbies.SetRoom(client.PlayerId, new RelayRoom(room.Region, room.RoomName, room.GameVersion)));
        // A lobby without a room is answered with null, which the spelled-out return type allows;
        // getLobbyGameServer does the same for a lobby without a server.
        door.Handle(Matchmaking, "getLobbyRelayGame", RelayGame? (RpcClient client, string lobbyId) =>
            lobbies.Get(client.PlayerId, lobbyId).Lobby.Room is { } room ? Messages.Of(room) : null);
    }

    /// <summary>
    /// Game servers belong to the Lobbies service as well, and these methods share the matchmaking
    /// name, so their names must not clash with those in HandleLobbies.
    /// </summary>
    void HandleGameServers()
    {
        Lobbies lobbies = services.Lobbies;
        // Finds servers whose name contains the text, whatever the case; an empty text is
        // contained in every name and lists them all. All four parameters must stay, because
        // RpcMethod refuses a call with another number of values.
        door.Handle(Matchmaking, "requestInternetServerList", (string text, byte? first, byte? second, bool flag) =>
            lobbies.GameServers.Where(server => server.Name.Contains(text, StringComparison.OrdinalIgnoreCase)).Select(Messages.Of).ToArray());
        door.Handle(Matchmaking, "getGameServerDetails", (string serverId) => Messages.DetailsOf(lobbies.GetGameServer(serverId)));
        // Takes the caller's id along with the server's, unlike the details above, which are the
        // same for whoever asks.
        door.Handle(Matchmaking, "getGameServerPlayers", (RpcClient client, string serverId) =>
            lobbies.PlayersAt(client.PlayerId, serverId).Select(Messages.Of).ToArray());
        door.Handle(Matchmaking, "getLobbyGameServer", GameServerDetails? (RpcClient client, string lobbyId) =>
            lobbies.Get(client.PlayerId, lobbyId).Lobby.GameServer is { } server ? Messages.DetailsOf(server) : null);
        door.Handle(Matchmaking, "setLobbyGameServer", (RpcClient client, string serverId) => lobbies.SetGameServer(client.PlayerId, serverId));
    }
}
