/*
 * Tests the chat rules against a fresh TestServices for each test, with Anna and Boris joined
 * beforehand. Messages go in through SendToPlayer and SendToGroup and are read back as
 * conversations, pages and unread counts, mostly from the receiver's side. Pages run from the
 * newest message to the oldest. Time is the services' own clock, which moves only when a test
 * advances it, so the limit on frequent sending can be reached and lifted at will.
 */
using Quorvane.Backend.Tests.Support;
using Xunit;

namespace Quorvane.Backend.Tests.Chat;

public sealed class ChatTests : IAsyncLifetime
{
    readonly TestServices services = new();
    string anna = "";
    string boris = "";

    Backend.Chat Chat => services.Rules.Chat;

    public async ValueTask InitializeAsync()
    {
        anna = await services.Join("Anna");
        boris = await services.Join("Boris");
    }

    public ValueTask DisposeAsync()
    {
        services.Dispose();
        return ValueTask.CompletedTask;
    }

    [Fact]
    public async Task Messages_are_counted_read_and_deleted_for_one_player_alone()
    {
        // Separators, a line break, a null character and an emoji must come back unchanged.
        const string odd = "1;2%3#4|🎯\n\0!";
        await Chat.SendToPlayer(anna, boris, "first");
        await Chat.SendToPlayer(anna, boris, odd);

        Conversation seen = Assert.Single(Chat.Conversations(boris));
        Assert.Equal((anna, odd, 2), (seen.Partner!.Player.Id, seen.LastMessage.Text, seen.Unread));
        // CountUnread counts conversations, so two messages from Anna make 1; CountUnreadMessages
        // below counts the messages themselves and gives 2.
        Assert.Equal((1, 0), (Chat.CountUnread(boris), Chat.CountUnread(anna)));
        Assert.Equal(2, Chat.CountUnreadMessages(boris));
        Assert.Equal([odd, "first"], Chat.WithPlayer(boris, anna, 0, 10).Select(message => message.Text));
        // Skipping one and taking one passes over the newest message and reaches the first.
        Assert.Equal(["first"], Chat.WithPlayer(boris, anna, 1, 1).Select(message => message.Text));

        await Chat.Delete(boris, anna);
        Assert.Empty(Chat.Conversations(boris));
        Assert.Empty(Chat.WithPlayer(boris, anna, 0, 10));
        Assert.Equal(0, Chat.CountUnread(boris));
        // Deleting empties Boris's view alone; Anna still has both messages.
        Assert.Equal(2, Chat.WithPlayer(anna, boris, 0, 10).Count);

        // A new message reopens the conversation for Boris without bringing the deleted ones back.
        await Chat.SendToPlayer(anna, boris, "again");
        Assert.Equal(["again"], Chat.WithPlayer(boris, anna, 0, 10).Select(message => message.Text));
        await Chat.MarkRead(boris, anna);
        Assert.Equal(0, Chat.CountUnread(boris));
    }

    [Fact]
    public async Task Older_pages_hold_each_message_once_while_new_ones_come()
    {
        for (int number = 1; number <= 45; number++)
            await Send(number);
        // The first page holds 45 down to 26. The loop then fetches 25 to 6 and 5 to 1, and ends
        // at an empty page.
        var seen = new List<ChatMessage>(Chat.WithPlayer(boris, anna, 0, 20));
        int next = 46;
        while (Chat.WithPlayerBefore(boris, anna, seen[^1].Id, 20) is { Count: > 0 } older)
        {
            seen.AddRange(older);
            // A new message arrives after each older page. Paging by offset would shift by one and
            // repeat a message; asking for those before the last seen Id doesn't.
            await Send(next++);
        }

        Assert.Equal(Enumerable.Range(1, 45).Reverse().Select(number => $"{number}"), seen.Select(message => message.Text));

        async Task Send(int number)
        {
            // A second for each message keeps the 45 within the limit on sending at once.
            services.Clock.Advance(TimeSpan.FromSeconds(1));
            await (number % 2 == 0 ? Chat.SendToPlayer(anna, boris, $"{number}") : Chat.SendToPlayer(boris, anna, $"{number}"));
        }
    }

