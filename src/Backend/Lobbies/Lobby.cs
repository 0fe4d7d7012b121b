using System.Collections.Immutable;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Backend;

/// <summary>A room of the relay that a lobby plays in.</summary>
public sealed record RelayRoom(string Region, string Name, string GameVersion);

/// <param name="Time">Milliseconds since 1970-01-01 00:00 UTC.</param>
public sealed record LobbyInvitation(string LobbyId, string InviterId, string InvitedId, long Time);

/// <summary>A party that gathers before a match. It never changes: a change makes a new one.</summary>
public sealed record Lobby(string Id, string OwnerId, string Name, LobbyType Type, int MaxMembers)
{
    public bool Joinable { get; init; } = true;

    /// <summary>In the order in which they came.</summary>
    public ImmutableArray<string> Members { get; init; } = [];

    public ImmutableArray<LobbyInvitation> Invitations { get; init; } = [];

    /// <summary>Who was sent away. Only a new invitation lets them in again.</summary>
    public ImmutableHashSet<string> Kicked { get; init; } = [];

    public ImmutableDictionary<string, string> Data { get; init; } = ImmutableDictionary<string, string>.Empty;

    public GameServerData? GameServer { get; init; }

    /// <summary>Where the members play. Gone when the lobby is opened again.</summary>
    public RelayRoom? Room { get; init; }

    public bool IsClosed => Type != LobbyType.Public;

    /// <summary>
    /// Who sees this member may join them: in the lobby, or in the match that it plays. A lobby for friends takes those of its owner only.
    /// </summary>
    public bool IsOpenBeside(string member) => Room != null ? Type != LobbyType.Private
        : Joinable && Members.Length < MaxMembers && (Type == LobbyType.Public || (Type == LobbyType.FriendsOnly && member == OwnerId));

    public bool IsInvited(string playerId) => Invitations.Any(invitation => invitation.InvitedId == playerId);
}

/// <summary>A lobby as one player sees it: friends are that player's among the members.</summary>
public sealed record LobbyView(Lobby Lobby, IReadOnlyList<KnownPlayer> Members, IReadOnlyList<KnownPlayer> Invited);
