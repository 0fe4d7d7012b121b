using System.Collections.Concurrent;
using Microsoft.Extensions.Logging;
using Quorvane.RpcSupport;
using Quorvane.Vorn.Friends;

namespace Quorvane.Vorn;

/// <summary>
/// Private messages: the player's conversations, each with its newest message and its unread count. Groups are loaded
/// at sign-in; after that only conversations with friends are kept in step.
/// </summary>
public sealed class ChatService : VornServiceBase
{
    readonly VornClient client;
    readonly ChatRemoteService remote;
    readonly FriendsRemoteService friendsRemote;
    readonly ChatMessagesEventListener messagesListener;
    readonly ChatFriendsEventListener friendsListener;
    readonly ChatUserMapper chatUsers;
    readonly FriendChatMessageMapper messages;
    readonly FriendMapper friends;

    // Held while a conversation or the count changes, never during a call or a notification.
    readonly Lock state = new();
    volatile ConcurrentDictionary<string, ChatUser> conversations = new();
    volatile int unreadChatUsersCount;

    public ChatService(VornClient client, ChatRemoteService remote, FriendsRemoteService friendsRemote)
    {
        this.client = client;
        this.remote = remote;
        this.friendsRemote = friendsRemote;
        chatUsers = new ChatUserMapper(client.Log);
        messages = new FriendChatMessageMapper(client.Log);
        friends = new FriendMapper(client.Log);
        messagesListener = new ChatMessagesEventListener(this);
        friendsListener = new ChatFriendsEventListener(this, client.Avatars);
        MessageReceived = new(client.Log);
        ChatUserChanged = new(client.Log);
        ChatUserFriendChanged = new(client.Log);
        UnreadChatUsersCountChanged = new(client.Log);
        ChatUserAdded = new(client.Log);
    }

    public VornCallback<ChatMessageArrival> MessageReceived { get; }

    /// <summary>The newest message or the unread count of a known conversation changed.</summary>
    public VornCallback<ChatUserChange> ChatUserChanged { get; }

    /// <summary>The friend of a known conversation changed: name, picture, presence or relation.</summary>
    public VornCallback<ChatUserChange> ChatUserFriendChanged { get; }

    public VornCallback<UnreadCountChange> UnreadChatUsersCountChanged { get; }
    public VornCallback<ChatUserChange> ChatUserAdded { get; }

    /// <summary>How many conversations have unread messages.</summary>
    public int UnreadChatUsersCount => unreadChatUsersCount;

    public override async Task Load()
    {
        int unread = await remote.GetUnreadChatUsersCount();
        var loaded = new ConcurrentDictionary<string, ChatUser>();
        foreach (ChatUser conversation in chatUsers.ToModelList(await remote.GetChatUsers()))
            loaded.TryAdd(conversation.IsGroup ? conversation.ChatGroup.Id : conversation.Friend.Id, conversation);

        lock (state)
        {
            conversations = loaded;
            unreadChatUsersCount = unread;
        }

        await client.Avatars.LoadAndStoreAvatars(loaded.Values.SelectMany(
            conversation => conversation.IsGroup ? conversation.ChatGroup.Members : [conversation.Friend]));
    }

    public override void RegisterListeners()
    {
        client.RegisterListener(friendsListener);
        client.RegisterListener(messagesListener);
    }

    public override void UnregisterListeners()
    {
        client.UnregisterListener(friendsListener);
        client.UnregisterListener(messagesListener);
    }

    /// <summary>All conversations, the one with the newest message first.</summary>
    public List<ChatUser> GetChatUsers() =>
        [.. conversations.Values.OrderByDescending(conversation => conversation.LastMessageTime)];

    /// <param name="key">The friend's or the group's id.</param>
    public ChatUser? GetChatUser(string key) => conversations.GetValueOrDefault(key);

    /// <summary>One page of a conversation, counted from 0; the player's own messages have no sender.</summary>
    public Task<FriendChatMessage[]> GetFriendMsgs(string friendId, int page, int pageSize)
    {
        ArgumentNullException.ThrowIfNull(friendId);
        return Task.Run(async () =>
        {
            Protobuf.FriendChatMessage[] history = await remote.GetFriendMsgs(friendId, page, pageSize);
            var senders = new Dictionary<string, Friend?> { [client.PlayerService.Player?.Id ?? ""] = null };
            foreach (string senderId in history.Select(message => message.SenderId))
            {
                if (!senders.ContainsKey(senderId))
                    senders[senderId] = GetChatUser(senderId)?.Friend ?? await FetchFriend(senderId);
            }

            return Array.ConvertAll(history, message => messages.ToModel(message, senders[message.SenderId]));
        });
    }

