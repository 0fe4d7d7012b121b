/*
 * Drives the friends pages of the menu through a simulated screen and checks both what is shown
 * and which requests are sent. Each test gets its own TestScreen from Open and disposes of it at
 * its end. InventedServices.Current stands for the server: Push delivers a message unasked, while
 * Requests.Hear and Requests.Refuse set the answer for one type of request. An answer therefore
 * has to be set before the click or call that sends the request. Nothing moves by itself, so tests
 * let time pass with Step, or with Until where the moment isn't known.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>Friends, and who may become one, with an invented server.</summary>
public sealed class FriendsPagesTests
{
    [Fact]
    public void Each_friend_is_offered_what_makes_sense_now()
    {
        using TestScreen screen = Open("Friends");
        string join = LocalizedTerms.FriendActions.Join;
        // The row's button is judged by whether it is active in the hierarchy, so a hidden button
        // counts as "" whatever text it still holds. Greta is invited, David and Clara can be
        // joined, and the other five are offered nothing. The three with a button match the 3 of 8
        // expected below.
        Assert.Equal(
            [("Greta", LocalizedTerms.FriendActions.InviteVerb), ("David", join), ("Clara", join), ("Felix", ""), ("Vesna", ""), ("Henry", ""), ("Emma", ""), ("Boris", "")],
            Rows(screen).Select(static row => (row.NameText!.Value, row.Action!.Owner.ActiveInHierarchy ? row.Action.Text!.Value : "")));
        Assert.True(screen.Shows(LocalizedTerms.Friends.OnlineCount.With(3, 8)));
    }

    /// <summary>
    /// Names match by any part and regardless of case: "CLA" finds Clara, and "e" finds Emma by her
    /// capital as well as Greta by a letter inside. Ids match only as a whole, so the seven digits
    /// of "1000000" find nobody although David's id begins with them.
    /// </summary>
    [Theory]
    [InlineData("CLA", "Clara")]
    [InlineData("10000003", "David")]
    [InlineData("1000000", "")]
    [InlineData("e", "Greta Felix Vesna Henry Emma")]
    public void Friends_are_found_by_a_part_of_the_name_or_by_the_whole_id(string typed, string found)
    {
        using TestScreen screen = Open("Friends");
        screen.Click(LocalizedTerms.Friends.SearchFriends);
        screen.Input.Type(typed);
        screen.Strike(Key.Enter);
        Assert.Equal(found, string.Join(' ', Rows(screen).Select(static row => row.NameText!.Value)));
        // Without rows the joined names are "", so this one line checks both ways: the hint is
        // there when nobody was found and absent when somebody was.
        Assert.Equal(found.Length == 0, screen.Shows(LocalizedTerms.Friends.NoSuchFriend));
    }

    [Fact]
    public void Each_list_of_players_is_reached_by_its_name()
    {
        using TestScreen screen = Open("Friends");
        // The three controllers are read while the array is built, before the first click, so they
        // must exist even though their tabs haven't been opened yet.
        foreach (var (caption, place) in new (string, ITab)[]
        {
            (LocalizedTerms.Friends.FindPlayers, FindFriendsTabController.Instance!), (LocalizedTerms.Friends.Requests, RequestsTabController.Instance!),
            (LocalizedTerms.Friends.Blocked, BlockedTabController.Instance!),
        })
        {
            screen.Click(caption);
            screen.Step(30);
            Assert.True(place.IsOpen, caption);
        }
    }

    [Fact]
    public void A_friendship_ends_only_with_a_yes()
    {
        using TestScreen screen = Open("Friends");
        List<FoxieMessage> sent = Requests.Hear(FoxieTypes.IgnoreFriend);
        Ask();
        // An Enter that comes right after the question has opened must not count as a yes. The
        // click on Cancel that follows also needs the question to be still open.
        screen.Strike(Key.Enter);   // of whoever is too fast
        screen.Click(LocalizedTerms.Common.Cancel);
        // These steps give a wrongly sent request time to arrive. Without them the list could be
        // empty merely because it was read too early.
        screen.Step(60);
        Assert.Empty(sent);
        Ask();
        screen.Click(LocalizedTerms.FriendActions.RemoveVerb);
        screen.Until(() => sent.Count == 1, 5);
        Assert.Equal(InventedProfile.Player("Boris").Id, sent[0].FindText("userId"));

        void Ask()
        {
            screen.Click("Boris");
            Assert.Equal([LocalizedTerms.FriendActions.Invite, LocalizedTerms.FriendActions.SendMessage, LocalizedTerms.FriendActions.Remove], screen.Offered);
            screen.Click(LocalizedTerms.FriendActions.Remove);
            screen.Until(() => screen.Shows(LocalizedTerms.Friends.RemoveTitle), 5);
        }
    }

    [Fact]
    public void A_search_for_players_needs_words_and_says_what_each_one_is_to_the_player()
    {
        using TestScreen screen = Open("Find players");
        screen.Until(() => screen.Shows("Marlow"), 5);
        // Both rows are kept for the whole first half of the test. The button of the same stranger
        // is clicked twice, and has to vanish from that very row once the request is accepted.
        PlayerItemView friend = RowOf("Emma"), stranger = RowOf("Marlow");
        Assert.Equal((LocalizedTerms.Friends.YourFriend, false), (friend.Note!.Value, friend.Wanted!.Owner.ActiveInHierarchy));
        // The first attempt is refused and the second accepted, which shows that a refusal leaves
        // the button usable. The later Hear takes the place of this refusal for the same type.
        Requests.Refuse(FoxieTypes.AddFriend, Refusal.TooOften);
        screen.Click(stranger.Wanted!.Owner.Require<Rectangle>());
        screen.Until(() => screen.Shows(LocalizedTerms.Refusals.TooOften), 5);
        screen.Click(LocalizedTerms.Common.Ok);
        screen.Step(30);
        Requests.Hear(FoxieTypes.AddFriend, ("status", (int)RelationshipStatus.RequestRecipient));
        screen.Click(stranger.Wanted.Owner.Require<Rectangle>());
        screen.Until(() => screen.Shows(LocalizedTerms.FriendActions.RequestSent), 5);
        Assert.False(stranger.Wanted.Owner.ActiveInHierarchy);

        // Listening starts only here, so the search that filled the page at the beginning isn't
        // counted. An empty list as the answer leads to the text that nobody was found.
        List<FoxieMessage> searches = Requests.Hear(FoxieTypes.SearchPlayers, ("list", Array.Empty<string>()));
        FriendsController.Instance!.ShowFindTab("nobody");
        screen.Until(() => screen.Shows(LocalizedTerms.Friends.NobodyFound), 5);
        FriendsController.Instance.ShowFindTab();
        screen.Step(60);
        Assert.True(screen.Shows(LocalizedTerms.Friends.FindHint));
        // Opening the tab without words shows the hint and sends nothing, so "nobody" is still the
        // only search.
        Assert.Equal(["nobody"], searches.Select(static search => search.FindText("text")));

        // Whoever comes to search can write at once.
        FriendsController.Instance.ShowFriendsTab();
        FriendsController.Instance.ShowFindTab();
        screen.Step(10);
        screen.Input.Type("zoe");
        screen.Strike(Key.Enter);
        screen.Until(() => searches.Count == 2, 5);
        Assert.Equal("zoe", searches[1].FindText("text"));

        PlayerItemView RowOf(string name) => screen.World.FindComponents<PlayerItemView>().Single(row => row.NameText!.Value == name);
    }

    [Fact]
    public void A_search_that_was_refused_can_be_tried_again()
    {
        using TestScreen screen = Open("Friends");
        // Has to come before ShowFindTab, which sends its search at once when it is given words.
        Requests.Refuse(FoxieTypes.SearchPlayers, Refusal.TooOften);
        FriendsController.Instance!.ShowFindTab("zoe");
        screen.Until(() => screen.Shows(LocalizedTerms.Common.Retry), 5);
        // The retry is answered with Emma's record under the name Zoe. The test ends only when she
        // is shown and the retry button is gone, so leftovers of the failure would make it fail.
        Requests.Hear(FoxieTypes.SearchPlayers, ("list", new[] { (InventedProfile.Player("Emma") with { Name = "Zoe" }).Write() }));
        screen.Click(LocalizedTerms.Common.Retry);
        screen.Until(() => screen.Shows("Zoe") && !screen.Shows(LocalizedTerms.Common.Retry), 5);
    }

    [Fact]
    public void A_click_on_somebody_who_was_found_offers_all_that_can_be_done()
    {
        using TestScreen screen = Open("Find players");
        screen.Until(() => screen.Shows("Omar"), 5);
        screen.Click("Omar");
        Assert.Equal([LocalizedTerms.FriendActions.Invite, LocalizedTerms.FriendActions.SendMessage, LocalizedTerms.FriendActions.Add], screen.Offered);
    }

    /// <summary>
    /// Clara's lobby has the id "closed" and isn't open. An invitation with that same id makes her
    /// row offer to join, while one for "another" doesn't help. The invitation is pushed before her
    /// update, so it is known when her new state arrives.
    /// </summary>
    [Theory]
    [InlineData("closed", true)]
    [InlineData("another", false)]
    public void A_closed_lobby_is_open_to_whom_it_has_invited(string invitation, bool isOffered)
    {
        using TestScreen screen = Open("Friends");
        PlayerText clara = InventedProfile.Player("Clara") with { LobbyId = "closed", Room = "", IsOpen = false };
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.Invitations] = new[] { new InvitationText(invitation, clara, 0).Write() } });
        InventedServices.Current.Push(new FoxieMessage(FoxieTypes.FriendUpdate) { ["player"] = clara.Write() });
        screen.Step(30);
        Assert.Equal(isOffered, Rows(screen).Single(static row => row.NameText!.Value == "Clara").Action!.Text!.Value == LocalizedTerms.FriendActions.Join);
    }

    [Fact]
    public void Whatever_happened_to_the_friends_while_the_line_was_broken_is_seen_after_it()
    {
        using TestScreen screen = Open("Friends");
        FoxieMessage profile = InventedProfile.Make();
        profile[FoxieMessage.TypeKey] = FoxieTypes.Profile;
        // The new profile holds Clara alone, under a new name. The other seven rows have to go, so
        // the list must be replaced and not merged with what was there.
        profile[ProfileKeys.Friends] = new[] { (InventedProfile.Player("Clara") with { Name = "Clarissa" }).Write() };
        InventedServices.Current!.Push(profile);
        screen.Until(() => Rows(screen).Select(static row => row.NameText!.Value).SequenceEqual(["Clarissa"]), 5);
    }

    [Fact]
    public void Whoever_comes_too_late_reads_that_the_lobby_is_full()
    {
        using TestScreen screen = Open("Friends");
        Requests.Refuse(FoxieTypes.JoinLobby, Refusal.LobbyFull);
        // The task isn't awaited, because the frames that it may wait for only pass while Until
        // runs the screen.
        LobbyActions.AcceptInvite("another").Forget();
        screen.Until(() => screen.Shows(LocalizedTerms.Refusals.LobbyFull), 5);
    }

    [Fact]
    public void Requests_are_answered_or_withdrawn_where_they_stand()
    {
        using TestScreen screen = Open("Friend requests");
        screen.Until(() => screen.Shows("Marlow"), 5);
        Text count = MainController.Instance!.Sidebar.Owner.FindBelow("Friends")!.Require<SidebarButton>().NotificationCountText!;
        Assert.Equal("2", count.Value);
        // Only the number is pushed, with no new request beside it, so the badge has to follow the
        // server's count and not the rows on the page.
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.FriendRequests] = 3 });
        screen.Until(() => count.Value == "3", 5);
        List<FoxieMessage> ended = Requests.Hear(FoxieTypes.IgnoreFriend);
        screen.Click(LocalizedTerms.FriendActions.IgnoreVerb);
        screen.Until(() => ended.Count == 1, 5);
        screen.Click(LocalizedTerms.Friends.SentRequests);
        screen.Until(() => screen.Shows("Marisol"), 5);
        screen.Click(LocalizedTerms.FriendActions.Withdraw);
        screen.Until(() => ended.Count == 2, 5);
        // Ignoring a request and withdrawing one's own both travel as IgnoreFriend. They differ
        // only in the id, and the list keeps the order in which they were sent.
        Assert.Equal(["10000019", "10004417"], ended.Select(static request => request.FindText("userId")));
        screen.Click(LocalizedTerms.Friends.IgnoredRequests);
        screen.Until(() => screen.Shows(LocalizedTerms.Friends.NoRequests), 5);
    }

    [Fact]
    public void Who_was_answered_leaves_the_list_of_requests()
    {
        using TestScreen screen = Open("Friend requests");
        screen.Until(() => screen.Shows("Marlow"), 5);
        // The empty list is put in place only while the acceptance is being answered. Any reading
        // of the list before that still gets the usual answer, so Marlow can't disappear too
        // early.
        InventedServices.Current!.Answers[FoxieTypes.AddFriend] = static _ =>
        {
            Requests.Hear(FoxieTypes.GetFriends, ("list", Array.Empty<string>()));
            return new FoxieMessage { ["status"] = (int)RelationshipStatus.Friend };
        };
        screen.Click(LocalizedTerms.FriendActions.Accept);
        screen.Until(() => !screen.Shows("Marlow"), 5);
    }

    /// <summary>They can still be accepted.</summary>
    [Fact]
    public void Who_could_not_be_ignored_still_wants_to_be_a_friend()
    {
        using TestScreen screen = Open("Friend requests");
        screen.Until(() => screen.Shows("Marlow"), 5);
        // The status names the part of the other one: whoever has asked the player is
        // RequestInitiator, whoever was asked by the player is RequestRecipient. This object
        // belongs to the test alone, so its status can be read after the refusal without looking
        // for a row.
        var asking = new Friend(new VornPlayer("10000019", "10000019", "Marlow", "", null)) { RelationshipStatus = RelationshipStatus.RequestInitiator };
        Requests.Refuse(FoxieTypes.IgnoreFriend, Refusal.TooOften);
        FriendActions.Execute(FriendAction.IgnoreFriend, asking, null);
        screen.Until(() => screen.Shows(LocalizedTerms.Refusals.TooOften), 5);
        Assert.Equal(RelationshipStatus.RequestInitiator, asking.RelationshipStatus);
    }

    /// <summary>
    /// Waits up to 10 for the friends controller to be open, then lets 30 more steps pass so that
    /// the page can settle before a test reads it.
    /// </summary>
    static TestScreen Open(string page)
    {
        var screen = new TestScreen($"Gallery {page}");
        screen.Until(static () => FriendsController.Instance is { IsOpen: true }, 10);
        screen.Step(30);
        return screen;
    }

    /// <summary>
    /// Rows that don't run are left out, which is how the search tests see only the matches.
    /// Sorting by descending screen Y makes the result follow the places on the screen, and the
    /// expected names above rely on that order.
    /// </summary>
    static IEnumerable<FriendItemView> Rows(TestScreen screen) => screen.World.FindComponents<FriendItemView>()
        .Where(static row => row.IsRunning).OrderByDescending(static row => row.Rectangle.ToScreen(default).Y);
}
