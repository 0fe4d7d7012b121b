using Quorvane.RpcSupport;
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn;

public sealed partial class MatchmakingService
{
    /// <exception cref="AlreadyInLobbyException">Leave the current one first.</exception>
    public Task<Lobby> CreateLobby(string name, Lobby.LobbyType type, int maxMembers) =>
        Task.Run(() => Enter(() => remote.CreateLobby(name, MessageOf(type), maxMembers)));

    /// <exception cref="AlreadyInLobbyException">Leave the current one first.</exception>
    public Task<Lobby> JoinLobby(string lobbyId) => Task.Run(() => Enter(() => remote.JoinLobby(lobbyId)));

    /// <summary>Asks the server also when no lobby is known here, which clears up any difference.</summary>
    public Task LeaveLobby() => Task.Run(async () =>
    {
        await remote.LeaveLobby();

        // What is still to be handled belongs to this lobby. No event names its lobby, so the next one would get it.
        await client.Connection.CatchUpWithEvents();
        Lobby? left;
        using (await Changes.Enter())
        {
            left = currentLobby;
            currentLobby = null;
        }

        LeftLobby.Invoke(new LobbyLeft(left));
    });

    /// <summary>Looks at any lobby without entering it.</summary>
    public Task<Lobby> GetLobby(string lobbyId) => Task.Run(async () => await Read(await remote.GetLobby(lobbyId)));

    public Task<VornPlayer> GetLobbyOwner(string lobbyId) =>
        Task.Run(async () => players.ToModel(await remote.GetLobbyOwner(lobbyId)));

    public Task<VornPlayer[]> GetLobbyMembers(string lobbyId) =>
        Task.Run(async () => players.ToModelArray(await remote.GetLobbyMembers(lobbyId)));

    /// <summary>Finds lobbies that meet all conditions, in the server's order.</summary>
    public Task<Lobby[]> RequestLobbyList(LobbyFilter[] conditions) => Task.Run(async () =>
        lobbies.ToModelArray(await remote.RequestLobbyList(Protobuf.LobbyDistance.Default, filters.ToMessageArray(conditions))));

    public Task InvitePlayer(string playerId) => Task.Run(() => remote.InvitePlayerToLobby(playerId));

    /// <summary>The owner may revoke any invitation, members only their own; otherwise nothing happens.</summary>
    public Task RevokeInvite(string playerId) => Task.Run(async () =>
    {
        if (!IsLobbyOwner && !SentInvites.Any(invite => invite.Player.Id == playerId))
            return;

        await remote.RevokePlayerInvitationToLobby(playerId);
        Sent.Remove(invite => invite.Player.Id == playerId);
        SentInvitesChanged.Invoke();
    });

    /// <summary>Does nothing without an invitation into that lobby.</summary>
    public Task RefuseInvite(string lobbyId) => Task.Run(async () =>
    {
        if (!ReceivedInvites.Any(invite => invite.LobbyId == lobbyId))
            return;

        await remote.RefuseInvitationToLobby(lobbyId);
        Received.Remove(invite => invite.LobbyId == lobbyId);
        ReceivedInvitesChanged.Invoke();
    });

    public Task KickPlayer(string playerId) => AsOwner(() => remote.KickPlayerFromLobby(playerId));

    public Task SetLobbyName(string name) => AsOwner(() => remote.SetLobbyName(name));

    public Task SetLobbyType(Lobby.LobbyType type) => AsOwner(() => remote.SetLobbyType(MessageOf(type)));

    public Task SetLobbyOwner(string playerId) => AsOwner(() => remote.SetLobbyOwner(playerId));

    public Task SetLobbyMaxMembers(int maxMembers) => AsOwner(() => remote.SetLobbyMaxMembers(maxMembers));

    public Task SetLobbyJoinable(bool joinable) => AsOwner(() => remote.SetLobbyJoinable(joinable));

    /// <summary>Sets entries for all members. The server decides who may set which; an empty value removes its key.</summary>
    /// <exception cref="ArgumentNullException">The entries, a key or a value is missing.</exception>
    public Task SetLobbyData(IReadOnlyDictionary<string, string> entries)
    {
        ArgumentNullException.ThrowIfNull(entries);
        var message = new Protobuf.StringMap();
        foreach ((string key, string value) in entries)
            message.Entries.Add(key, value);
        return Task.Run(() => remote.SetLobbyData(message));
    }

    public Task DeleteLobbyData(string[] keys) => Task.Run(() => remote.DeleteLobbyData(keys));

    public Task SendChatMessage(string text) => Task.Run(() => remote.SendLobbyChatMsg(text));

    /// <summary>Tells the members which room the match is in.</summary>
    public Task SetLobbyRelayGame(VornRelayGame room) => Task.Run(() =>
    {
        ArgumentNullException.ThrowIfNull(room);
        return remote.SetLobbyRelayGame(RelayGameMapper.ToMessage(room));
    });

    async Task<Lobby> Enter(Func<Task<Protobuf.Lobby>> call)
    {
        Lobby lobby;
        bool invitesUsed, invitesLeftBehind;
        using (await Changes.Enter())
        {
            if (IsInLobby)
                throw new AlreadyInLobbyException();

            int connection = Volatile.Read(ref connections);
            lobby = await Read(await call());
            if (connection != Volatile.Read(ref connections) || !client.Connection.IsConnected)
                throw new RpcConnectionException("The connection was lost while the lobby was entered.");

            invitesUsed = Received.Remove(invite => invite.LobbyId == lobby.Id);
            invitesLeftBehind = Sent.Clear();
            currentLobby = lobby;
        }

        if (invitesUsed)
            ReceivedInvitesChanged.Invoke();
        if (invitesLeftBehind)
            SentInvitesChanged.Invoke();
        EnteredLobby.Invoke(new LobbyEntered(lobby));
        return lobby;
    }

    /// <summary>What only the owner may do ends without a word for everybody else.</summary>
    Task AsOwner(Func<Task> call) => Task.Run(() => IsLobbyOwner ? call() : Task.CompletedTask);

    static Protobuf.LobbyType MessageOf(Lobby.LobbyType type) =>
        EnumConverter<Protobuf.LobbyType, Lobby.LobbyType>.ToMessage(type);
}
