/*
 * Converts presence from the outside in: the status, then the place in the game, then the relay
 * game. A missing place or relay game becomes null, not an empty object.
 */
namespace Quorvane.Vorn.Player;

/// <summary>Presence: what a player does, and in which room.</summary>
static class PlayerStatusMapper
{
    public static PlayerStatus ToModel(Protobuf.PlayerStatus message) => new(
        ToModel(message.PlayInGame),
        EnumConverter<Protobuf.OnlineStatus, OnlineStatus>.ToModel(message.OnlineStatus));

    static PlayInGame? ToModel(Protobuf.PlayInGame? message) => message is null
        ? null
        : new PlayInGame(
            message.GameCode, message.GameVersion, message.LobbyId, RelayGameMapper.ToModel(message.MatchRoom));
}
