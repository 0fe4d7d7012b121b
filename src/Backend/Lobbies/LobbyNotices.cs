using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Backend;

// What lobbies tell their members, and those whom they invite. Records of players are written for the one who gets them.

public sealed record LobbyJoined(string PlayerId, KnownPlayer Newcomer) : Notice([PlayerId]);

public sealed record LobbyLeft(IReadOnlyCollection<string> To, string LeaverId) : Notice(To);

public sealed record LobbyKicked(IReadOnlyCollection<string> To, string KickerId, string KickedId) : Notice(To);

/// <summary>A member has entered a match, or left it. The others may want to follow.</summary>
public sealed record LobbyMemberMoved(IReadOnlyCollection<string> To) : Notice(To);

public sealed record LobbyInvited(string PlayerId, string InviterId, KnownPlayer Invited) : Notice([PlayerId]);

public sealed record LobbyInvitationReceived(string PlayerId, KnownPlayer Inviter, string LobbyId) : Notice([PlayerId]);

/// <summary>The player has answered one.</summary>
public sealed record OwnInvitationsChanged(string PlayerId) : OwnNotice(PlayerId);

public sealed record LobbyInvitationRevoked(IReadOnlyCollection<string> To, string InviterId, string InvitedId) : Notice(To);

public sealed record LobbyInvitationRefused(IReadOnlyCollection<string> To, string InviterId, string InvitedId) : Notice(To);

public sealed record LobbyOwnerChanged(IReadOnlyCollection<string> To, string OwnerId) : Notice(To);

public sealed record LobbyRenamed(IReadOnlyCollection<string> To, string Name) : Notice(To);

public sealed record LobbyTypeChanged(IReadOnlyCollection<string> To, LobbyType Type) : Notice(To);

public sealed record LobbyJoinableChanged(IReadOnlyCollection<string> To, bool Joinable) : Notice(To);

public sealed record LobbyMaxMembersChanged(IReadOnlyCollection<string> To, int MaxMembers) : Notice(To);

/// <summary>An empty value: the key is gone.</summary>
public sealed record LobbyDataChanged(IReadOnlyCollection<string> To, IReadOnlyDictionary<string, string> Changes) : Notice(To);

public sealed record LobbyGameServerChanged(IReadOnlyCollection<string> To, GameServerData Server) : Notice(To);

public sealed record LobbyRoomChanged(IReadOnlyCollection<string> To, RelayRoom Room) : Notice(To);

public sealed record LobbyChatted(IReadOnlyCollection<string> To, string SenderId, string Text) : Notice(To);
