/*
 * Checks the rules of lobbies through the services themselves: who hears of a change, who may
 * join, invite, kick and write, and when a call is refused. xUnit makes a new instance for each
 * test case and awaits InitializeAsync before it, so every case starts with Anna alone in her own
 * private lobby for three, and with Boris and Clara outside. A test then drives Lobbies as one
 * player or another and reads the outcome from Lobbies.Get, from the refusal that Refused.Why
 * brings back, or from services.Notices and Hear. Time moves by services.Clock, not by waiting.
 */
using Quorvane.Backend.Tests.Support;
using Quorvane.Zandrove.Websocket;
using Xunit;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Backend.Tests.Lobbies;

public sealed class LobbiesTests : IAsyncLifetime
{
    readonly TestServices services = new();
    /// <summary>
    /// These hold the ids that Join returns, not the names: the tests compare them with OwnerId and
    /// Members.
    /// </summary>
    string anna = "";
    string boris = "";
    string clara = "";
    string lobbyId = "";

    Backend.Lobbies Lobbies => services.Rules.Lobbies;

    public async ValueTask InitializeAsync()
    {
        anna = await services.Join("Anna");
        boris = await services.Join("Boris");
        clara = await services.Join("Clara");
        // The tests count on these settings: Private keeps Boris and Clara out until they are
        // invited or the type changes, and the third place is the last one.
        lobbyId = (await Lobbies.Create(anna, "Party", LobbyType.Private, 3)).Lobby.Id;
    }

    public ValueTask DisposeAsync()
    {
        services.Dispose();
        return ValueTask.CompletedTask;
    }

    [Fact]
    public async Task Everybody_hears_what_concerns_him_in_the_right_order()
    {
        await Lobbies.Invite(anna, boris);
        // Hear doesn't repeat itself: after the next step Anna's list holds LobbyJoined alone,
        // though nothing was cleared in between.
        Assert.Equal([nameof(LobbyInvited)], services.Hear(anna));
        Assert.Equal([nameof(LobbyInvitationReceived)], services.Hear(boris));

        await Lobbies.Join(boris, lobbyId);
        // Looked up in Notices because Hear leaves this kind out: the list for Boris is empty just
        // below.
        Assert.Contains(services.Notices, notice => notice is OwnInvitationsChanged own && own.PlayerId == boris);   // or their menu would still ask them
        Assert.Equal([nameof(LobbyJoined)], services.Hear(anna));
        Assert.Empty(services.Hear(boris));

        await Lobbies.Invite(anna, clara);
        // Drops the notices of Clara's invitation, so that the lists below begin with the leaving.
        services.Notices.Clear();
        await Lobbies.Leave(anna);
        // Anna's open invitation to Clara ends with her leaving, and that is told first, while
        // Anna still belongs to the lobby. So she hears of the revocation too, but not of the new
        // owner or of her own departure.
        Assert.Equal([nameof(LobbyInvitationRevoked), nameof(LobbyOwnerChanged), nameof(LobbyLeft)], services.Hear(boris));
        Assert.Equal([nameof(LobbyInvitationRevoked)], services.Hear(clara));
        Assert.Equal([nameof(LobbyInvitationRevoked)], services.Hear(anna));
        Assert.Equal(boris, Lobbies.Get(boris, lobbyId).Lobby.OwnerId);
    }

    [Fact]
    public async Task A_kick_is_told_while_both_are_members_and_a_lost_connection_leaves()
    {
        await Lobbies.SetType(anna, LobbyType.Public);
        await Lobbies.Join(boris, lobbyId);
        await Lobbies.Join(clara, lobbyId);
        services.Notices.Clear();

        Assert.Equal(Refusal.NotLobbyOwner, await Refused.Why(Lobbies.Kick(boris, clara)));
        await Lobbies.Kick(anna, boris);
        // The kicked player is among the receivers, so the notice has to be addressed before he is
        // taken off the list of members.
        Assert.Equal([anna, boris, clara], services.Notices.OfType<LobbyKicked>().Single().To);
        Assert.Equal([anna, clara], Lobbies.Get(anna, lobbyId).Lobby.Members);

        await services.Disconnect(anna);
        // Losing the connection counts as leaving, for the owner too: Clara remains as the one
        // member.
        Assert.Equal([clara], Lobbies.Get(clara, lobbyId).Lobby.Members);
        await services.Disconnect(clara);
        // With its last member the lobby itself is gone. Boris was kicked from it, which would
        // give NotInvited if it still existed, so its existence is looked at first.
        Assert.Equal(Refusal.LobbyGone, await Refused.Why(Lobbies.Join(boris, lobbyId)));
    }

