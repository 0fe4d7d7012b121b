/*
 * Checks the lobby page from the side of its members, against a simulated server. One screen per
 * test is opened in the constructor, which waits for the lobby, and closed in Dispose. Change
 * pushes a whole lobby, built afresh and altered by the test, and Tell pushes a single event about
 * a member. What the page sends is caught with Requests.Hear or Requests.Refuse, or with
 * HearWithoutAnswer when the test wants to time the reply itself. Listening must begin before the
 * click that sends.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>The lobby as its members see it, with an invented server.</summary>
public sealed class LobbyPagesTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test and each row of data, so no screen is shared. The
    /// field is set before the constructor's body runs, which already needs it.
    /// </summary>
    readonly TestScreen screen = new("Gallery Lobby");

    public LobbyPagesTests()
    {
        screen.Until(static () => LobbyController.Instance is { IsOpen: true }, 10);
        screen.Step(30);
    }

    static InventedServices Server => InventedServices.Current!;

    /// <summary>
    /// The whole talk is one Text with a line break between entries. It is read anew at each use,
    /// so Talk[^1] is the newest line at that moment.
    /// </summary>
    static string[] Talk => LobbyController.Instance!.Owner.FindBelow("Chat")!.FindBelow("Text")!.Require<Text>().Value.Split('\n');

    public void Dispose() => screen.Dispose();

    [Fact]
    public void Whatever_happens_to_the_members_stands_in_their_talk()
    {
        // Tell names Clara as the one who acts. Kinds that one person does to another put her
        // first and Emma second, while joining, leaving, refusing and becoming the owner mention
        // only Emma.
        foreach (var (kind, told) in new[]
        {
            (LobbyEventKind.Joined, LocalizedTerms.Lobby.MemberJoined.With("Emma")),
            (LobbyEventKind.Invited, LocalizedTerms.Lobby.MemberInvited.With("Clara", "Emma")),
            (LobbyEventKind.OwnerChanged, LocalizedTerms.Lobby.OwnerChanged.With("Emma")),
            (LobbyEventKind.Kicked, LocalizedTerms.Lobby.MemberKicked.With("Clara", "Emma")),
            (LobbyEventKind.Left, LocalizedTerms.Lobby.MemberLeft.With("Emma")),
            (LobbyEventKind.InvitationRevoked, LocalizedTerms.Lobby.InviteRevoked.With("Clara", "Emma")),
            (LobbyEventKind.InvitationRefused, LocalizedTerms.Lobby.InviteDeclined.With("Emma")),
        })
        {
            Tell(kind, "Emma");
            Assert.Equal(told, Talk[^1]);
        }

        // Anna is the player, so the same event that was a mere line for Emma now means the
        // player's own removal. The talk must survive it, hence the two older lines below.
        Tell(LobbyEventKind.Kicked, "Anna");
        Assert.True(screen.Shows(LocalizedTerms.Lobby.Removed), "Whoever was sent away reads it.");
        Assert.Contains("You  desert, my eyes are still on holiday", Talk);
        Assert.Contains("Clara  bring water", Talk);
    }

    /// <summary>
    /// An asterisk marks the leader, a question mark somebody invited, and a dash an empty place.
    /// Three members and invited Greta are spread over five places. With Felix and Emma there are
    /// six people, the page changes to ten places, and the marks are no longer shown.
    /// </summary>
    [Theory]
    [InlineData("", "Anna David Clara* Greta? -")]
    [InlineData("Felix Emma", "Anna David Clara Felix Emma Greta - - - -")]
    public void The_player_stands_first_and_all_others_find_a_place(string others, string places)
    {
        // Anna is sent last on purpose. She has to move to the front, while the others keep the
        // order of the server: David, Clara, Anna becomes Anna, David, Clara.
        string[] members = ["David", "Clara", "Anna", .. others.Split(' ', StringSplitOptions.RemoveEmptyEntries)];
        Change(lobby =>
        {
            lobby[LobbyKeys.Owner] = InventedProfile.Player("Clara").Id;
            lobby[LobbyKeys.Members] = members.Select(Record).ToArray();
        });
        Assert.Equal(places, string.Join(' ', screen.World.FindComponents<LobbyMemberView>().Select(Describe)));

        // Ten places have room for no more than faces.
        if (others.Length == 0)
            Assert.Equal(["Clara"], screen.World.FindComponents<LobbyMemberView>().Where(static place => Shows(place, "Medal")).Select(static place => place.Member!.Name));

        // A place without its line is empty, and its name isn't read at all, since an old one
        // might still be in there.
        string Describe(LobbyMemberView place) => !Shows(place, "Line") ? "-"
            : place.Owner.FindBelow("Name")!.Require<Text>().Value + (Shows(place, "Leader") ? "*" : "") + (Shows(place, "Invited") ? "?" : "");

        static bool Shows(LobbyMemberView place, string part) => place.Owner.FindBelow(part)!.ActiveInHierarchy;
    }

    [Fact]
    public void Members_are_sent_away_and_invitations_withdrawn_with_a_click_on_them()
    {
        List<FoxieMessage> kicked = Requests.Hear(FoxieTypes.KickFromLobby), withdrawn = Requests.Hear(FoxieTypes.RevokeLobbyInvite);
        ClickPlaceOf("Clara");
        // The player leads this lobby, so a member can be sent away. For Greta, who is only
        // invited, withdrawing the invitation takes the place of that entry.
        Assert.Equal([LocalizedTerms.FriendActions.SendMessage, LocalizedTerms.FriendActions.Kick, LocalizedTerms.FriendActions.Remove], screen.Offered);
        screen.Click(LocalizedTerms.FriendActions.Kick);
        ClickPlaceOf("Greta");
        Assert.Equal([LocalizedTerms.FriendActions.RevokeInvite, LocalizedTerms.FriendActions.SendMessage, LocalizedTerms.FriendActions.Remove], screen.Offered);
        screen.Click(LocalizedTerms.FriendActions.RevokeInvite);
        screen.Until(() => kicked.Count + withdrawn.Count == 2, 5);
        Assert.Equal((InventedProfile.Player("Clara").Id, InventedProfile.Player("Greta").Id), (kicked[0].FindText("userId"), withdrawn[0].FindText("userId")));

        ClickPlaceOf("David");
        screen.Click(LocalizedTerms.FriendActions.SendMessage);
        screen.Step(30);
        Assert.True(MessagesController.Instance!.IsConversationOpenWith(InventedProfile.Player("David").Id));

        void ClickPlaceOf(string name)
        {
            // Empty places have no Member, hence the question mark. Single makes the test fail if
            // somebody stands in two places or in none.
            screen.Click(screen.World.FindComponents<LobbyMemberView>().Single(place => place.Member?.Name == name).Rectangle);
            screen.Step(10);
        }
    }

    [Fact]
    public void Only_the_leader_chooses_and_starts()
    {
        Assert.False(screen.Shows(LocalizedTerms.Lobby.PlayTogether), "They have a lobby already.");
        string[] options = ["Mode", "Map", "Type"];
        Assert.All(options, option => Assert.True(OptionNamed(option).Interactable));
        Assert.True(screen.Shows(LocalizedTerms.Lobby.Start));

        Change(static lobby => lobby[LobbyKeys.Owner] = InventedProfile.Player("Clara").Id);
        Assert.All(options, option => Assert.False(OptionNamed(option).Interactable));
        Assert.True(!screen.Shows(LocalizedTerms.Lobby.Start) && screen.Shows(LocalizedTerms.Lobby.Idle.With("Clara")));

        // The owner is set once more because Change starts from a fresh lobby each time and
        // Clara's leadership from the last call is gone. A Joinable of 0 is what the page takes
        // for a running search.
        Change(static lobby => (lobby[LobbyKeys.Owner], lobby[LobbyKeys.Joinable]) = (InventedProfile.Player("Clara").Id, 0));
        Assert.True(!screen.Shows(LocalizedTerms.Lobby.Start) && !screen.Shows(LocalizedTerms.Common.Cancel), "Somebody else's search can't be called off.");
        // The clock of the search has to run by itself: nothing more is pushed until it shows two
        // seconds.
        screen.Until(() => screen.Shows(TimeFormat.MinutesSecondsText(2)), 3);
        Assert.False(FriendActions.Get(FriendAction.InviteFriendToLobby).IsAvailable(FoxieVorn.Instance!.FindFriend(InventedProfile.Player("Felix").Id)!), "Nobody could come in now.");

        // Who has lost the match of the others can go back there, and the leader can begin another one, too.
        foreach (string leader in (string[])["Anna", "Clara"])
        {
            // Record empties Anna's room while Clara's own record is written as it is, so she
            // counts as being in a match and Anna doesn't. Anna can join her under either leader,
            // but can start without her only when she leads.
            Change(lobby => (lobby[LobbyKeys.Owner], lobby[LobbyKeys.Members]) = (InventedProfile.Player(leader).Id, new[] { Record("Anna"), InventedProfile.Player("Clara").Write() }));
            Assert.Equal((true, leader == "Anna"), (screen.Shows(LocalizedTerms.Lobby.JoinOthers), screen.Shows(LocalizedTerms.Lobby.StartWithout)));
        }
    }

    [Fact]
    public void Who_may_come_in_is_asked_with_the_answer_of_now()
    {
        List<FoxieMessage> sent = Requests.Hear(FoxieTypes.SetLobbyProperty);
        screen.Click(LocalizedTerms.Lobby.OpenTo);
        LobbyTypeSelectDialog dialog = screen.World.FindComponent<LobbyTypeSelectDialog>()!;
        // Collects the types whose mark is active. The expected list has one entry, so a second
        // mark left on by mistake would fail, too.
        Assert.Equal([nameof(Lobby.LobbyType.Private)], Enum.GetNames<Lobby.LobbyType>().Where(name => dialog.Owner.FindBelow(name)?.FindBelow("Chosen")!.Active == true));
        screen.Strike(Key.Escape);
        screen.Click(LocalizedTerms.Lobby.OpenTo);
        screen.Click(dialog.Owner.FindBelow(nameof(Lobby.LobbyType.FriendsOnly))!.Require<Rectangle>());
        screen.Step(60);
        Assert.False(dialog.IsVisible);
        // Exactly one request is expected although the dialog was opened twice, which also proves
        // that closing it with Escape sent nothing.
        Assert.Equal([(LobbyKeys.Type, (int)Lobby.LobbyType.FriendsOnly)], sent.Select(static request => (request.FindText("property"), request.FindNumber("value"))));
    }

    [Theory]
    [InlineData(Lobby.LobbyType.Private, "Lobby/Private")]
    [InlineData(Lobby.LobbyType.FriendsOnly, "Lobby/FriendsOnly")]
    [InlineData(Lobby.LobbyType.Public, "Lobby/Public")]
    public void Everybody_reads_who_may_come_in(Lobby.LobbyType type, string term)
    {
        Change(lobby => lobby[LobbyKeys.Type] = (int)type);
        Assert.Contains(OptionNamed("Type").Owner.GetAllBelow<Text>(), text => text.Value == LocalizedTerms.Get(term));
        // Only a public lobby gives up its choice of maps, so the text for any level must be
        // absent from the other two types.
        Assert.Equal(type == Lobby.LobbyType.Public, OptionNamed("Map").Owner.GetAllBelow<Text>().Exists(static text => text.Value == LocalizedTerms.Lobby.AnyLevel));
    }

    [Fact]
    public void Whoever_asks_somebody_else_to_come_keeps_their_lobby()
    {
        List<FoxieMessage> created = Requests.Hear(FoxieTypes.CreateLobby), invited = Requests.Hear(FoxieTypes.InviteToLobby);
        screen.Click("Felix");
        screen.Click(LocalizedTerms.FriendActions.Invite);
        screen.Until(() => invited.Count == 1, 5);
        Assert.Equal(InventedProfile.Player("Felix").Id, invited[0].FindText("userId"));
        // The player has a lobby already. Creating one for the invitation would take them away
        // from the others in it.
        Assert.Empty(created);
    }

    [Fact]
    public void Blanks_are_not_said_to_the_lobby()
    {
        List<FoxieMessage> said = Requests.Hear(FoxieTypes.LobbyChat);
        TextField field = LobbyController.Instance!.Owner.FindBelow("Chat")!.FindBelow("Field")!.Require<TextField>();
        // The blanks go first, so if they were sent they would stand before "ready?" in the list.
        foreach (string text in (string[])["  ", "ready?"])
        {
            field.Value = text;
            field.Focus();
            screen.Strike(Key.Enter);
            screen.Step(30);
        }

        Assert.Equal(["ready?"], said.Select(static message => message.FindText("text")));
        Assert.Equal(("", field), (field.Value, screen.World.Canvases.FocusedField));   // for the next line
    }

    [Fact]
    public void An_impatient_leader_begins_one_search_and_reads_why_it_has_ended()
    {
        FoxieMessage? asked = null;
        int count = 0;
        // Null means that no reply comes yet. The search thus stays undecided during the second
        // click, which must not send another request: the count remains 1.
        Server.Answers[FoxieTypes.SetLobbyProperty] = request =>
        {
            (asked, count) = (request, count + 1);
            return null;
        };
        screen.Click(LocalizedTerms.Lobby.Start);
        screen.Click(LocalizedTerms.Lobby.Start);
        screen.Step(30);
        Assert.Equal((LobbyKeys.Joinable, 1), (asked!.FindText("property"), count));
        // The reply carries the id of the request, by which it is matched to the one that still
        // waits. With an error in it the search is over, its reason goes into the talk and the
        // start button is back.
        Server.Push(new FoxieMessage(FoxieTypes.SetLobbyProperty) { [FoxieMessage.RequestIdKey] = asked.RequestId, [FoxieMessage.ErrorKey] = (int)Refusal.TooOften });
        screen.Until(() => Talk[^1].Contains(LocalizedTerms.Refusals.TooOften, StringComparison.Ordinal), 5);
        Assert.True(screen.Shows(LocalizedTerms.Lobby.Start));
    }

    [Fact]
    public void All_maps_are_as_good_as_none_and_a_closed_choice_changes_nothing()
    {
        List<FoxieMessage> sent = Requests.Hear(FoxieTypes.SetLobbyProperty);
        string[] maps = [.. LevelCatalog.ForMode(GameModeNames.Deathmatch).Select(static level => level.Name)];
        // No levels at all means every map, so all cards are marked. From there a click takes one
        // away, as the next check shows.
        Play("");
        Assert.Equal(maps, Chosen());
        Click(maps[0]);
        Assert.Equal(maps[1..], Chosen());
        screen.Strike(Key.Escape);
        Play($"{maps[0]};{maps[2]}");
        Assert.Equal([maps[0], maps[2]], Chosen());
        screen.Strike(Key.Escape);
        Play(maps[0]);
        Assert.Equal([maps[0]], Chosen());
        // One map is chosen and the rest are added one by one, which makes all of them. On
        // confirming, this is sent as an empty list, the same form that was read as every map
        // above.
        foreach (string map in maps.Skip(1))
            Click(map);
        // By now two changed or unchanged choices were closed with Escape and a third is still
        // open. None of them may have reached the server, because only the button or Enter
        // confirms.
        Assert.Empty(sent);
        screen.Click(LocalizedTerms.Lobby.ChooseThese);
        screen.Until(() => sent.Count == 1, 5);
        Assert.Empty(sent[0].FindList("value")!);

        Change(static lobby => lobby[LobbyKeys.Type] = (int)Lobby.LobbyType.Public);
        screen.Click(LocalizedTerms.Lobby.Map);
        Assert.True(screen.Shows(LocalizedTerms.Lobby.AnyLevelText), "Strangers play on any map.");

        void Play(string levels)
        {
            // Several levels are written into one text with semicolons between them, as in the
            // call with the first and the third map.
            Change(lobby => lobby[LobbyKeys.Data] = new FoxieMessage { [LobbyKeys.GameMode] = GameModeNames.Deathmatch, [LobbyKeys.Levels] = levels });
            screen.Click(LocalizedTerms.Lobby.Map);
        }

        SceneObject Card(string map) => screen.World.FindComponent<LevelSelectDialog>()!.Owner.FindBelow(map)!;

        // Evaluated afresh on each call and in the order of the catalog, so the expected arrays
        // have to keep that order as well.
        IEnumerable<string> Chosen() => maps.Where(map => Card(map).FindBelow("Chosen")!.Active);

        void Click(string map) => screen.Click(Card(map).Require<Rectangle>());
    }

    /// <summary>
    /// A click on the only chosen map must not take it away. An empty list would mean every map,
    /// the opposite of what was left on the screen, so that map is still sent. Button and Enter
    /// have to agree on this.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_lobby_plays_on_one_map_at_least(bool isEnterPressed)
    {
        List<FoxieMessage> sent = Requests.Hear(FoxieTypes.SetLobbyProperty);
        string first = LevelCatalog.ForMode(GameModeNames.Defuse)[0].Name;
        screen.Click(LocalizedTerms.Lobby.Map);
        screen.Click(screen.World.FindComponent<LevelSelectDialog>()!.Owner.FindBelow(first)!.Require<Rectangle>());
        if (isEnterPressed)
            screen.Strike(Key.Enter);
        else
            screen.Click(LocalizedTerms.Lobby.ChooseThese);
        screen.Until(() => sent.Count == 1, 5);
        Assert.Equal([first], sent[0].FindList("value")!);
    }

    /// <param name="by">Null: the leader has pressed the button.</param>
    [Theory]
    [InlineData(null)]
    [InlineData(LobbyEventKind.Joined)]
    [InlineData(LobbyEventKind.Left)]
    [InlineData(LobbyEventKind.Kicked)]
    public void A_search_that_is_called_off_opens_the_lobby_again(LobbyEventKind? by)
    {
        // The request that starts the search is held back without a reply, so that the search can
        // be called off in the middle of it.
        List<FoxieMessage> asked = HearWithoutAnswer(FoxieTypes.SetLobbyProperty);
        screen.Click(LocalizedTerms.Lobby.Start);
        screen.Until(() => asked.Count == 1, 5);
        // The server's lobby is closed already although its reply is still missing. Then either an
        // event about Emma or the player's click ends the search.
        Change(static lobby => lobby[LobbyKeys.Joinable] = 0);
        if (by is { } kind)
            Tell(kind, "Emma");
        else
            screen.Click(LocalizedTerms.Common.Cancel);
        Server.Push(new FoxieMessage(FoxieTypes.SetLobbyProperty) { [FoxieMessage.RequestIdKey] = asked[0].RequestId });
        screen.Until(() => asked.Count == 2, 5);
        // The first request closes the lobby and the second opens it again. Anything but a true
        // value is read as false here, so a missing value would pass for the first one.
        Assert.Equal([(LobbyKeys.Joinable, false), (LobbyKeys.Joinable, true)], asked.Select(static request => (request.FindText("property"), request["value"] is true)));
        Change(static lobby => lobby[LobbyKeys.Joinable] = 1);
        Assert.Equal((true, LocalizedTerms.Lobby.Back), (screen.Shows(LocalizedTerms.Lobby.Start), Talk[^1]));
    }

    [Fact]
    public void A_leader_can_begin_without_those_who_play_already()
    {
        List<FoxieMessage> asked = HearWithoutAnswer(FoxieTypes.SetLobbyProperty);
        // Clara's record keeps her room, which makes her one who is playing. That is what brings
        // up the button to start without her.
        Change(static lobby => lobby[LobbyKeys.Members] = new[] { Record("Anna"), InventedProfile.Player("Clara").Write() });
        screen.Click(LocalizedTerms.Lobby.StartWithout);
        screen.Until(() => asked.Count == 1, 5);
        Assert.Equal(LobbyKeys.Joinable, asked[0].FindText("property"));
    }

    [Fact]
    public void A_new_lobby_is_made_with_a_click()
    {
        List<FoxieMessage> created = Requests.Hear(FoxieTypes.CreateLobby);
        // An update that has no lobby in it tells the page that the player is in none.
        Server.Push(new FoxieMessage(FoxieTypes.LobbyUpdate));
        screen.Until(() => screen.Shows(LocalizedTerms.Lobby.Create), 5);
        screen.Click(LocalizedTerms.Lobby.Create);
        screen.Until(() => created.Count == 1, 5);
    }

    /// <summary>Who can't leave stays where their friends are, and reads why.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_sure_leaves_the_lobby_for_the_place_that_they_wanted(bool isRefused)
    {
        List<FoxieMessage> left = isRefused ? Requests.Refuse(FoxieTypes.LeaveLobby, Refusal.TooOften) : Requests.Hear(FoxieTypes.LeaveLobby);
        screen.Click("Profile");
        screen.Until(() => screen.Shows(LocalizedTerms.Lobby.LeaveForPlace), 5);
        // The page has a button with the same word as the question, so a click by text could hit
        // the wrong one. The last one found is taken and pressed directly, without a pointer
        // event.
        screen.World.FindComponents<ButtonEx>().Last(static button => button.Text?.Value == LocalizedTerms.Lobby.LeaveVerb).OnPointerClick(null!);
        screen.Until(() => left.Count == 1, 5);
        screen.Step(60);
        // Exactly one of the two pages is open: the lobby if the server refused to let the player
        // go, otherwise the profile that they had asked for.
        Assert.Equal((isRefused, !isRefused), (LobbyController.Instance!.IsOpen, ProfileController.Instance!.IsOpen));
        Assert.Equal(isRefused, screen.Shows(LocalizedTerms.Refusals.TooOften));
    }

    [Fact]
    public void Whoever_invites_from_a_talk_sees_the_lobby_again()
    {
        List<FoxieMessage> invited = Requests.Hear(FoxieTypes.InviteToLobby);
        string felix = InventedProfile.Player("Felix").Id;
        MessagesController.Instance!.OpenConversationWithId(felix);
        // The toolbar must already belong to Felix before its menu is opened, because the
        // invitation goes to whomever it shows.
        screen.Until(() => MessagesController.Instance.Owner.GetBelow<ChatMessagesToolbar>()?.Friend?.Id == felix, 5);
        screen.Step(30);
        screen.Click(MessagesController.Instance.Owner.GetBelow<ChatMessagesToolbar>()!.Owner.FindBelow("More")!.Require<Rectangle>());
        screen.Click(LocalizedTerms.FriendActions.Invite);
        screen.Until(() => invited.Count == 1 && !MessagesController.Instance.IsOpen, 5);
        Assert.Equal(felix, invited[0].FindText("userId"));
    }

    /// <summary>A question in the middle of a line would take the keys that they press.</summary>
    [Fact]
    public void Whoever_writes_is_invited_by_a_notice_and_asked_when_they_click_it()
    {
        // The focus is what makes the difference: while the player can write in the field, the
        // invitation comes as a notice and the dialog waits for the click on it.
        LobbyController.Instance!.Owner.FindBelow("Chat")!.FindBelow("Field")!.Require<TextField>().Focus();
        Server.Push(new FoxieMessage(FoxieTypes.Profile)
        {
            [ProfileKeys.Invitations] = new[] { new InvitationText("another", InventedProfile.Player("Greta"), DateText.NowUnixMillis()).Write() },
        });
        screen.Until(static () => MainController.Instance!.Notice.IsVisible, 5);
        screen.Step(30);
        Assert.False(IsAsked());
        screen.Click(MainController.Instance!.Notice.Rectangle);
        screen.Until(IsAsked, 5);

        bool IsAsked() => screen.World.FindComponent<LobbyInviteDialog>() is { IsVisible: true };
    }

    [Fact]
    public void A_mode_is_chosen_with_a_click_on_it()
    {
        List<FoxieMessage> sent = Requests.Hear(FoxieTypes.SetLobbyProperty);
        Assert.True(screen.IsSeen(LocalizedTerms.Lobby.Start));
        screen.Click(LocalizedTerms.Lobby.Mode);
        screen.Step(30);
        Assert.False(screen.IsSeen(LocalizedTerms.Lobby.Start), "Only the world is seen behind the pictures.");
        // One click on a mode both chooses and sends it. Unlike the maps, there is nothing to
        // confirm.
        screen.Click(LocalizedTerms.GameModes.ArmsRace);
        screen.Until(() => sent.Count == 1, 5);
        Assert.Equal((LobbyKeys.GameMode, GameModeNames.ArmsRace), (sent[0].FindText("property"), sent[0].FindText("value")));
        screen.Step(30);
        Assert.True(screen.IsSeen(LocalizedTerms.Lobby.Start));
    }

    [Fact]
    public void Whatever_leads_out_of_the_lobby_asks_first()
    {
        List<FoxieMessage> sent = Requests.Hear(FoxieTypes.LeaveLobby);
        screen.Click("Profile");
        screen.Until(() => screen.Shows(LocalizedTerms.Lobby.LeaveForPlace), 5);
        screen.Click(LocalizedTerms.Lobby.Stay);
        screen.Step(30);
        // This way goes past the sidebar, and the question has to come up all the same. The call
        // isn't awaited, since it can't be expected to finish before the question is answered.
        MainController.Instance!.OpenShop().Forget();
        screen.Until(() => screen.Shows(LocalizedTerms.Lobby.LeaveForPlace), 5);
        screen.Click(LocalizedTerms.Lobby.Stay);
        screen.Step(30);
        Assert.Equal((true, false), (LobbyController.Instance!.IsOpen, ShopTabController.Instance!.IsOpen));

        screen.Click(LocalizedTerms.Lobby.LeaveVerb);
        screen.Until(() => screen.Shows(LocalizedTerms.Lobby.LeaveText), 5);
        // An Enter right after the question has opened must not leave the lobby. Escape then
        // closes the question, and the list is still empty at the end of the test.
        screen.Strike(Key.Enter);
        screen.Strike(Key.Escape);
        // With Anna as the only member there is nobody to leave behind, so both questions, with
        // and without another place to go to, use their other wording.
        Change(static lobby => lobby[LobbyKeys.Members] = new[] { Record("Anna") });
        screen.Click(LocalizedTerms.Lobby.LeaveVerb);
        screen.Until(() => screen.Shows(LocalizedTerms.Lobby.LeaveAloneText), 5);
        screen.Strike(Key.Escape);
        screen.Click("Profile");
        screen.Until(() => screen.Shows(LocalizedTerms.Lobby.LeaveAloneForPlace), 5);
        Assert.Empty(sent);
    }

    /// <summary>Whoever is with others would leave them. An invitation that was only closed waits in the inviter's conversation.</summary>
    [Fact]
    public void An_invitation_into_another_lobby_asks_twice_and_can_be_put_off()
    {
        List<FoxieMessage> joined = Requests.Hear(FoxieTypes.JoinLobby), refused = Requests.Hear(FoxieTypes.RejectLobbyInvite);
        Invite("first");
        screen.Strike(Key.Escape);
        screen.Step(30);
        Assert.False(IsAsked());

        Invite("second");
        screen.Click(LocalizedTerms.FriendActions.Join);
        screen.Until(() => screen.Shows(LocalizedTerms.Lobby.SwitchText), 5);
        screen.Click(LocalizedTerms.Common.Cancel);
        screen.Step(30);
        // Covers both invitations so far: the one closed with Escape and the one given up at the
        // second question. Neither may be accepted or refused on the server.
        Assert.Empty(joined.Concat(refused));

        Invite("third");
        screen.Click(LocalizedTerms.Lobby.NotNow);
        screen.Until(() => refused.Count == 1, 5);
        Assert.Equal("third", refused[0].FindText("id"));
        screen.Step(30);
        Assert.False(IsAsked());

        Invite("fourth");
        screen.Click(LocalizedTerms.FriendActions.Join);
        screen.Until(() => screen.Shows(LocalizedTerms.Lobby.SwitchText), 5);
        // Two buttons may bear this word now, that of the invitation and that of the second
        // question. The last one found belongs to the question.
        screen.World.FindComponents<ButtonEx>().Last(static button => button.Text?.Value == LocalizedTerms.FriendActions.Join).OnPointerClick(null!);
        screen.Until(() => joined.Count == 1, 5);
        Assert.Equal("fourth", joined[0].FindText("id"));

        // Alone in the lobby the player leaves nobody, so the fifth invitation is accepted with
        // Enter and no second question.
        Change(static lobby => lobby[LobbyKeys.Members] = new[] { Record("Anna") });
        Invite("fifth");
        screen.Strike(Key.Enter);
        screen.Until(() => joined.Count == 2, 5);
        Assert.Equal("fifth", joined[1].FindText("id"));

        // The second invitation arrives while the first is still open and has to take its place,
        // which Invite checks by the lobby's id. An empty list from the server then closes the
        // dialog without a click.
        Invite("sixth");
        Invite("seventh");
        Server.Push(new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.Invitations] = Array.Empty<string>() });
        screen.Until(() => !IsAsked(), 5);

        bool IsAsked() => screen.World.FindComponent<LobbyInviteDialog>() is { IsVisible: true };

        void Invite(string lobby)
        {
            // The list holds this one invitation and nothing of the earlier ones. The 30 steps
            // matter for the tests with keys, because a question ignores an Enter that comes too
            // soon.
            Server.Push(new FoxieMessage(FoxieTypes.Profile)
            {
                [ProfileKeys.Invitations] = new[] { new InvitationText(lobby, InventedProfile.Player("Greta"), DateText.NowUnixMillis()).Write() },
            });
            screen.Until(IsAsked, 5);
            screen.Step(30);
            Assert.Equal(lobby, screen.World.FindComponent<LobbyInviteDialog>()!.Invite!.LobbyId);
        }
    }

    /// <summary>Who left the others there by choice may want to leave them here, too.</summary>
    [Theory]
    [InlineData(false, null, true)]
    [InlineData(true, null, false)]
    [InlineData(false, "Somebody pulled the plug.", false)]
    public void After_a_match_one_is_in_the_lobby_and_asked_only_when_one_has_left_it(bool finished, string? error, bool isAsked)
    {
        LobbyActions.OnMatchExit(finished, error, isLost: false);
        // The way back may load a scene. The controllers are read only after the main scene is
        // active and its controller ready, otherwise Instance might be an old one or null.
        screen.Until(() => screen.World.Scenes.Active.Name == SceneNames.Main && MainController.WhenReady().IsCompleted, 10);
        screen.Step(30);
        Assert.Equal((true, isAsked), (LobbyController.Instance!.IsOpen, screen.Shows(LocalizedTerms.Lobby.LeaveText)));
    }

    [Fact]
    public void A_talk_of_a_whole_evening_keeps_its_newest_lines()
    {
        for (int i = 1; i <= 300; i++)
            FoxieVorn.Instance!.LobbyChatReceived.Invoke(new LobbyChatMessage(InventedProfile.Own, $"line {i}", 0));
        Assert.InRange(Talk.Length, 100, 200);
        Assert.EndsWith("line 300", Talk[^1], StringComparison.Ordinal);
    }

    static Button OptionNamed(string name) => LobbyController.Instance!.Owner.FindBelow("Panels")!.FindBelow("Options")!.FindBelow(name)!.Require<Button>();

    /// <summary>
    /// Returning null leaves each request open. The test has to push the reply itself, with the
    /// RequestId of the request it found in the list, which keeps growing after this method has
    /// returned.
    /// </summary>
    static List<FoxieMessage> HearWithoutAnswer(string type)
    {
        var heard = new List<FoxieMessage>();
        Server.Answers[type] = request =>
        {
            heard.Add(request);
            return null;
        };
        return heard;
    }

    /// <summary>
    /// The actor is Clara in every event, and the expected texts count on it. Ten steps pass so
    /// that the page has taken the event in before the caller reads it.
    /// </summary>
    void Tell(LobbyEventKind kind, string player)
    {
        Server.Push(new FoxieMessage(FoxieTypes.LobbyEvent)
        {
            ["event"] = LobbyKeys.MemberEvent, ["kind"] = (int)kind, ["player"] = Record(player), ["actor"] = Record("Clara"),
        });
        screen.Step(10);
    }

    /// <summary>
    /// Without a room the player counts as not being in a match. Tests that want somebody who is
    /// playing write the record of InventedProfile directly.
    /// </summary>
    static string Record(string player) => (InventedProfile.Player(player) with { Room = "" }).Write();

    /// <summary>
    /// Each call begins with a new lobby from PeoplePages, so changes don't add up: whatever a test
    /// needs at the same time has to be set in one call. The finished lobby is pushed whole and
    /// replaces the one before.
    /// </summary>
    void Change(Action<FoxieMessage> change)
    {
        var lobby = (FoxieMessage)PeoplePages.WithLobby(joinable: true)[ProfileKeys.Lobby]!;
        change(lobby);
        Server.Push(new FoxieMessage(FoxieTypes.LobbyUpdate) { [ProfileKeys.Lobby] = lobby });
        screen.Step(10);
    }
}
