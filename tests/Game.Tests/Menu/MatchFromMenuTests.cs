/*
 * Takes one player from the menu into real matches on a local relay and back, through cut lines,
 * restarts of the relay and messages from the services. Without further steps the player has no
 * services; tests that need them install a ScriptedServices, whose answers the test gives by hand.
 * Tell and Press act inside the player's world but don't advance it, so a run or a wait follows
 * before the result is looked at. Many tests first bring about a state, such as a search that
 * can't end, and only then let the disturbance happen.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Settings.Game;
using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

/// <summary>Into a match and back to the menu.</summary>
public sealed class MatchFromMenuTests : IDisposable
{
    readonly RelayWorlds worlds = new(1);

    public MatchFromMenuTests()
    {
        GameScenes.Register();
        // The region is chosen before the menu loads, so that a search has one to go to.
        worlds.In(0, static () => CoroutineAwaiter.AwaitRoutine(RegionCatalog.SaveSelectedRegion(RegionCatalog.Regions[0])));
        worlds.In(0, static () => World.Current.Scenes.Load(SceneNames.Main));
        worlds.RunUntil(StandsInMenu, seconds: 5);
    }

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void A_press_leads_into_one_match_and_the_menu_tells_why_it_ended()
    {
        // The second visit shows that the first left nothing behind, neither a search nor its
        // message: exactly one text may tell the reason each time.
        for (int visit = 0; visit < 2; visit++)
        {
            Press();
            Press();   // impatient
            worlds.RunUntil(IsPlaying, seconds: 20);
            worlds.Await(0, static () => GameManager.Instance.LeaveAsync(finished: false, "Somebody pulled the plug."));
            worlds.RunUntil(StandsInMenu, seconds: 5);
            worlds.Run(0.1);
            Assert.Single(worlds[0].FindComponents<Text>(), static text => text.Value == "Somebody pulled the plug.");
            // If the second press had begun a search of its own, it would still be going on here.
            Assert.False(worlds.In(0, static () => MainController.Instance!.Matchmaking.IsBusy), "Nobody has asked for another match.");
        }
    }

    [Fact]
    public void A_search_is_seen_from_every_place_and_called_off_on_Play()
    {
        // With the line cut the search can't find a match, so it lasts long enough to be looked at
        // from several places.
        worlds.Line(0).Cut();
        Press();
        worlds.Run(2);
        Tell(() => MainController.Instance!.Open(ProfileController.Instance!).Forget());
        worlds.Run(0.2);
        // Away from Play the search is shown but can't be cancelled; the button belongs to Play.
        Assert.Equal((true, false), (Shows(static () => LocalizedTerms.Menu.Searching), Shows(static () => LocalizedTerms.Common.Cancel)));
        Tell(() => MainController.Instance!.Open(PlayController.Instance!).Forget());
        worlds.Run(0.2);
        Tell(() => worlds[0].FindComponent<SearchPanel>()!.Owner.FindBelow("Cancel")!.Require<ButtonEx>().OnPointerClick(null!));
        worlds.RunUntil(() => worlds.In(0, static () => !MainController.Instance!.Matchmaking.IsBusy), seconds: 2);
        worlds.Run(0.2);
        Assert.True(Shows(static () => LocalizedTerms.Play.Start));
    }

    [Fact]
    public void Whose_search_fails_reads_why_and_can_begin_another()
    {
        worlds.Line(0).Cut();
        Press();
        // The line stays cut, so the search has to give up by itself, which takes far longer than
        // a dialog needs to appear.
        worlds.RunUntil(() => worlds[0].FindComponent<Dialog>() != null, seconds: 60);
        worlds.Run(0.2);
        Assert.Equal((true, true), (Shows(static () => LocalizedTerms.Errors.NoMatchServer.With("127.0.0.1")), Shows(static () => LocalizedTerms.Play.Start)));
    }

    [Fact]
    public void Whose_match_is_lost_finds_another_one_without_a_press()
    {
        Press();
        worlds.RunUntil(IsPlaying, seconds: 20);
        string lost = worlds.Client(0).Room!.Name;
        worlds.Relay.Restart();
        // IsPlaying alone could still be true of the match that was lost, so the room must also
        // have another name.
        worlds.RunUntil(() => worlds.Client(0).Room is { } room && room.Name != lost && IsPlaying(), seconds: 40);
        // The refusal to take the player back is expected here, so it is taken out of the log.
        worlds.Log.TakeErrors("refused to take this player back");
    }

    [Fact]
    public void Who_is_signed_in_elsewhere_reads_it_in_the_match_and_comes_to_the_sign_in()
    {
        var server = new ScriptedServices();
        worlds.In(0, () =>
        {
            FoxieVorn services = FoxieVorn.Install(server.Open, new ServicesLogIn("test", 1), SceneNames.Welcome);
            services.Connect();
            return services;
        });
        // The world has to run once for the connection to open before the server can let the
        // player in.
        worlds.Run(0.1);
        Tell(() => server.LetIn());
        Press();
        worlds.RunUntil(IsPlaying, seconds: 20);

        Tell(() => server.PushText($"{(int)ServerErrorCode.Replaced}"));
        worlds.RunUntil(() => worlds[0].FindComponent<Dialog>() != null, seconds: 1);
        // The message must not end the match by itself; only closing the dialog leads to the
        // sign-in.
        Assert.True(IsPlaying());
        Tell(() => ((IBackHandler)worlds[0].FindComponent<Dialog>()!).OnBack());
        worlds.RunUntil(() => worlds[0].FindComponent<LoginDialog>() != null, seconds: 10);
        worlds.Run(1);
        // The sign-in must not tell them the same thing a second time.
        Assert.Null(worlds[0].FindComponent<Dialog>());   // it was read
    }

    /// <summary>The others are told of them at once, and not when the level has loaded.</summary>
    [Fact]
    public void Whoever_comes_into_a_match_has_their_name_from_the_first_moment_on()
    {
        SignIn();
        Press();
        // Waits for the room and not for IsPlaying, which would come only later and hide a name
        // that arrives late.
        worlds.RunUntil(() => worlds.Client(0).InRoom, seconds: 20);
        Assert.Equal("Player 1", worlds.Client(0).LocalPlayer.NickName);
    }

    [Fact]
    public void Whoever_signs_out_leaves_no_ticket_to_the_next_player()
    {
        var server = new ScriptedServices();
        Tell(() => FoxieVorn.Install(server.Open, new ServicesLogIn("test", 1), SceneNames.Welcome).Connect());
        worlds.Run(0.1);
        Tell(() => server.LetIn());
        worlds.Run(0.1);
        // Set by hand, so that there is certainly a ticket for SignOut to clear.
        worlds.Client(0).Ticket = "hers";
        worlds.Await(0, static () => FoxieVorn.Instance!.SignOut());
        Assert.Equal("", worlds.Client(0).Ticket);
    }

    /// <summary>A dialog would take the mouse from them, and whoever signs out would leave the others without a word.</summary>
    [Fact]
    public void Who_plays_is_not_disturbed_by_the_services_nor_away_and_cannot_sign_out()
    {
        ScriptedServices server = PlayWithServices();

        Tell(() => server.Push(new FoxieMessage(FoxieTypes.Announcement) { ["minutes"] = 5 }));
        worlds.Run(0.5);
        // The announcement has to be seen, as a text and not as a dialog. Without this check, a
        // message that got lost would pass as one that doesn't disturb.
        Assert.True(Shows(static () => LocalizedTerms.Notifications.ServerCloses.With(5)));
        // Collected rather than asserted one by one, so that a failing run names all the troubles
        // at once.
        var troubles = new List<string>();
        if (worlds[0].FindComponent<Dialog>() != null)
            troubles.Add("A dialog takes the mouse.");

        ((ScriptedInput)worlds[0].Input.Source).HasFocus = false;
        // The window has lost the focus by now; half a second gives an away notice the time to
        // reach the server.
        worlds.Run(0.5);
        if (server.Types.Contains(FoxieTypes.AwayNotice))
            troubles.Add("Friends believe that they are away.");

        Tell(() =>
        {
            worlds[0].FindComponent<MatchOverlays>()!.OpenSettings();
            GameSettingsController.Instance!.Open();
        });
        worlds.Run(0.5);
        // Proves that the settings are really open. Otherwise the missing sign-out below would
        // mean nothing.
        Assert.True(Shows(static () => LocalizedTerms.GameSettings.FpsCounter));
        if (Shows(static () => LocalizedTerms.Account.SignOut))
            troubles.Add("They can sign out.");
        Assert.Empty(troubles);
    }

    [Fact]
    public void Who_would_rather_stay_in_their_match_gets_no_lobby()
    {
        ScriptedServices server = PlayWithServices();
        // Not awaited, because the player is asked first and the task can't go on before the
        // dialog is answered.
        Tell(static () => LobbyActions.CreateLobby().Forget());
        worlds.RunUntil(() => worlds[0].FindComponent<Dialog>() != null, seconds: 2);
        Tell(() => ((IBackHandler)worlds[0].FindComponent<Dialog>()!).OnBack());
        worlds.Run(0.5);
        // Going back counts as a no: the match goes on, and the server was never asked for a
        // lobby.
        Assert.Equal((true, false), (IsPlaying(), server.Types.Contains(FoxieTypes.CreateLobby)));
    }

    /// <summary>The sign-in would come while the room still holds a place, and every later refusal would count as one in a match.</summary>
    [Fact]
    public void Who_doesnt_trust_the_server_any_more_leaves_the_match_before_the_sign_in()
    {
        ScriptedServices server = PlayWithServices();

        // Set before the connection hangs, so that the next attempt to connect already meets a
        // server the player doesn't trust.
        server.IsStranger = true;
        Tell(server.Hang);
        worlds.RunUntil(() => worlds[0].FindComponent<Dialog>() != null, seconds: 5);
        Tell(() =>
        {
            ButtonEx refuse = worlds[0].FindComponents<ButtonEx>().Single(static button => button.Text?.Value == LocalizedTerms.Errors.DontConnect);
            refuse.OnPointerClick(null!);   // nobody reads where
        });
        worlds.RunUntil(() => worlds[0].FindComponent<LoginDialog>() != null, seconds: 10);
        worlds.Run(1);
        // Both are read at the same moment: the sign-in is there, and the match is already left.
        Assert.Equal((true, false), worlds.In(0, () => (worlds[0].FindComponent<LoginDialog>() != null, GameManager.IsInMatch)));
    }

    /// <summary>It leads nowhere any more, and whoever reads there that a match is closed wonders which.</summary>
    [Fact]
    public void Who_is_sent_to_the_sign_in_hears_no_more_of_the_match_that_they_were_joining()
    {
        ScriptedServices server = SignIn();
        // The cut line keeps the joining under way, so that the sign-in elsewhere comes in the
        // middle of it.
        worlds.Line(0).Cut();
        Tell(() => LobbyActions.JoinFriendGame(new VornRelayGame(RegionCatalog.Regions[0].Code, "theirs", "")).Forget());
        worlds.Run(0.5);
        Assert.True(Shows(static () => LocalizedTerms.Lobby.JoiningMatch));
        Tell(() => server.PushText($"{(int)ServerErrorCode.Replaced}"));
        worlds.RunUntil(() => worlds[0].FindComponent<LoginDialog>() != null, seconds: 2);
        // With the line mended, the abandoned joining could go on or fail after all. In these
        // fifteen seconds it must not put up a dialog beside the one that is there.
        worlds.Line(0).Mend();
        worlds.Run(15);
        Assert.Equal([worlds.In(0, static () => LocalizedTerms.Account.SignedInElsewhereTitle)], worlds[0].FindComponents<Dialog>().Select(static dialog => dialog.Title));
    }

    /// <summary>It has only started anew: whoever reads that it has closed would wait for it.</summary>
    [Fact]
    public void Whose_match_ended_with_the_server_reads_what_is_true_when_it_is_back()
    {
        ScriptedServices server = PlayWithServices();
        // Announces the closing for now, which is the reason the player would be given if the
        // server stayed away.
        Tell(() => server.Push(new FoxieMessage(FoxieTypes.Announcement) { ["minutes"] = 0 }));
        worlds.Run(0.1);
        Tell(server.Hang);
        // The second log-in is the player's attempt to come back. It stays unanswered until LetIn
        // below, so the match is lost while the services are still away, and the menu appears when
        // they are back.
        worlds.RunUntil(() => server.LogIns == 2, seconds: 2);
        worlds.Relay.Restart();
        worlds.RunUntil(() => !worlds.Client(0).InRoom, seconds: 10);
        Tell(() => server.LetIn());
        worlds.RunUntil(() => worlds[0].FindComponent<Dialog>() != null && StandsInMenu(), seconds: 10);
        Assert.Equal((false, true), (Shows(static () => LocalizedTerms.Errors.ServerClosedText), Shows(static () => LocalizedTerms.MatchFailure.Gone)));
    }

    /// <summary>
    /// Runs the message with the player's world as the current one, and leaves that world again
    /// when it returns. Time stands still meanwhile.
    /// </summary>
    void Tell(Action message)
    {
        using World.Scope scope = worlds[0].Enter();
        message();
    }

    /// <summary>
    /// Begins the search directly, without the start button and the choice of a mode.
    /// </summary>
    void Press()
    {
        using World.Scope scope = worlds[0].Enter();
        PlayController.Search(GameModeNames.Deathmatch);
    }

    /// <summary>
    /// The text comes as a function because it is looked up inside the player's world. It must
    /// match as a whole, and a text that exists but isn't running doesn't count as shown.
    /// </summary>
    bool Shows(Func<string> text) => worlds.In(0, () => World.Current.FindComponents<Text>().Exists(shown => shown.Value == text() && shown.IsRunning));

    bool StandsInMenu() => worlds.In(0, static () => MainController.WhenReady().IsCompleted);

    /// <summary>
    /// The order is fixed: connect, run so that the connection opens, let the player in, and run
    /// again so that the answer arrives. The server is returned for the test to push messages
    /// through and to look at what it received.
    /// </summary>
    ScriptedServices SignIn()
    {
        var server = new ScriptedServices();
        Tell(() => FoxieVorn.Install(server.Open, new ServicesLogIn("test", 1), SceneNames.Welcome).Connect());
        worlds.Run(0.1);
        Tell(() => server.LetIn());
        worlds.Run(0.1);
        return server;
    }

    /// <summary>Signs the player in and leads them into a match.</summary>
    ScriptedServices PlayWithServices()
    {
        ScriptedServices server = SignIn();
        Press();
        worlds.RunUntil(IsPlaying, seconds: 20);
        return server;
    }

    /// <summary>
    /// False in the menu, where there is no GameController, and also while a match is there but its
    /// state machine isn't running yet.
    /// </summary>
    bool IsPlaying() => worlds.In(0, static () => GameController.Instance is { IsStateMachineRunning: true });
}