    [Fact]
    public async Task A_lobby_keeps_all_its_members_and_goes_to_whoever_has_been_there_longest()
    {
        await Lobbies.SetType(anna, LobbyType.Public);
        // Clara comes before Boris, against the order in which they signed up, so that the last
        // assertion can tell length of stay from age of account.
        await Lobbies.Join(clara, lobbyId);
        await Lobbies.Join(boris, lobbyId);
        // Three members don't fit into two places. The call carries a new type as well, and the
        // next line shows that neither half was applied.
        Assert.Equal(Refusal.LobbyFull, await Refused.Why(Lobbies.SetType(anna, LobbyType.FriendsOnly, maxMembers: 2)));
        Assert.Equal((LobbyType.Public, 3), (Lobbies.Get(anna, lobbyId).Lobby.Type, Lobbies.Get(anna, lobbyId).Lobby.MaxMembers));

        await Lobbies.Leave(anna);
        Assert.Equal(clara, Lobbies.Get(boris, lobbyId).Lobby.OwnerId);
    }

    /// <summary>Else friends would be offered a door that is closed to them.</summary>
    [Fact]
    public async Task Friends_see_whether_they_could_come_too()
    {
        Assert.False(IsOpen(anna));   // by invitation
        await Lobbies.SetType(anna, LobbyType.Public);
        Assert.True(IsOpen(anna));
        await Lobbies.Join(boris, lobbyId);
        await Lobbies.SetType(anna, LobbyType.FriendsOnly);
        // Both sit in the same lobby, yet the answer differs by player: the friends it admits are
        // those of Anna, not those of Boris.
        Assert.Equal((true, false), (IsOpen(anna), IsOpen(boris)));   // for friends of its owner
        await Lobbies.SetType(anna, LobbyType.Public);
        await Lobbies.Join(clara, lobbyId);
        Assert.False(IsOpen(boris));   // full
        await Lobbies.Leave(clara);
        // Boris is open again because a place is free, and Clara reads as open after leaving too.
        Assert.Equal((true, true), (IsOpen(boris), IsOpen(clara)));
        await Lobbies.SetJoinable(anna, false);
        Assert.False(IsOpen(boris));   // looking for a match
        // The lobby is still not joinable here. The published room alone makes its members open
        // again.
        await Lobbies.PublishRoom(anna, new RelayRoom("eu", "defuse 1", "1"));
        Assert.True(IsOpen(boris));   // in it

        // Looks through Anna's eyes, at herself as well. Nobody has made friends in this test, so
        // the view doesn't depend on friendship.
        bool IsOpen(string player) => services.Rules.Friends.Get(anna, player).Whole.Presence.IsOpen;
    }

