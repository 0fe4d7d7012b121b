/*
 * Checks how two players' relationship changes, how lists and searches are divided into pages, and
 * who is told about a player's name, picture and whereabouts. InitializeAsync lets Anna and Boris
 * join before each test, and their ids are kept in fields. Each side has its own view of the
 * relationship: Friends.Get with Anna first tells what Boris is to her. What players hear is read
 * from services.Notices, which tests clear just before the step that matters.
 */
using Quorvane.Backend.Tests.Support;
using Xunit;
using static Quorvane.Vorn.Friends.RelationshipStatus;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;
using RelationshipStatus = Quorvane.Vorn.Friends.RelationshipStatus;

namespace Quorvane.Backend.Tests.Players;

public sealed class FriendsTests : IAsyncLifetime
{
    readonly TestServices services = new();
    /// <summary>
    /// Both hold player ids, not names, and are filled by InitializeAsync since joining has to be
    /// awaited.
    /// </summary>
    string anna = "";
    string boris = "";

    Friends Friends => services.Rules.Friends;

    public async ValueTask InitializeAsync()
    {
        anna = await services.Join("Anna");
        // The Cyrillic name lets the search test check that case is ignored beyond Latin letters.
        boris = await services.Join("Борис");
    }

    public ValueTask DisposeAsync()
    {
        services.Dispose();
        return ValueTask.CompletedTask;
    }

    /// <summary>Steps of Anna (a) and Boris (b), then what each is to the other, and what the other one heard of the last step.</summary>
    [Theory]
    [InlineData("a request", RequestRecipient, RequestInitiator, "RelationChanged")]
    [InlineData("a request, b accept", Friend, Friend, "RelationChanged")]
    [InlineData("a request, b request", Friend, Friend, "RelationChanged")]
    [InlineData("a request, a revoke", None, None, "RelationChanged")]
    [InlineData("a request, b ignore", RequestRecipient, Ignored, "")]
    [InlineData("a request, b ignore, a revoke, a request", RequestRecipient, Ignored, "")]
    [InlineData("a request, b accept, a remove", None, None, "RelationChanged")]
    [InlineData("a request, b accept, a block", Blocked, None, "RelationChanged")]
    [InlineData("a request, a block", Blocked, None, "RelationChanged")]
    [InlineData("b block, a request", RequestRecipient, Blocked, "")]
    [InlineData("a block, a unblock", None, None, "")]
    public async Task Both_see_what_they_are_to_each_other(string steps, RelationshipStatus borisToAnna, RelationshipStatus annaToBoris, string heard)
    {
        string other = "";
        foreach (string step in steps.Split(", "))
        {
            // A step is one letter for the doer, a space and a verb: "b accept" makes Boris the
            // doer and "accept" the verb.
            string doer = step[0] == 'a' ? anna : boris;
            other = step[0] == 'a' ? boris : anna;
            // Cleared before each step, so that only the notices of the last one are left for the
            // comparison at the end.
            services.Notices.Clear();
            RelationshipStatus returned = await Do(step[2..], doer, other);
            // What a step returns has to be the doer's own view, the same that Get gives
            // afterwards.
            Assert.Equal(Friends.Get(doer, other).Relation, returned);
        }

        Assert.Equal(borisToAnna, Friends.Get(anna, boris).Relation);
        Assert.Equal(annaToBoris, Friends.Get(boris, anna).Relation);
        Assert.Equal(heard, string.Join(", ", services.Hear(other)));
    }

    [Fact]
    public async Task A_request_that_was_taken_back_cannot_be_accepted()
    {
        await Friends.Request(anna, boris);
        await Friends.Revoke(anna, boris);
        Assert.Equal(Refusal.Unknown, await Refused.Why(Friends.Accept(boris, anna)));
        await Friends.Request(anna, boris);
        // Ignoring doesn't keep the request alive: once Anna takes it back, Boris can't accept it
        // any more.
        await Friends.Ignore(boris, anna);
        await Friends.Revoke(anna, boris);
        Assert.Equal(Refusal.Unknown, await Refused.Why(Friends.Accept(boris, anna)));
        Assert.Equal(Refusal.Invalid, await Refused.Why(Friends.Request(anna, anna)));
    }

    [Fact]
    public async Task Nobody_asks_again_and_again()
    {
        for (int i = 0; i < 50; i++)
        {
            await Friends.Request(anna, boris);
            await Friends.Revoke(anna, boris);
        }

        // Fifty requests, each taken back, use up Anna's allowance, and the fifty-first is
        // refused.
        Assert.Equal(Refusal.TooOften, await Refused.Why(Friends.Request(anna, boris)));
        await Friends.Request(boris, anna);
        // Now the same call answers a request from Boris, and that goes through and makes them
        // friends although Anna has just been refused.
        Assert.Equal(Friend, await Friends.Request(anna, boris));
    }

