/*
 * Checks which friend actions are offered between two players and what they bring about, over a
 * LobbyParty whose players are numbered 0 and 1. State is read inside party.Worlds.In with a
 * player's number, because singletons such as FoxieVorn.Instance belong to the world that is
 * asked. What one player does reaches the other later, so a test acts with party.Do and then waits
 * with party.Wait for the other side to see it. Find, Get, Do and Offered wrap these steps, and
 * BeginMatch gives the tests about following a friend a running match.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

public sealed class FriendActionsTests : IDisposable
{
    /// <summary>
    /// xUnit builds the class anew for each test, so no friendship or lobby is carried over from
    /// one test to the next.
    /// </summary>
    readonly LobbyParty party = new(2);

    public void Dispose() => party.Dispose();

    [Fact]
    public void Each_step_offers_the_next_one()
    {
        Friend partner = Find(party.Ids[1]);
        Assert.Equal([FriendAction.InviteFriendToLobby, FriendAction.SendMessage, FriendAction.AddFriend], Offered(partner));
        // Do first asserts that the action is offered, so each call also checks the list of the
        // state before it.
        Do(0, partner, FriendAction.AddFriend);
        // The status names the part of the other one: they received the request. On their side the
        // same request reads RequestInitiator.
        Assert.Equal(RelationshipStatus.RequestRecipient, partner.RelationshipStatus);
        Assert.DoesNotContain(FriendAction.AddFriend, Offered(partner));
        // Adding again right after this passes only if the withdrawal made the offer return.
        Do(0, partner, FriendAction.RevokeFriend);
        Do(0, partner, FriendAction.AddFriend);

        // Two requests were made and one was withdrawn, so exactly one may be left with the other
        // player.
        party.Wait(() => party.Worlds.In(1, static () => FoxieVorn.Instance!.GetFriendRequestCount() == 1));
        Friend asker = Get(party.Worlds.In(1, static () => FoxieVorn.Instance!.GetFriendsByStatus(RelationshipStatus.RequestInitiator, 0, 10)))[0];
        // Adding somebody who has asked already accepts their request; no second action is needed
        // for that.
        Do(1, asker, FriendAction.AddFriend);
        party.Wait(() => party.Worlds.In(0, () => FoxieVorn.Instance!.IsFriend(partner.Id)));
        // The object from the search isn't relied on to learn what the other player does, so the
        // friend is fetched again.
        partner = party.Worlds.In(0, () => FoxieVorn.Instance!.FindFriend(partner.Id)!);
        Assert.Equal([FriendAction.InviteFriendToLobby, FriendAction.SendMessage, FriendAction.RemoveFriend], Offered(partner));

        // Whoever has no lobby gets one with the first invitation.
        Do(0, partner, FriendAction.InviteFriendToLobby);
        // The invitation is still open, so the offer to invite has turned into the one to revoke
        // it.
        Assert.Equal([FriendAction.RevokeLobbyInvite, FriendAction.SendMessage, FriendAction.RemoveFriend], Offered(partner));
        party.Wait(() => party.Worlds.In(1, static () => FoxieVorn.Instance!.Invitations.Count == 1));
        party.Do(1, static () => LobbyActions.AcceptInvite(FoxieVorn.Instance!.Invitations[0].LobbyId));
        party.Wait(() => party.LobbyOf(0)!.Members.Length == 2);
        // Player 0 made the lobby and may therefore kick; inviting is gone because the friend is
        // already inside.
        Assert.Equal([FriendAction.SendMessage, FriendAction.KickLobbyMember, FriendAction.RemoveFriend], Offered(partner));
        Assert.Empty(Offered(party.Worlds.In(0, static () => FoxieVorn.Instance!.GetOwnPlayer()!)));
        // Seen from player 1, who only joined, the same lobby offers no kicking.
        Assert.Equal([FriendAction.SendMessage, FriendAction.RemoveFriend], Offered(party.Worlds.In(1, () => FoxieVorn.Instance!.FindFriend(party.Ids[0])!), to: 1));

        // Ignoring ends the friendship on both sides: the list of player 0 empties although they
        // did nothing.
        party.Do(1, () => FoxieVorn.Instance!.IgnoreFriend(party.Ids[0]));
        party.Wait(() => party.Worlds.In(0, static () => FoxieVorn.Instance!.GetFriends().Length == 0));
    }

    [Fact]
    public void Friends_are_offered_the_doors_that_are_open_to_them()
    {
        // With 1 - player each asks the other: 0 adds 1, then 1 adds 0. The second call meets an
        // open request, which makes them friends.
        foreach (int player in new[] { 0, 1 })
            party.Do(player, () => FoxieVorn.Instance!.AddFriend(party.Ids[1 - player]));
        party.Do(0, LobbyActions.CreateLobby);
        party.Wait(OffersJoin);
        // A private lobby takes the offer away from the friend, and the invitation below brings it
        // back without a change of type.
        party.Set(LobbyKeys.Type, (int)Lobby.LobbyType.Private);
        party.Wait(() => !OffersJoin());
        party.Do(0, () => LobbyActions.InviteToLobby(party.Ids[1]));
        party.Wait(OffersJoin);

        // As long as the friend isn't known yet the pattern fails and the answer is false, so this
        // can be waited on from the start.
        bool OffersJoin() => party.Worlds.In(1, () => FoxieVorn.Instance!.FindFriend(party.Ids[0]) is { } friend && FriendActions.Get(FriendAction.JoinGameOrLobby).IsAvailable(friend));
    }

    /// <summary>The list of requests doesn't change under the player's mouse, so it may be old.</summary>
    [Fact]
    public void A_request_that_was_accepted_meanwhile_is_not_withdrawn()
    {
        Friend partner = Find(party.Ids[1]);
        Do(0, partner, FriendAction.AddFriend);
        party.Do(1, () => FoxieVorn.Instance!.AddFriend(party.Ids[0]));
        party.Wait(() => party.Worlds.In(0, () => FoxieVorn.Instance!.IsFriend(partner.Id)));
        // This is the precondition of the test: the friendship exists, but the object in hand
        // still tells of a request.
        Assert.Equal(RelationshipStatus.RequestRecipient, partner.RelationshipStatus);
        party.Worlds.In(0, () =>
        {
            FriendActions.Execute(FriendAction.RevokeFriend, partner, null);
            return true;
        });
        // Something that must not happen can't be waited for, so a second passes before the check.
        party.Run(1);
        Assert.True(party.Worlds.In(0, () => FoxieVorn.Instance!.IsFriend(partner.Id)));
    }

    [Fact]
    public void The_notice_of_a_request_leads_to_it_also_from_the_list_of_requests()
    {
        // The list of requests is open before the request arrives, so the notice has to lead to a
        // screen that is already there.
        party.Do(0, static () => MainController.Instance!.OpenFriendRequests());
        party.Run(1);
        party.Do(1, () => FoxieVorn.Instance!.AddFriend(party.Ids[0]));
        party.Wait(() => party.Worlds.In(0, static () => MainController.Instance!.Notice.IsVisible));
        party.Worlds.In(0, static () =>
        {
            // The handler is called directly and gets null for its event, so it has to work
            // without one.
            MainController.Instance!.Notice.Owner.Require<Button>().OnPointerClick(null!);
            return true;
        });
        party.Wait(() => party.Worlds.In(0, static () => RequestsTabController.Instance!.Owner.GetBelow<FriendsPagingScrollView>()!.Items.Count == 1));
    }

    /// <summary>By a notice, and from the row where they asked.</summary>
    [Fact]
    public void Who_has_asked_for_a_friendship_hears_that_it_was_accepted()
    {
        party.Do(0, static () => MainController.Instance!.Open(FriendsController.Instance!));
        party.Worlds.In(0, () =>
        {
            FriendsController.Instance!.ShowFindTab();
            FindFriendsTabController.Instance!.Find(party.Ids[1]);
            return true;
        });
        // The search answers later; until then no row is visible and FindRow gives null.
        party.Wait(() => FindRow() != null);
        party.Worlds.In(0, () =>
        {
            FindRow()!.Wanted!.Owner.Require<ButtonEx>().OnPointerClick(null!);
            return true;
        });
        party.Wait(() => party.Worlds.In(1, static () => FoxieVorn.Instance!.GetFriendRequestCount() == 1));
        party.Do(1, () => FoxieVorn.Instance!.AddFriend(party.Ids[0]));
        // The notice and the row are waited for separately, since either could appear without the
        // other.
        party.Wait(() => party.Worlds.In(0, static () => MainController.Instance!.Notice.Owner.GetAllBelow<Text>().Exists(static text => text.Value == LocalizedTerms.Notifications.FriendAccepted)));
        party.Wait(() => party.Worlds.In(0, () => FindRow()!.Note!.Value == LocalizedTerms.Friends.YourFriend));

        // Looks the row up afresh at each call and passes over hidden ones. Null means that none
        // is visible.
        PlayerItemView? FindRow() => party.Worlds.In(0, static () => FindFriendsTabController.Instance!.Owner.GetAllBelow<PlayerItemView>().Find(static row => row.IsVisible));
    }

    [Fact]
    public void Who_follows_a_friend_can_call_it_off_until_they_are_there()
    {
        VornRelayGame match = BeginMatch();
        // Starts as true, so the check at the end passes only if the code after the await ran and
        // found no button.
        bool offeredAtEnd = true;
        Task way = party.Worlds.In(1, async () =>
        {
            await LobbyActions.JoinFriendGame(match);
            offeredAtEnd = OffersWayBack();
        });
        // In returns while the join is still pending, which is when the dialog must offer the way
        // back.
        Assert.True(party.Worlds.In(1, OffersWayBack));
        party.Wait(() => way.IsCompleted);
        Assert.False(offeredAtEnd);
        party.Wait(() => party.Worlds.In(1, LobbyParty.IsPlaying));

        static bool OffersWayBack() => World.Current.FindComponent<Dialog>()?.Owner.FindBelow("Button") != null;
    }

    [Fact]
    public void Who_follows_a_friend_too_late_reads_that_the_match_is_over()
    {
        // No match was begun in this test, so the relay has no room of the name "over".
        party.Do(1, static () => LobbyActions.JoinFriendGame(new VornRelayGame(RegionCatalog.Regions[0].Code, "over", "")));
        Assert.True(party.Worlds.In(1, static () => World.Current.FindComponents<Text>().Exists(static text => text.Value == LocalizedTerms.Errors.MatchClosed)));
        // Exactly one dialog may remain: the one with the error, with none left from the attempt
        // to join.
        Assert.Single(party.Worlds.In(1, static () => World.Current.FindComponents<Dialog>()));
    }

    /// <summary>Their place there is still kept, and until it is free they are refused.</summary>
    [Fact]
    public void Whose_game_has_crashed_follows_their_friend_again()
    {
        VornRelayGame match = BeginMatch();
        Follow();
        party.Restart(1);
        // The restarted game has to reach the menu before it can follow anybody.
        party.Wait(() => party.Worlds.In(1, LobbyParty.StandsInMenu));
        Follow();

        void Follow()
        {
            party.Do(1, () => LobbyActions.JoinFriendGame(match));
            party.Wait(() => party.Worlds.In(1, LobbyParty.IsPlaying));
        }
    }

    /// <summary>The first player's, as the second one finds it.</summary>
    VornRelayGame BeginMatch()
    {
        party.Do(0, LobbyActions.CreateLobby);
        // The lobby exists before its data has arrived, and the start waits for the data.
        party.Wait(() => party.LobbyOf(0)!.Data.Count > 0);
        party.Start();
        party.Wait(() => party.Worlds.In(0, LobbyParty.IsPlaying));
        // The services may learn of the match later than player 0 enters it. Each pass therefore
        // searches again as player 1 until the result carries a relay game.
        while (true)
        {
            if (Find(party.Ids[0], seeker: 1).PlayInGame?.RelayGame is { } match)
                return match;
        }
    }

    /// <summary>
    /// Asks for a page of one and takes its first entry, so an id that isn't found fails here at
    /// the index.
    /// </summary>
    Friend Find(string id, int seeker = 0) => Get(party.Worlds.In(seeker, () => FoxieVorn.Instance!.SearchPlayers(id, 0, 1)))[0];

    /// <summary>
    /// Waits for the task through the party instead of blocking on it. GetResult then throws the
    /// task's own exception, not an AggregateException around it.
    /// </summary>
    T Get<T>(Task<T> task)
    {
        party.Wait(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Carries out an action the way a player could: it must be offered to them at that moment, or
    /// the test fails and names the status.
    /// </summary>
    void Do(int player, Friend other, FriendAction action) => party.Do(player, () =>
    {
        Assert.True(FriendActions.Get(action).IsAvailable(other), $"{action} isn't offered for somebody who is {other.RelationshipStatus}.");
        return FriendActions.Get(action).Execute(other);
    });

    /// <summary>
    /// Keeps the order of FriendActions.All, so the comparisons in the tests check the order of the
    /// offers as well as their choice.
    /// </summary>
    FriendAction[] Offered(Friend player, int to = 0) => party.Worlds.In(to, () => FriendActions.All.Where(action => action.IsAvailable(player)).Select(static action => action.Id).ToArray());
}
