using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove.Websocket;

/// <summary>The party that the player gathers before a match.</summary>
public sealed partial class FoxieVorn
{
    /// <summary>It has come, gone, or is different now.</summary>
    public VornCallback LobbyChanged { get; } = new(World.Current.Log);

    public VornCallback<LobbyEvent> LobbyEventHappened { get; } = new(World.Current.Log);

    public VornCallback<LobbyChatMessage> LobbyChatReceived { get; } = new(World.Current.Log);

    /// <summary>The owner has found a match for everybody.</summary>
    public VornCallback<VornRelayGame> LobbyRoomPublished { get; } = new(World.Current.Log);

    /// <summary>What others have asked and the player hasn't answered: one of each inviter. They go when they are withdrawn, too. Changes with the profile.</summary>
    public IReadOnlyList<LobbyInvite> Invitations => [.. Profile.GetRecords(ProfileKeys.Invitations).Select(ParseInvitation)];

    public LobbyInvite? FindInvitation(string inviterId) => Invitations.FirstOrDefault(invitation => invitation.Player.Id == inviterId);

    public bool IsInLobby => Profile.Get(ProfileKeys.Lobby) != null;

    public bool IsLobbyOwner => Profile.IsLoaded && IsInLobby && Profile.GetText($"{ProfileKeys.Lobby}/{LobbyKeys.Owner}") == Profile.GetText(ProfileKeys.Id);

    /// <summary>Null while the player is in none.</summary>
    public Lobby? GetLobby()
    {
        if (Profile.Get(ProfileKeys.Lobby) is not FoxieMessage lobby)
            return null;
        var type = (Lobby.LobbyType)(lobby.FindNumber(LobbyKeys.Type) ?? 0);
        VornRelayGame? room = RoomText.Read(lobby.FindText(LobbyKeys.Room) ?? "") is var (region, name) ? new VornRelayGame(region, name, "") : null;
        return new Lobby(
            lobby.FindText(LobbyKeys.Id) ?? "",
            lobby.FindText(LobbyKeys.Owner) ?? "",
            "",
            type,
            lobby.FindNumber(LobbyKeys.Joinable) == 1,
            type == Lobby.LobbyType.Private ? 10 : 5,
            (lobby.FindTable(LobbyKeys.Data) ?? []).ToDictionary(entry => entry.Key, entry => entry.Value as string ?? ""),
            Profile.GetRecords($"{ProfileKeys.Lobby}/{LobbyKeys.Members}").Select(ParseFriend),
            Profile.GetRecords($"{ProfileKeys.Lobby}/{LobbyKeys.Invited}").Select(ParseFriend),
            gameServer: null,
            relayGame: room);
    }

    /// <summary>The player leaves the one that they are in, as with <see cref="JoinLobby"/>, if the request succeeds.</summary>
    public Task CreateLobby() => Ask(new FoxieMessage(FoxieTypes.CreateLobby));

    public Task JoinLobby(string lobbyId) => Ask(new FoxieMessage(FoxieTypes.JoinLobby) { ["id"] = lobbyId });

    public Task LeaveLobby() => Ask(new FoxieMessage(FoxieTypes.LeaveLobby));

    public Task InviteToLobby(string playerId) => Ask(new FoxieMessage(FoxieTypes.InviteToLobby) { ["userId"] = playerId });

    public Task RevokeLobbyInvite(string playerId) => Ask(new FoxieMessage(FoxieTypes.RevokeLobbyInvite) { ["userId"] = playerId });

    public Task RejectLobbyInvite(string lobbyId) => Ask(new FoxieMessage(FoxieTypes.RejectLobbyInvite) { ["id"] = lobbyId });

    public Task KickFromLobby(string playerId) => Ask(new FoxieMessage(FoxieTypes.KickFromLobby) { ["userId"] = playerId });

    public Task SayToLobby(string text) => Ask(new FoxieMessage(FoxieTypes.LobbyChat) { ["text"] = text });

    /// <summary>The other members follow there. Refused when the lobby was opened again meanwhile.</summary>
    public Task PublishRoom(string region, string roomName, CancellationToken cancellation) =>
        Ask(new FoxieMessage(FoxieTypes.PublishRoom) { ["room"] = RoomText.Of(region, roomName) }, cancellation);

    /// <summary>Only the owner may. The lobby changes when the server says so.</summary>
    public Task SetLobbyProperty(string property, object value) =>
        Ask(new FoxieMessage(FoxieTypes.SetLobbyProperty) { ["property"] = property, ["value"] = value });

    /// <summary>True: the lobby rests, and others may come. False: the owner is looking for a match.</summary>
    public Task SetLobbyReady(bool isReady, CancellationToken cancellation = default) =>
        Ask(new FoxieMessage(FoxieTypes.SetLobbyProperty) { ["property"] = LobbyKeys.Joinable, ["value"] = isReady }, cancellation);
}
