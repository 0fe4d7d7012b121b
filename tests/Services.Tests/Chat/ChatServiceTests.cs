/*
 * Checks how ChatService keeps its list of conversations, their unread counts and the authors of
 * messages in step with the server. SignIn prepares the server's answers and writes each callback
 * as a short text into player.Heard, so a test can compare the events and their order in one
 * assertion. Receive plays the part of a friend who writes, while other changes come from the
 * player's own calls. The local player has the id "me".
 */
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Quorvane.Vorn.Protobuf;
using Xunit;
using ChatUser = Quorvane.Vorn.Protobuf.ChatUser;
using FriendChatMessage = Quorvane.Vorn.Protobuf.FriendChatMessage;

namespace Quorvane.Services.Tests.Chat;

public sealed class ChatServiceTests
{
    [Fact]
    public async Task Unread_conversations_are_counted_through_their_whole_life()
    {
        await using SignedInPlayer player = await SignIn();
        ChatService chat = player.Client.ChatService;
        // Conversations are counted here, not messages: ann's three unread messages make 1, and
        // bob's two will raise it to 2.
        Assert.Equal(1, chat.UnreadChatUsersCount);

        await Receive(player, "bob", "Hi", time: 200);
        await Receive(player, "bob", "There?", time: 300);
        // The newest message comes first: bob at 300, ann at 100, club at 50. A group has no
        // Friend, so its own id is taken.
        Assert.Equal(["bob", "ann", "club"], chat.GetChatUsers().Select(user => user.Friend?.Id ?? user.ChatGroup!.Id));
        Assert.Equal(2, chat.GetChatUser("bob")?.UnreadCount);

        await chat.ReadFriendMsgs("bob");
        await chat.ReadFriendMsgs("bob");
        await chat.ReadFriendMsgs("nobody");
        await chat.DeleteFriendMsgs("ann");
        Assert.Null(chat.GetChatUser("ann"));
        Assert.Equal(0, chat.UnreadChatUsersCount);
        // Bob's first message raises the count and adds the conversation, while the second only
        // changes it. Reading him lowers the count to 1, reading him again reports a change but no
        // new count, and deleting ann's unread conversation brings it to 0.
        Assert.Equal(
            ["unread 2", "added bob", "BOB: Hi", "changed bob", "BOB: There?", "unread 1", "changed bob", "changed bob", "unread 0"],
            player.Heard);
        // Bob is looked up for his first message and already known for the second. Of the three
        // reads, two reach the server.
        Assert.Single(player.Server.Calls("getPlayerFriendById"));
        Assert.Equal(2, player.Server.Calls("readFriendMsgs").Length);
    }

    [Fact]
    public async Task A_sent_message_begins_a_conversation_without_unread_messages()
    {
        await using SignedInPlayer player = await SignIn();
        Vorn.FriendChatMessage sent = await player.Client.ChatService.SendFriendMsg("bob", "Hello");

        Vorn.ChatUser conversation = player.Client.ChatService.GetChatUsers()[0];
        // The player's own message leaves the unread count at 0, and the conversation takes over
        // the time of the message that SendFriendMsg returned.
        Assert.Equal(("bob", "Hello", sent.Time, 0), (conversation.Friend?.Id, conversation.LastMessage, conversation.LastMessageTime, conversation.UnreadCount));
        Assert.Null(sent.Sender);
        Assert.Equal(["added bob"], player.Heard);

        player.Server.Answer("sendFriendMsg", _ => throw new RpcSupport.RpcError3102());
        await Assert.ThrowsAsync<RpcSupport.RpcError3102>(() => player.Client.ChatService.SendFriendMsg("bob", "Lost"));
        // A refused message must not show up as the last one, so the conversation changes only
        // after the server has accepted it.
        Assert.Equal("Hello", conversation.LastMessage);
    }

    [Fact]
    public async Task A_history_shows_every_author_even_one_who_is_gone()
    {
        await using SignedInPlayer player = await SignIn();
        player.Server.Answer("getFriendMsgs", new[]
        {
            new FriendChatMessage { SenderId = "ann" },
            new FriendChatMessage { SenderId = "me" },
            new FriendChatMessage { SenderId = "bob" },
            new FriendChatMessage { SenderId = "gone" },
            new FriendChatMessage { SenderId = "bob" },
        });

        Vorn.FriendChatMessage[] history = await player.Client.ChatService.GetFriendMsgs("ann", 0, 10);

        // The player's own messages have a null sender. Ann is known from her conversation, so
        // only bob and "gone" are looked up, bob once for two messages; the failed lookup of
        // "gone" still leaves a sender with that id.
        Assert.Equal(["ann", null, "bob", "gone", "bob"], history.Select(message => message.Sender?.Id));
        Assert.Equal(2, player.Server.Calls("getPlayerFriendById").Length);
    }

    [Fact]
    public async Task A_conversation_shows_its_friend_as_they_are()
    {
        await using SignedInPlayer player = await SignIn();
        await player.Server.Push("FriendsRemoteEventListener", "onFriendNameChanged", "ann", "Anna");
        // The conversation outlives the friendship: ann stays in the list with the status None.
        // The stranger has no conversation, so nothing is heard about them.
        await player.Server.Push("FriendsRemoteEventListener", "onFriendRemoved", "ann");
        await player.Server.Push("FriendsRemoteEventListener", "onFriendRemoved", "a stranger");
        await player.HandleEvents();

        Vorn.Friends.Friend ann = player.Client.ChatService.GetChatUser("ann")!.Friend!;
        Assert.Equal(("Anna", Vorn.Friends.RelationshipStatus.None), (ann.Name, ann.RelationshipStatus));
        Assert.Equal(["friend ann", "friend ann"], player.Heard);
    }

    /// <summary>
    /// Waits until the pushed message has been handled, so that a test can assert right after the
    /// call.
    /// </summary>
    static async Task Receive(SignedInPlayer player, string senderId, string text, long time)
    {
        await player.Server.Push("MessagesRemoteEventListener", "onMsgFromFriend", new FriendChatMessage { SenderId = senderId, Text = text, Time = time });
        await player.HandleEvents();
    }

    /// <summary>With an unread conversation with ann and a group.</summary>
    static async Task<SignedInPlayer> SignIn()
    {
        SignedInPlayer player = await SignedInPlayer.Start(server =>
        {
            server.Answer("getUnreadChatUsersCount", 1);
            server.Answer("getChatUsers", new[]
            {
                new ChatUser { Group = new Group { Id = "club" }, LastMessageTime = 50 },
                new ChatUser { Friend = Records.Friend("ann"), LastMessageTime = 100, UnreadCount = 3 },
            });
            server.Answer("getPlayerFriendById", call => call.Argument<string>(0) == "gone"
                ? throw new RpcSupport.RpcError404()
                : Records.Friend(call.Argument<string>(0)));
        });

        ChatService chat = player.Client.ChatService;
        // The callbacks are attached after Start, so Heard holds nothing from the sign-in itself.
        player.Hear(chat.UnreadChatUsersCountChanged, change => $"unread {change.Count}");
        player.Hear(chat.ChatUserAdded, change => $"added {change.ChatUser.Friend?.Id}");
        player.Hear(chat.ChatUserChanged, change => $"changed {change.ChatUser.Friend?.Id}");
        player.Hear(chat.ChatUserFriendChanged, change => $"friend {change.ChatUser.Friend?.Id}");
        player.Hear(chat.MessageReceived, arrival => $"{arrival.Message.Sender?.Name}: {arrival.Message.Text}");
        return player;
    }
}
