using Microsoft.Extensions.Logging;
using Quorvane.RpcSupport;
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn;

/// <summary>
/// The lobby that the player is in, and invitations. Operations only ask: the lobby changes when the server announces
/// the change, to whoever caused it too.
/// </summary>
public sealed partial class MatchmakingService : VornServiceBase
{
    readonly VornClient client;
    readonly MatchmakingRemoteService remote;
    readonly PlayerRemoteService playerRemote;
    readonly MatchmakingEventListener listener;
    readonly LobbyMapper lobbies;
    readonly LobbyInviteMapper lobbyInvites;
    readonly LobbyFilterMapper filters;
    readonly PlayerMapper players;
    volatile Lobby? currentLobby;
    int connections;

    public MatchmakingService(VornClient client, MatchmakingRemoteService remote, PlayerRemoteService playerRemote)
    {
        this.client = client;
        this.remote = remote;
        this.playerRemote = playerRemote;
        lobbies = new LobbyMapper(client.Log);
        lobbyInvites = new LobbyInviteMapper(client.Log);
        filters = new LobbyFilterMapper(client.Log);
        players = new PlayerMapper(client.Log);
        listener = new MatchmakingEventListener(this, client);

        EnteredLobby = new(client.Log);
        LeftLobby = new(client.Log);
        PlayerJoined = new(client.Log);
        PlayerLeft = new(client.Log);
        PlayerKicked = new(client.Log);
        PlayerInvited = new(client.Log);
        InviteRevoked = new(client.Log);
        InviteRefused = new(client.Log);
        InviteReceived = new(client.Log);
        NameChanged = new(client.Log);
        TypeChanged = new(client.Log);
        JoinableChanged = new(client.Log);
        MaxMembersChanged = new(client.Log);
        OwnerChanged = new(client.Log);
        DataChanged = new(client.Log);
        GameServerChanged = new(client.Log);
        RelayGameChanged = new(client.Log);
        ChatMessageReceived = new(client.Log);
        ReceivedInvitesChanged = new(client.Log);
        SentInvitesChanged = new(client.Log);
    }

    public VornCallback<LobbyEntered> EnteredLobby { get; }
    public VornCallback<LobbyLeft> LeftLobby { get; }
    public VornCallback<LobbyPlayerJoined> PlayerJoined { get; }
    public VornCallback<LobbyPlayerLeft> PlayerLeft { get; }
    public VornCallback<LobbyPlayerKicked> PlayerKicked { get; }
    public VornCallback<LobbyPlayerInvited> PlayerInvited { get; }
    public VornCallback<LobbyInviteRevoked> InviteRevoked { get; }
    public VornCallback<LobbyInviteRefused> InviteRefused { get; }
    public VornCallback<LobbyInviteReceived> InviteReceived { get; }
    public VornCallback<LobbyNameChange> NameChanged { get; }
    public VornCallback<LobbyTypeChange> TypeChanged { get; }
    public VornCallback<LobbyJoinableChange> JoinableChanged { get; }
    public VornCallback<LobbyMaxMembersChange> MaxMembersChanged { get; }
    public VornCallback<LobbyOwnerChange> OwnerChanged { get; }
    public VornCallback<LobbyDataChange> DataChanged { get; }
    public VornCallback<LobbyGameServerChange> GameServerChanged { get; }
    public VornCallback<LobbyRelayGameChange> RelayGameChanged { get; }
    public VornCallback<LobbyChatReceived> ChatMessageReceived { get; }
    public VornCallback ReceivedInvitesChanged { get; }
    public VornCallback SentInvitesChanged { get; }

    /// <exception cref="NotInLobbyException">There is none.</exception>
    public Lobby CurrentLobby => currentLobby ?? throw new NotInLobbyException();

    public bool IsInLobby => currentLobby is not null;

    public bool IsLobbyOwner => currentLobby is { } lobby && client.PlayerService.IsLocalPlayer(lobby.Owner);

    /// <summary>Whose lobbies the player may join; <see cref="LobbyInvite.Player"/> is who asked.</summary>
    public IReadOnlyList<LobbyInvite> ReceivedInvites => Received.Current;

    /// <summary>Whom the player asked into the current lobby, as long as they haven't answered.</summary>
    public IReadOnlyList<LobbyInvite> SentInvites => Sent.Current;

    /// <summary>
    /// Held while the lobby is entered and while an event changes it, so that events wait for the lobby they belong to.
    /// Nobody needs it to read, and notifications go out after it is free.
    /// </summary>
    internal Gate Changes { get; } = new();

    internal InviteList Received { get; } = new();
    internal InviteList Sent { get; } = new();

    public override async Task Load()
    {
        List<LobbyInvite> loaded = lobbyInvites.ToModelList(await remote.GetInvitesToLobby());
        Received.Replace(loaded);
        await client.Avatars.LoadAvatars(loaded.Select(invite => invite.Player));
        await TakeUpLobby();
    }

    public override void RegisterListeners() => client.RegisterListener(listener);

    public override void UnregisterListeners() => client.UnregisterListener(listener);

    public override void ResetState()
    {
        Interlocked.Increment(ref connections);
        currentLobby = null;
        Received.Clear();
        Sent.Clear();
    }

    /// <summary>The server took the player out of the lobby.</summary>
    internal void LoseLobby() => currentLobby = null;

    /// <summary>
    /// After a line that hung, or in a second window, the player is still in a lobby for the others. The own record names it.
    /// </summary>
    async Task TakeUpLobby()
    {
        VornPlayer own = players.ToModel(await playerRemote.GetPlayer());
        if (own.PlayInGame?.LobbyId is not { Length: > 0 } lobbyId)
            return;

        try
        {
            Protobuf.Lobby message = await remote.GetLobby(lobbyId);
            Lobby lobby = await Read(message);
            if (!lobby.IsMember(own))
                return;
            using (await Changes.Enter())
            {
                currentLobby = lobby;
                Sent.Replace(lobby.Invited
                    .Where(invited => message.Inviters.GetValueOrDefault(invited.Id) == own.Id)
                    .Select(invited => new LobbyInvite(lobby.Id, invited, UnixTime.NowMilliseconds)));
            }
        }
        catch (RpcException refusal)
        {
            client.Log.LogInformation("The lobby {Id} can't be entered again: {Reason}", lobbyId, refusal.Message);
        }
    }

    /// <summary>The pictures of everybody in the lobby are loaded before others see it.</summary>
    async Task<Lobby> Read(Protobuf.Lobby message)
    {
        Lobby lobby = lobbies.ToModel(message);
        await client.Avatars.LoadAvatars([.. lobby.Members, .. lobby.Invited]);
        return lobby;
    }
}
