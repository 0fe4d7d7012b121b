/*
 * Joins a conversation's latest message and unread count to exactly one partner: each public
 * constructor sets either Friend or ChatGroup, and IsGroup tells which.
 */
using System.Diagnostics.CodeAnalysis;
using Quorvane.Vorn.Friends;

namespace Quorvane.Vorn;

/// <summary>One conversation, with a friend or with a group.</summary>
public sealed class ChatUser
{
    public ChatUser(Friend friend, string lastMessage, long lastMessageTime, int unreadCount)
        : this(lastMessage, lastMessageTime, unreadCount)
    {
        ArgumentNullException.ThrowIfNull(friend);
        Friend = friend;
    }

    public ChatUser(ChatGroup group, string lastMessage, long lastMessageTime, int unreadCount)
        : this(lastMessage, lastMessageTime, unreadCount)
    {
        // A null group would leave both partners null, and IsGroup would answer false as for a
        // friend.
        ArgumentNullException.ThrowIfNull(group);
        ChatGroup = group;
    }

    ChatUser(string lastMessage, long lastMessageTime, int unreadCount)
    {
        LastMessage = lastMessage;
        LastMessageTime = lastMessageTime;
        UnreadCount = unreadCount;
    }

    public Friend? Friend { get; }
    public ChatGroup? ChatGroup { get; }

    /// <summary>
    /// The compiler takes ChatGroup as non-null after true and Friend after false, which holds only
    /// while both constructors reject null.
    /// </summary>
    [MemberNotNullWhen(true, nameof(ChatGroup))]
    [MemberNotNullWhen(false, nameof(Friend))]
    public bool IsGroup => ChatGroup is not null;

    public string LastMessage { get; internal set; }

    /// <summary>Milliseconds since 1970, UTC.</summary>
    public long LastMessageTime { get; internal set; }

    public int UnreadCount { get; set; }
}
