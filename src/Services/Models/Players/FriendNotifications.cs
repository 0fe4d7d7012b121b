using Quorvane.Vorn.Player;

namespace Quorvane.Vorn.Friends;

public sealed record FriendNameChange(string PlayerId, string Name);

public sealed record FriendAvatarChange(string PlayerId, string AvatarId);

public sealed record FriendStatusChange(PlayerStatus Status, Friend Friend);

/// <summary>How many friend requests wait for the signed-in player's answer.</summary>
public sealed record FriendRequestCount(int Count);
