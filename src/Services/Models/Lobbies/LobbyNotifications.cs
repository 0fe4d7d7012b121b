/*
 * Carries what happens in and around a lobby as small records, one type for each kind of event, so
 * that a receiver can pick out the kind it handles. The records can't be reassigned, but they hold
 * references: a Friend or Lobby inside one can still change after the record was made.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn;

public sealed record LobbyEntered(Lobby Lobby);

/// <summary>
/// The lobby may be null, so a handler must not count on it to learn which one was left.
/// </summary>
public sealed record LobbyLeft(Lobby? Lobby);

public sealed record LobbyPlayerJoined(Friend Player);

public sealed record LobbyPlayerLeft(Friend Player);

public sealed record LobbyPlayerKicked(Friend Kicker, Friend Kicked);

public sealed record LobbyPlayerInvited(Friend Inviter, Friend Invitee);

public sealed record LobbyInviteRevoked(Friend Member, Friend Invitee);

public sealed record LobbyInviteRefused(Friend Member, Friend Invitee);

public sealed record LobbyInviteReceived(LobbyInvite Invite);

public sealed record LobbyNameChange(string Name);

public sealed record LobbyTypeChange(Lobby.LobbyType Type);

public sealed record LobbyJoinableChange(bool Joinable);

public sealed record LobbyMaxMembersChange(int MaxMembers);

public sealed record LobbyOwnerChange(Friend Owner);

/// <summary>The entries that changed; an empty value means that the key was removed.</summary>
public sealed record LobbyDataChange(IReadOnlyDictionary<string, string> Changes);

/// <summary>
/// Null is a valid value here and has to be handled.
/// </summary>
public sealed record LobbyGameServerChange(GameServerInfo? GameServer);

public sealed record LobbyRelayGameChange(VornRelayGame? RelayGame);

public sealed record LobbyChatReceived(LobbyChatMessage Message);
