namespace Quorvane.Vorn;

public sealed record ChatUserChange(ChatUser ChatUser);

public sealed record ChatMessageArrival(FriendChatMessage Message);

/// <summary>How many conversations have unread messages.</summary>
public sealed record UnreadCountChange(int Count);
