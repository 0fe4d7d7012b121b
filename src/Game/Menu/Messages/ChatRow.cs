using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>A conversation in the list. Two rows are equal when they are about the same friend.</summary>
public sealed class ChatRow(ChatUser conversation) : IEquatable<ChatRow>
{
    public ChatUser Conversation { get; } = conversation ?? throw new ArgumentNullException(nameof(conversation));

    public Friend Friend => Conversation.Friend!;

    /// <summary>What the friend asks for now, or null.</summary>
    public LobbyInvite? Invite => FoxieVorn.Instance?.FindInvitation(Friend.Id);

    /// <summary>New messages, and an invitation that waits for its answer.</summary>
    public int UnreadCount => Conversation.UnreadCount + (Invite == null ? 0 : 1);

    /// <summary>Milliseconds since 1970, UTC.</summary>
    public long Time => Math.Max(Conversation.LastMessageTime, Invite?.Time ?? 0);

    /// <summary>The same conversation, with what is known of the friend now.</summary>
    public ChatRow With(Friend friend) => new(new ChatUser(friend, Conversation.LastMessage, Conversation.LastMessageTime, Conversation.UnreadCount));

    public bool Equals(ChatRow? other) => other != null && other.Friend.Id == Friend.Id;

    public override bool Equals(object? obj) => Equals(obj as ChatRow);

    public override int GetHashCode() => Friend.Id.GetHashCode(StringComparison.Ordinal);
}