    public Task<FriendChatMessage[]> GetGroupMsgs(string groupId, int page, int pageSize) =>
        Task.Run(async () => messages.ToModelArray(await remote.GetGroupMsgs(groupId, page, pageSize)));

    /// <returns>The message as it was sent.</returns>
    public Task<FriendChatMessage> SendFriendMsg(string friendId, string text)
    {
        ArgumentNullException.ThrowIfNull(friendId);
        ArgumentNullException.ThrowIfNull(text);
        return Task.Run(async () =>
        {
            await remote.SendFriendMsg(friendId, text);
            long time = UnixTime.NowMilliseconds;
            await AddMessage(friendId, text, time, unread: 0);
            return new FriendChatMessage { Text = text, Time = time };
        });
    }

    public Task SendGroupMsg(string groupId, string text)
    {
        ArgumentNullException.ThrowIfNull(groupId);
        ArgumentNullException.ThrowIfNull(text);
        return Task.Run(() => remote.SendGroupMsg(groupId, text));
    }

    /// <summary>Marks a conversation as read. Does nothing for a player without one.</summary>
    public Task ReadFriendMsgs(string friendId)
    {
        ArgumentNullException.ThrowIfNull(friendId);
        return Task.Run(async () =>
        {
            if (GetChatUser(friendId) is not { } conversation)
                return;

            await remote.ReadFriendMsgs(friendId);
            int? unread;
            lock (state)
            {
                unread = conversation.UnreadCount > 0 ? --unreadChatUsersCount : null;
                conversation.UnreadCount = 0;
            }

            RaiseUnreadCount(unread);
            ChatUserChanged.Invoke(new ChatUserChange(conversation));
        });
    }

    public Task ReadGroupMsgs(string groupId)
    {
        ArgumentNullException.ThrowIfNull(groupId);
        return Task.Run(() => remote.ReadGroupMsgs(groupId));
    }

    public Task DeleteFriendMsgs(string friendId)
    {
        ArgumentNullException.ThrowIfNull(friendId);
        return Task.Run(async () =>
        {
            await remote.DeleteFriendMsgs(friendId);
            int? unread;
            lock (state)
            {
                bool wasUnread = conversations.TryRemove(friendId, out ChatUser? deleted) && deleted.UnreadCount > 0;
                unread = wasUnread ? --unreadChatUsersCount : null;
            }

            RaiseUnreadCount(unread);
        });
    }

    public Task DeleteGroupMsgs(string groupId)
    {
        ArgumentNullException.ThrowIfNull(groupId);
        return Task.Run(() => remote.DeleteGroupMsgs(groupId));
    }

    internal async Task Receive(Protobuf.FriendChatMessage message)
    {
        ChatUser conversation = await AddMessage(message.SenderId, message.Text, message.Time, unread: 1);
        MessageReceived.Invoke(new ChatMessageArrival(messages.ToModel(message, conversation.Friend)));
    }

    /// <summary>Shows a message as its conversation's newest, and begins the conversation if there is none.</summary>
    async Task<ChatUser> AddMessage(string friendId, string text, long time, int unread)
    {
        Friend friend = GetChatUser(friendId)?.Friend ?? await FetchFriend(friendId);
        ChatUser? conversation;
        bool isNew;
        int? unreadConversations;
        lock (state)
        {
            isNew = !conversations.TryGetValue(friendId, out conversation);
            if (conversation is null)
                conversations[friendId] = conversation = new ChatUser(friend, text, time, unreadCount: 0);

            conversation.LastMessage = text;
            conversation.LastMessageTime = time;
            unreadConversations = unread > 0 && conversation.UnreadCount == 0 ? ++unreadChatUsersCount : null;
            conversation.UnreadCount += unread;
        }

        RaiseUnreadCount(unreadConversations);
        (isNew ? ChatUserAdded : ChatUserChanged).Invoke(new ChatUserChange(conversation));
        return conversation;
    }

    void RaiseUnreadCount(int? changed)
    {
        if (changed is { } count)
            UnreadChatUsersCountChanged.Invoke(new UnreadCountChange(count));
    }

    /// <summary>Someone whom the server no longer knows still wrote their messages: they keep the id alone.</summary>
    async Task<Friend> FetchFriend(string playerId)
    {
        try
        {
            Friend friend = friends.ToModel(await friendsRemote.GetPlayerFriendById(playerId));
            await client.Avatars.LoadAndStoreAvatar(friend);
            return friend;
        }
        catch (RpcException error)
        {
            client.Log.LogWarning(error, "The player {Player}, who has messages here, can't be fetched.", playerId);
            return new Friend { Id = playerId };
        }
    }
}
