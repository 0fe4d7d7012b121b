using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Backend;

/// <summary>What others see of what a player does.</summary>
/// <param name="Game">Null while they are offline.</param>
/// <param name="LobbyId">Empty while they are in none.</param>
/// <param name="Room">Where they play; null while they are in no match.</param>
public sealed record Presence(OnlineStatus Status, GameVersion? Game = null, string LobbyId = "", RelayRoom? Room = null)
{
    public static readonly Presence Offline = new(OnlineStatus.StateOffline);

    /// <summary>Lobby and room aren't open to all. Whoever knows a match's room can follow the players there, so only friends learn it.</summary>
    public bool IsClosed { get; init; }

    /// <summary>Whoever sees where the player is may come there, too.</summary>
    public bool IsOpen { get; init; } = true;

    public Presence ForStrangers => IsClosed ? this with { LobbyId = "", Room = null } : this;
}

/// <summary>A player as everybody may see them; friends see more, see <see cref="KnownPlayer"/>.</summary>
public sealed record PlayerRecord(string Id, string Name, string AvatarId, Presence Presence);

/// <summary>A player, with what they are to the one who gets the record.</summary>
/// <param name="Whole">All that is known of them.</param>
/// <param name="Relation">To the one who gets the record.</param>
public sealed record KnownPlayer(PlayerRecord Whole, RelationshipStatus Relation)
{
    /// <summary>What the one who gets the record may see.</summary>
    public PlayerRecord Player => Relation == RelationshipStatus.Friend ? Whole : Whole with { Presence = Whole.Presence.ForStrangers };
}

public sealed record PlayerRenamed(IReadOnlyCollection<string> To, string PlayerId, string Name) : Notice(To);

/// <summary>A new name or picture.</summary>
public sealed record OwnProfileChanged(string PlayerId) : OwnNotice(PlayerId);

/// <summary>The player is in another lobby than before, or in none.</summary>
public sealed record OwnLobbyChanged(string PlayerId) : OwnNotice(PlayerId);

public sealed record AvatarChanged(IReadOnlyCollection<string> To, string PlayerId, string AvatarId) : Notice(To);

public sealed record PresenceChanged(IReadOnlyCollection<string> To, string PlayerId, Presence Presence) : Notice(To);