    [Fact]
    public async Task Nobody_writes_to_who_blocked_him_or_to_nobody()
    {
        await services.Rules.Friends.Block(boris, anna);
        Assert.Equal(Refusal.Blocked, await Refused.Why(Chat.SendToPlayer(anna, boris, "please")));
        Assert.Equal(Refusal.Unknown, await Refused.Why(Chat.SendToPlayer(anna, "12", "hello")));
        Assert.Equal(Refusal.Invalid, await Refused.Why(Chat.SendToPlayer(anna, anna, "hello")));
        // At 2001 characters a message is too long.
        Assert.Equal(Refusal.Invalid, await Refused.Why(Chat.SendToPlayer(anna, boris, new string('x', 2001))));
    }

    [Fact]
    public async Task Nobody_writes_without_pause_and_old_messages_make_room()
    {
        const int atOnce = 30, kept = 1000;
        int sent = 0;
        while (sent < kept + atOnce)
        {
            // Thirty messages are started together, and all must be accepted; the next one,
            // without a pause, is refused.
            await Task.WhenAll(Enumerable.Range(sent, atOnce).Select(number => Chat.SendToPlayer(anna, boris, $"{number}")));
            sent += atOnce;
            Assert.Equal(Refusal.TooOften, await Refused.Why(Chat.SendToPlayer(anna, boris, "one more")));
            // One second for each message sent makes room for the next full batch.
            services.Clock.Advance(TimeSpan.FromSeconds(atOnce));
        }

        Assert.Equal($"{sent - 1}", Assert.Single(Chat.Conversations(boris)).LastMessage.Text);
        // The loop ends at 1050 sent, numbered 0 to 1049. With 1000 kept, the oldest left is 50,
        // at offset 999, and offset 1000 is empty.
        Assert.Equal($"{sent - kept}", Assert.Single(Chat.WithPlayer(boris, anna, kept - 1, 1)).Text);
        Assert.Empty(Chat.WithPlayer(boris, anna, kept, 1));
    }

    [Fact]
    public async Task A_group_is_for_its_members()
    {
        string clara = await services.Join("Clara");
        Assert.Equal(Refusal.NotFriends, await Refused.Why(services.Rules.Groups.Create(anna, [boris])));
        await services.Rules.Friends.Request(anna, boris);
        await services.Rules.Friends.Accept(boris, anna);
        // Anna names herself among the members but is counted once: the group has two.
        ChatGroup group = await services.Rules.Groups.Create(anna, [boris, anna]);
        // Friendship and group creation may have left notices; only those of the message itself
        // matter below.
        services.Notices.Clear();

        await Chat.SendToGroup(anna, group.Id, "hello all");
        Assert.Empty(services.Notices);
        Conversation seen = Assert.Single(Chat.Conversations(boris));
        Assert.Equal(("Anna, Boris", 2, 1), (seen.Group!.Name, seen.Group.Members.Count, seen.Unread));
        Assert.Equal((1, 0), (Chat.CountUnread(boris), Chat.CountUnreadMessages(boris)));   // the game's own list has no groups
        Assert.Equal(Refusal.Unknown, await Refused.Why(Chat.SendToGroup(clara, group.Id, "me too")));
        // An outsider who reads gets an empty list, while one who writes is refused.
        Assert.Empty(Chat.InGroup(clara, group.Id, 0, 10));

        await services.Rules.Groups.Join(clara, group.Id);
        // Clara joins by the group's Id and sees the message sent before she came.
        Assert.Single(Chat.InGroup(clara, group.Id, 0, 10));
        foreach (string member in new[] { anna, boris, clara })
            await services.Rules.Groups.Leave(member, group.Id);
        // When the last member has left, the group's Id is no longer known, even to a former
        // member.
        Assert.Equal(Refusal.Unknown, await Refused.Why(services.Rules.Groups.Join(clara, group.Id)));
    }
}