    [Fact]
    public async Task Joining_needs_a_place_and_a_right()
    {
        Assert.Equal(Refusal.NotInvited, await Refused.Why(Lobbies.Join(boris, lobbyId)));
        // An outsider without an invitation can't tell a private lobby from a missing one by Get,
        // whereas Join answers NotInvited. Get throws at once instead of returning a task, hence
        // Assert.Throws.
        Assert.Equal(Refusal.LobbyGone, Assert.Throws<RefusedException>(() => Lobbies.Get(boris, lobbyId)).Reason);

        await Lobbies.SetType(anna, LobbyType.FriendsOnly);
        Assert.Equal(Refusal.NotInvited, await Refused.Why(Lobbies.Join(boris, lobbyId)));
        await services.Rules.Friends.Request(anna, boris);
        await services.Rules.Friends.Accept(boris, anna);
        await Lobbies.SetJoinable(anna, false);
        // Boris has the right by now, as a friend of the owner, so the closed door is what is left
        // to stop him.
        Assert.Equal(Refusal.LobbyClosed, await Refused.Why(Lobbies.Join(boris, lobbyId)));
        await Lobbies.SetJoinable(anna, true);
        await Lobbies.Join(boris, lobbyId);

        // Two places for two members is still allowed, and makes the lobby full for what follows.
        await Lobbies.SetMaxMembers(anna, 2);
        // An ordinary member may invite, and a full lobby doesn't prevent it. The lack of a place
        // shows when Clara tries to join.
        await Lobbies.Invite(boris, clara);
        Assert.Equal(Refusal.LobbyFull, await Refused.Why(Lobbies.Join(clara, lobbyId)));
        // One place is too few for the two who are here. The same number is accepted in the search
        // test, where Anna is alone.
        Assert.Equal(Refusal.Invalid, await Refused.Why(Lobbies.SetMaxMembers(anna, 1)));
        Assert.Equal(Refusal.Invalid, await Refused.Why(Lobbies.SetMaxMembers(anna, 256)));
        foreach (int most in new[] { 0, 256 })
            Assert.Equal(Refusal.Invalid, await Refused.Why(Lobbies.Create(anna, "", LobbyType.Private, most)));

        await services.Rules.Friends.Block(clara, anna);
        // Takes away the open invitation from Boris first, so that Anna's call can't pass as a
        // mere repetition of it.
        await Lobbies.Refuse(clara, lobbyId);
        Assert.Equal(Refusal.Blocked, await Refused.Why(Lobbies.Invite(anna, clara)));
    }

