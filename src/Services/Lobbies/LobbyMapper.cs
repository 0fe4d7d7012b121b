/*
 * Builds a whole Lobby from the server's message, with one FriendMapper for members and invited
 * players alike. MatchmakingEventListener reuses the static conversions when a single field
 * changes.
 */
using System.Collections.Concurrent;
using Microsoft.Extensions.Logging;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn;

public sealed class LobbyMapper(ILogger log) : ModelMapper<Protobuf.Lobby, Lobby>(log)
{
    readonly FriendMapper friends = new(log);

    /// <summary>
    /// The data goes into a dictionary of its own, so later changes to the message don't reach the
    /// lobby.
    /// </summary>
    public override Lobby ToModel(Protobuf.Lobby message) => new(
        message.Id,
        message.OwnerId,
        message.Name,
        TypeOf(message.Type),
        message.Joinable,
        message.MaxMembers,
        new ConcurrentDictionary<string, string>(message.Data),
        friends.ToModelList(message.Members),
        friends.ToModelList(message.Invited),
        GameServerOf(message.GameServer),
        RelayGameMapper.ToModel(message.MatchRoom));

    internal static Lobby.LobbyType TypeOf(Protobuf.LobbyType type) =>
        EnumConverter<Protobuf.LobbyType, Lobby.LobbyType>.ToModel(type);

    /// <summary>
    /// Null stands for a lobby without a game server and is passed on.
    /// </summary>
    internal static GameServerInfo? GameServerOf(Protobuf.GameServer? message) =>
        message is null ? null : new GameServerInfo(message.Id, message.ExtraText, message.ExtraInt);
}
