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

    public VornCallback<LobbyInvite> LobbyInviteReceived { get; } = new(World.Current.Log);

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

    public Task RevokeLobbyInvite(string playerId) => Ask(new FoxieMessage(FoxieTypes.RevokeLobbyInvite) { ["userId"] = playerId });

    /// <summary>True: the lobby rests, and others may come. False: the owner is looking for a match.</summary>
    public void SetLobbyReady(bool isReady) =>
        Send(new FoxieMessage(FoxieTypes.SetLobbyProperty) { ["property"] = LobbyKeys.Joinable, ["value"] = isReady });
}