    [Fact]
    public async Task Lists_and_searches_have_pages_of_any_size()
    {
        for (int i = 0; i < 5; i++)
        {
            string other = await services.Join($"Zoe {i}");
            await Friends.Request(other, anna);
            await Friends.Accept(anna, other);
        }

        Assert.Equal(5, Friends.List(anna, [Friend], 0, int.MaxValue).Count);
        // Page number times page size is far beyond an int here. The result has to be an empty
        // page, not an overflow or the first page.
        Assert.Empty(Friends.List(anna, [Friend], int.MaxValue, int.MaxValue));
        Assert.Empty(Friends.List(anna, [RequestInitiator, Blocked], 0, 10));
        // Pages count from 0, so page 1 of size 2 skips two friends and shows the third and
        // fourth.
        Assert.Equal(["Zoe 2", "Zoe 3"], Friends.List(anna, [Friend], 1, 2).Select(friend => friend.Player.Name));
        Assert.Equal(["Zoe 4"], Friends.Search(anna, "zOE", 2, 2).Select(friend => friend.Player.Name));
        await services.Join("Zoe");
        await services.Join("Chloe Zoe");
        Assert.Equal(["Zoe", "Zoe 0", "Zoe 1"], Friends.Search(anna, "zoe", 0, 3).Select(friend => friend.Player.Name));   // who is called just so comes first
        Assert.Equal([boris], Friends.Search(anna, "борис", 0, 10).Select(friend => friend.Player.Id));
        Assert.Equal([boris], Friends.Search(anna, boris, 0, 10).Select(friend => friend.Player.Id));
        // A percent sign is searched for as it stands and doesn't match everybody. Nor does a
        // player find herself, even by her id.
        Assert.Empty(Friends.Search(anna, "%", 0, 10));
        Assert.Empty(Friends.Search(anna, anna, 0, 10));
        Assert.Equal(Refusal.Invalid, Assert.Throws<RefusedException>(() => Friends.List(anna, [Friend], -1, 10)).Reason);
    }

    [Fact]
    public async Task Friends_and_chat_partners_hear_of_name_picture_and_presence_but_blocked_players_do_not()
    {
        string clara = await services.Join("Clara");
        string david = await services.Join("David");
        await Friends.Request(anna, boris);
        await Friends.Accept(boris, anna);
        await services.Rules.Chat.SendToPlayer(anna, clara, "Hello");
        // The message makes David a chat partner like Clara, so that his blocking Anna is the only
        // difference between them.
        await services.Rules.Chat.SendToPlayer(anna, david, "Hello");
        await Friends.Block(david, anna);
        services.Notices.Clear();

        await services.Rules.Players.Rename(anna, "Anna; the 1st");
        await services.Rules.Players.SetAvatar(anna, [0xFF, 0xD8, 0xFF, 0xE0]);
        await services.Disconnect(anna);

        // Notices of type OwnNotice are left out, so that only what others are told is compared.
        Notice[] heard = [.. services.Notices.Where(notice => notice is not OwnNotice)];
        Assert.Equal([nameof(PlayerRenamed), nameof(AvatarChanged), nameof(PresenceChanged)], heard.Select(notice => notice.GetType().Name));
        // All three go to Boris as a friend and to Clara as a chat partner, and David is missing
        // from each.
        Assert.All(heard, notice => Assert.Equal(new[] { boris, clara }.Order(), notice.To.Order()));
    }

    /// <summary>Whoever knows the lobby or the room can come there.</summary>
    [Theory]
    [InlineData(LobbyType.Public, true)]
    [InlineData(LobbyType.Private, false)]
    public async Task Only_friends_hear_where_somebody_is_in_private(LobbyType type, bool isToldToStrangers)
    {
        string stranger = await services.Join("Clara");
        await Friends.Request(anna, boris);
        await Friends.Accept(boris, anna);
        await services.Rules.Chat.SendToPlayer(anna, stranger, "Hello");
        services.Notices.Clear();
        string lobby = (await services.Rules.Lobbies.Create(anna, "", type, 5)).Lobby.Id;
        // The friend gets the lobby's id in both cases. The chat partner gets it for the public
        // lobby and an empty id for the private one.
        Assert.Equal((lobby, isToldToStrangers ? lobby : ""), (LastHeardBy(boris), LastHeardBy(stranger)));

        // Last throws if there is no such notice, so the stranger must hear of a change of
        // presence even when the lobby is kept from her.
        string LastHeardBy(string player) => services.Notices.OfType<PresenceChanged>().Last(notice => notice.PlayerId == anna && notice.To.Contains(player)).Presence.LobbyId;
    }

    /// <summary>
    /// Words without an arm of their own end in Remove, which is how "remove" gets there. A new
    /// verb in the rows above needs its own arm.
    /// </summary>
    Task<RelationshipStatus> Do(string step, string playerId, string other) => step switch
    {
        "request" => Friends.Request(playerId, other),
        "revoke" => Friends.Revoke(playerId, other),
        "accept" => Friends.Accept(playerId, other),
        "ignore" => Friends.Ignore(playerId, other),
        "block" => Friends.Block(playerId, other),
        "unblock" => Friends.Unblock(playerId, other),
        _ => Friends.Remove(playerId, other),
    };
}
