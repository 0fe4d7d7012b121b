using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Backend;

/// <summary>What others see of what a player does.</summary>
/// <param name="Game">Null while he is offline.</param>
/// <param name="LobbyId">Empty while he is in none.</param>
/// <param name="Room">Where he plays; null while he is in no match.</param>
public sealed record Presence(OnlineStatus Status, GameVersion? Game = null, string LobbyId = "", RelayRoom? Room = null)
{
    public static readonly Presence Offline = new(OnlineStatus.StateOffline);
}

/// <summary>A player as others see him.</summary>
public sealed record PlayerRecord(string Id, string Name, string AvatarId, Presence Presence);

/// <summary>A player, with what he is to the one who gets the record.</summary>
public sealed record KnownPlayer(PlayerRecord Player, RelationshipStatus Relation);

public sealed record PlayerRenamed(IReadOnlyCollection<string> To, string PlayerId, string Name) : Notice(To);

/// <summary>A new name or picture.</summary>
public sealed record OwnProfileChanged(string PlayerId) : OwnNotice(PlayerId);

/// <summary>The player is in another lobby than before, or in none.</summary>
public sealed record OwnLobbyChanged(string PlayerId) : OwnNotice(PlayerId);

public sealed record AvatarChanged(IReadOnlyCollection<string> To, string PlayerId, string AvatarId) : Notice(To);

public sealed record PresenceChanged(IReadOnlyCollection<string> To, string PlayerId, Presence Presence) : Notice(To);