    [Theory]
    [InlineData(LobbyType.Public)]
    [InlineData(LobbyType.FriendsOnly)]
    [InlineData(LobbyType.Private)]
    public async Task Who_was_kicked_comes_back_by_a_new_invitation_only(LobbyType type)
    {
        // Friendship gives Boris a right to enter the FriendsOnly lobby, as Public does by itself.
        // So in these two cases the refusal after the kick can come from nothing but the kick.
        await services.Rules.Friends.Request(anna, boris);
        await services.Rules.Friends.Accept(boris, anna);
        await Lobbies.SetType(anna, type);
        await Lobbies.Invite(anna, boris);
        await Lobbies.Join(boris, lobbyId);

        await Lobbies.Kick(anna, boris);
        Assert.Equal(Refusal.NotInvited, await Refused.Why(Lobbies.Join(boris, lobbyId)));
        await Lobbies.Invite(anna, boris);
        await Lobbies.Join(boris, lobbyId);
        // He is let in once more and stands behind Anna, as a newcomer does.
        Assert.Equal([anna, boris], Lobbies.Get(anna, lobbyId).Lobby.Members);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Whom_a_stranger_has_asked_in_vain_is_left_alone_for_some_minutes(bool isRefused)
    {
        // The two are strangers here. Whether he declines or she takes it back, the same pause
        // must follow.
        await Lobbies.Invite(anna, boris);
        if (isRefused)
            await Lobbies.Refuse(boris, lobbyId);
        else
            await Lobbies.Revoke(anna, boris);
        Assert.Equal(Refusal.TooOften, await Refused.Why(Lobbies.Invite(anna, boris)));
        // The pause belongs to the two players and not to the lobby, so a new lobby doesn't get
        // round it. Clara, whom Anna hasn't asked before, can be invited meanwhile.
        await Lobbies.Create(anna, "Another", LobbyType.Private, 3);
        Assert.Equal(Refusal.TooOften, await Refused.Why(Lobbies.Invite(anna, boris)));
        await Lobbies.Invite(anna, clara);

        services.Clock.Advance(TimeSpan.FromMinutes(6));
        await Lobbies.Invite(anna, boris);
        // Anna has moved to another lobby, so lobbyId no longer names the one he is invited to.
        // This refusal starts a new pause, and the friendship made next has to lift it without the
        // clock moving.
        await Lobbies.Refuse(boris, Lobbies.FindCurrent(anna)!.Lobby.Id);
        await services.Rules.Friends.Request(anna, boris);
        await services.Rules.Friends.Accept(boris, anna);
        await Lobbies.Invite(anna, boris);
        Assert.Single(Lobbies.InvitationsOf(boris));
    }

    [Fact]
    public async Task Who_came_when_a_stranger_asked_can_be_asked_again_at_once()
    {
        // Still strangers, as in the test above, but an invitation that was accepted starts no
        // pause, even if he leaves again at once.
        await Lobbies.Invite(anna, boris);
        await Lobbies.Join(boris, lobbyId);
        await Lobbies.Leave(boris);
        await Lobbies.Invite(anna, boris);
        Assert.Single(Lobbies.InvitationsOf(boris));
    }

    [Fact]
    public async Task Whoever_is_there_already_is_neither_let_in_nor_asked_again()
    {
        await Lobbies.Invite(anna, boris);
        // Inviting the same player twice goes through without a refusal and leaves one invitation.
        await Lobbies.Invite(anna, boris);
        Assert.Single(Lobbies.InvitationsOf(boris));
        await Lobbies.Join(boris, lobbyId);
        services.Notices.Clear();
        await Lobbies.Join(anna, lobbyId);
        await Lobbies.Invite(boris, anna);
        Assert.Equal(Refusal.Unknown, await Refused.Why(Lobbies.Kick(anna, anna)));
        // Joining one's own lobby and inviting a member complete without effect, and kicking
        // oneself is refused. None of the three may tell anybody anything.
        Assert.Empty(services.Notices);
        Assert.Equal(anna, Lobbies.Get(boris, lobbyId).Lobby.OwnerId);
    }

    [Fact]
    public async Task An_invitation_ends_and_those_of_others_stay()
    {
        string david = await services.Join("David"), emma = await services.Join("Emma");
        // The cast gives the collection expression a type to loop over. Boris stands in the
        // middle, so that his going shows whether the others keep their order.
        foreach (string invited in (string[])[clara, boris, david])
            await Lobbies.Invite(anna, invited);
        await Lobbies.Join(boris, lobbyId);
        Assert.Equal([clara, david], Invited());
        await Lobbies.Revoke(anna, david);
        await Lobbies.Invite(boris, emma);
        Assert.Equal([clara, emma], Invited());
        // His invitation to Emma goes with him while Anna's to Clara stays, which is why a single
        // one is expected below.
        await Lobbies.Leave(boris);

        // She can look at it also while it lets nobody in.
        await Lobbies.SetJoinable(anna, false);
        Assert.Equal(clara, Assert.Single(Lobbies.Get(clara, lobbyId).Invited).Whole.Id);

        IEnumerable<string> Invited() => Lobbies.Get(anna, lobbyId).Lobby.Invitations.Select(static invitation => invitation.InvitedId);
    }

    [Fact]
    public async Task A_search_finds_lobbies_that_the_player_could_join()
    {
        Assert.Empty(Find());
        await Lobbies.SetType(anna, LobbyType.FriendsOnly);
        Assert.Empty(Find());
        await Lobbies.SetType(anna, LobbyType.Public);
        Assert.Equal([lobbyId], Find());
        // The filter comes on top of the rules: the lobby is open to Boris but is called Party.
        Assert.Empty(Lobbies.Find(boris, static lobby => lobby.Name == "Another"));
        // Anna alone fills a lobby for one, so the search passes over it.
        await Lobbies.SetMaxMembers(anna, 1);
        Assert.Empty(Find());
        // Makes room again, so that the closed door is the one reason for the empty result after
        // it.
        await Lobbies.SetMaxMembers(anna, 2);
        await Lobbies.SetJoinable(anna, false);
        Assert.Empty(Find());

        IEnumerable<string> Find() => Lobbies.Find(boris, static _ => true).Select(static view => view.Lobby.Id);
    }

    [Fact]
    public async Task What_is_written_on_a_lobby_has_an_end()
    {
        string page = new('x', 4000);
        for (int i = 0; i < 7; i++)
            await Lobbies.SetData(anna, new Dictionary<string, string> { [$"{i}"] = page });
        // Writing adds to what is there: seven pages with their keys make 28,007 characters, and
        // an eighth would bring them to 32,008.
        Assert.Equal(Refusal.Invalid, await Refused.Why(Lobbies.SetData(anna, new Dictionary<string, string> { ["8"] = page })));
        // The numbers 10 to 402 are 393 new keys, which with the seven pages make 400 entries. The
        // next one is refused although it adds just two characters.
        await Lobbies.SetData(anna, Enumerable.Range(10, 393).ToDictionary(static i => $"{i}", static _ => "x"));
        Assert.Equal(Refusal.Invalid, await Refused.Why(Lobbies.SetData(anna, new Dictionary<string, string> { ["8"] = "x" })));
    }

    [Fact]
    public async Task Maps_go_with_their_mode_and_a_room_with_the_search()
    {
        var room = new RelayRoom("eu", "defuse 1", "1");
        await Lobbies.SetGameMode(anna, "defuse");
        await Lobbies.SetData(anna, new Dictionary<string, string> { [LobbyKeys.Levels] = "square" });
        // Setting the mode it already has keeps the maps. A different one drops them and leaves
        // the mode as the sole entry.
        await Lobbies.SetGameMode(anna, "defuse");
        Assert.Equal("square", Lobbies.Get(anna, lobbyId).Lobby.Data[LobbyKeys.Levels]);
        await Lobbies.SetGameMode(anna, "armsRace");
        Assert.Equal([LobbyKeys.GameMode], Lobbies.Get(anna, lobbyId).Lobby.Data.Keys);

        // Whoever opened the lobby again has called the search off: what it still finds leads nobody anywhere.
        Assert.Equal(Refusal.Invalid, await Refused.Why(Lobbies.PublishRoom(anna, room)));
        await Lobbies.SetJoinable(anna, false);
        await Lobbies.PublishRoom(anna, room);
        Assert.Equal(room, Lobbies.Get(anna, lobbyId).Lobby.Room);
        // Opening the lobby also clears the room, so a room can't outlast the search it came from.
        await Lobbies.SetJoinable(anna, true);
        Assert.Null(Lobbies.Get(anna, lobbyId).Lobby.Room);
    }

    [Fact]
    public async Task A_lobby_awaits_a_hundred_players_and_no_more()
    {
        string[] guests = await Task.WhenAll(Enumerable.Range(0, 100).Select(i => services.Rules.Accounts.Create($"Guest {i}")));
        foreach (string[] some in guests.Chunk(20))
        {
            await Task.WhenAll(some.Select(guest => Lobbies.Invite(anna, guest)));
            // Five minutes pass in all, so the first invitations must still count after that time
            // for the last assertion to hold.
            services.Clock.Advance(TimeSpan.FromMinutes(1));
        }

        // Boris would be the hundred and first. The limit is on open invitations: the lobby has
        // three places and still took a hundred.
        Assert.Equal(Refusal.Invalid, await Refused.Why(Lobbies.Invite(anna, boris)));
    }

    [Fact]
    public async Task Members_write_their_badge_and_the_owner_everything()
    {
        await Lobbies.SetType(anna, LobbyType.Public);
        await Lobbies.Join(boris, lobbyId);
        await Lobbies.Invite(anna, clara);
        // The invitation is Anna's, and being a member gives Boris no right to withdraw it.
        Assert.Equal(Refusal.NotLobbyOwner, await Refused.Why(Lobbies.Revoke(boris, clara)));
        await Lobbies.SetData(anna, new Dictionary<string, string> { ["map"] = "square", ["mode"] = "defuse" });
        await Lobbies.SetData(boris, new Dictionary<string, string> { [Vorn.Lobby.BadgeKey(boris)] = "105" });
        Assert.Equal(Refusal.NotLobbyOwner, await Refused.Why(Lobbies.SetData(boris, new Dictionary<string, string> { [Vorn.Lobby.BadgeKey(anna)] = "1" })));
        // His own badge was accepted just before. One key beyond it is enough to have the call
        // refused.
        Assert.Equal(Refusal.NotLobbyOwner, await Refused.Why(Lobbies.SetData(boris, new Dictionary<string, string> { [Vorn.Lobby.BadgeKey(boris)] = "105", ["mode"] = "armsRace" })));
        await Lobbies.SetData(anna, new Dictionary<string, string> { ["map"] = "" });

        // Sorted, because the order of the keys isn't part of the rule. The prefix is spelled out,
        // so changing the form of BadgeKey fails here.
        Assert.Equal(["badge_" + boris, "mode"], Lobbies.Get(boris, lobbyId).Lobby.Data.Keys.Order());
    }
}
