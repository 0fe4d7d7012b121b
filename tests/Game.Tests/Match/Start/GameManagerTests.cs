/*
 * Checks how a match is entered, interrupted and left, with one or two clients on a relay inside
 * the test. Each test makes its own RelayWorlds and lets a MatchVisitor enter for a player. The
 * visitor collects in Exits what the exit handler was told: whether the match was finished, and
 * the reason if there is one. Reasons are localized terms, so they are read inside the world of
 * the player who gets them.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.Match.Matchmaking;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Start;

public sealed class GameManagerTests
{
    /// <summary>In seconds since the match was entered: while the scene comes, the level loads, objects come, and later.</summary>
    [Theory]
    [InlineData(0.0)]
    [InlineData(0.02)]
    [InlineData(0.05)]
    [InlineData(0.1)]
    [InlineData(0.3)]
    [InlineData(5.0)]
    public void A_player_can_leave_in_every_moment(double moment)
    {
        using var worlds = new RelayWorlds(1);
        var player = new MatchVisitor(worlds, 0);
        worlds.Await(0, player.Enter);
        worlds.Run(moment);
        // Right after entering there may be no GameManager yet, so the test waits for one before
        // it asks to leave.
        worlds.RunUntil(() => player.In(static () => GameManager.HasInstance), seconds: 1);
        // Both calls are made before either is waited for. Both must complete, and yet Exits may
        // hold only one entry.
        Task[] twice = [.. Enumerable.Range(0, 2).Select(_ => player.In(static () => GameManager.Instance.LeaveAsync(finished: false, null)))];
        worlds.RunUntil(() => twice.All(static leaving => leaving.IsCompleted), seconds: 3);
        worlds.Run(1);
        Assert.Equal([(false, null)], player.Exits);
        // The only player has left, so the relay must keep no room.
        Assert.Equal(0, worlds.Relay.Rules.Rooms);
        Assert.False(player.In(static () => GameManager.HasInstance));
    }

    [Fact]
    public void A_match_waits_for_no_face_and_shows_it_when_it_comes()
    {
        using var worlds = new RelayWorlds(1);
        // The test itself decides when the face arrives, which is after play has begun.
        var face = new TaskCompletionSource<byte[]?>();
        var player = new MatchVisitor(worlds, 0) { Face = face.Task };
        player.EnterAndPlay();
        Assert.Null(player.In(static () => RelayNetwork.Client.LocalPlayer.GetAvatar()));
        face.SetResult(new Picture(64, 64).ToJpeg());
        worlds.RunUntil(() => player.In(static () => RelayNetwork.Client.LocalPlayer.GetAvatar()) != null, seconds: 1);
    }

    /// <summary>Who played to the end on a slow machine gets no less for it.</summary>
    [Fact]
    public void Time_in_which_the_game_stands_still_is_played_too()
    {
        using var worlds = new RelayWorlds(1);
        var player = new MatchVisitor(worlds, 0);
        player.EnterAndPlay();
        worlds.RunUntil(() => Played() > 0, seconds: 5);
        double before = Played();
        // At scale 0 the game's clock stands still while the worlds run on for two seconds, and
        // PlayedSeconds must grow by those two.
        worlds[0].Clock.Scale = 0;
        worlds.Run(2);
        Assert.Equal(2, Played() - before, 0.1);

        double Played() => player.In(static () => GameController.Instance!.PlayedSeconds);
    }

    [Fact]
    public void What_fails_or_never_ends_on_the_way_out_keeps_nobody_in()
    {
        using var worlds = new RelayWorlds(1);
        var player = new MatchVisitor(worlds, 0);
        player.EnterAndPlay();
        bool isLastCalled = false;
        using (worlds[0].Enter())
        {
            // One routine throws, one never ends, and the last only notes its call. The two errors
            // expected below belong to the first two, and neither may keep the last from being
            // called.
            GameManager.Instance.AddExitRoutine(static () => throw new InvalidOperationException("No."));
            GameManager.Instance.AddExitRoutine(Forever);
            GameManager.Instance.AddExitRoutine(() =>
            {
                isLastCalled = true;
                return Enumerable.Empty<Wait>().GetEnumerator();
            });
            // LeaveMatch reports the match as finished, unlike the calls of LeaveAsync with
            // finished: false.
            GameManager.Instance.LeaveMatch();
        }

        worlds.RunUntil(() => player.Exits.Count > 0, seconds: 8);
        Assert.Equal([(true, null)], player.Exits);
        Assert.True(isLastCalled);
        Assert.Equal(2, worlds.Log.TakeErrors("On the way out"));

        static IEnumerator<Wait> Forever()
        {
            while (true)
                yield return Wait.Frame;
        }
    }

    [Theory]
    [InlineData(10, true)]
    [InlineData(40, false)]
    public void A_lost_line_costs_seconds_or_ends_the_match_with_a_reason(double seconds, bool isMended)
    {
        using var worlds = new RelayWorlds(2);
        MatchVisitor[] players = [new(worlds, 0), new(worlds, 1)];
        players[0].EnterAndPlay();
        players[1].EnterAndPlay();
        worlds.Line(1).Cut();
        // Ten seconds are made up for, and both players stay in the room. After forty the second
        // one is out with ReconnectFailed, and mending the line brings nobody back.
        worlds.Run(seconds);
        worlds.Line(1).Mend();
        worlds.Run(5);
        Assert.Equal(isMended, players[1].IsPlaying);
        Assert.Equal(isMended ? [] : [(false, players[1].In(static () => LocalizedTerms.MatchFailure.ReconnectFailed))], players[1].Exits);
        Assert.True(players[0].IsPlaying);
        Assert.Equal(isMended ? 2 : 1, worlds.Client(0).Room!.Players.Count);
    }

    /// <summary>The line comes back a moment later: nobody may find themselves in the room again.</summary>
    [Fact]
    public void Who_gives_up_while_the_line_is_lost_is_gone_for_good()
    {
        using var worlds = new RelayWorlds(2);
        MatchVisitor[] players = [new(worlds, 0), new(worlds, 1)];
        players[0].EnterAndPlay();
        players[1].EnterAndPlay();
        worlds.Line(1).Cut();
        // Ten seconds are short enough to come back from, as the test above shows, so it is giving
        // up that must keep the player away. The thirty seconds after mending leave time for an
        // unwanted return to show.
        worlds.Run(10);
        players[1].Leave();
        worlds.Line(1).Mend();
        worlds.Run(30);
        Assert.Single(players[1].Exits);
        Assert.Single(worlds.Client(0).Room!.Players);
        Assert.Equal(ConnectionState.Disconnected, worlds.Client(1).ConnectionState);
    }

    [Fact]
    public void Who_was_removed_hears_so()
    {
        using var worlds = new RelayWorlds(2);
        MatchVisitor[] players = [new(worlds, 0), new(worlds, 1)];
        players[0].EnterAndPlay();
        players[1].EnterAndPlay();
        // The player who came first removes the one at index 1, who came second.
        players[0].In(() => RelayNetwork.Client.RemovePlayer(RelayNetwork.Client.Room!.Players[1]));
        worlds.RunUntil(() => players[1].Exits.Count > 0, seconds: 5);
        Assert.Equal([(false, players[1].In(static () => LocalizedTerms.MatchFailure.Removed))], players[1].Exits);
        Assert.Equal(1, worlds.Log.TakeErrors("refused to take this player back"));
    }

    /// <summary>Peers write the names.</summary>
    [Fact]
    public void A_room_with_an_unknown_level_is_left_with_an_error()
    {
        using var worlds = new RelayWorlds(1);
        var player = new MatchVisitor(worlds, 0);
        worlds.Await(0, player.Enter);
        // Enter ends while the match is still being loaded, so the name is changed before the
        // level is looked up. A name that reads like a path must be refused as an unknown level.
        player.In(static () => RelayNetwork.Client.Room!.SetCustomProperties(new PropertyTable { [RoomProperties.LevelKey] = "../square" }));
        worlds.RunUntil(() => player.Exits.Count > 0, seconds: 5);
        Assert.Equal([(false, player.In(static () => LocalizedTerms.Errors.LoadFailed))], player.Exits);
        Assert.Equal(1, worlds.Log.TakeErrors("There is no level"));
    }

    /// <summary>Its master answers the relay and does nothing else. Searches find such a room for ever.</summary>
    [Fact]
    public void A_match_that_nobody_begins_costs_20_seconds_and_is_not_found_again()
    {
        using var worlds = new RelayWorlds(2);
        MatchVisitor player = EnterRoomOfSomebodyIdle(worlds);
        string spoilt = worlds.Client(1).Room!.Name;
        // The limit of 20 seconds gets five more as leeway.
        worlds.RunUntil(() => player.Exits.Count > 0, seconds: 25);
        Assert.Equal([(false, player.In(static () => LocalizedTerms.MatchFailure.NeverBegan))], player.Exits);

        worlds.Run(1);
        // Client 0 still sits in the spoilt room, so a search could lead there again; the player
        // must end up in another one.
        player.EnterAndPlay();
        Assert.NotEqual(spoilt, worlds.Client(1).Room!.Name);
    }

    /// <summary>On a machine that has too much to do, everybody is late: the own game, and perhaps whoever begins the match beside it.</summary>
    [Fact]
    public void Whoever_can_hardly_keep_up_waits_longer_for_a_match_to_begin()
    {
        // At three frames a second the limit of 20 seconds must not strike: 60 seconds pass
        // without an exit.
        using var worlds = new RelayWorlds(2, frameRate: 3);
        MatchVisitor player = EnterRoomOfSomebodyIdle(worlds);
        worlds.Run(60);
        Assert.Empty(player.Exits);
    }

    /// <summary>The last match's scene stays until the next room is found, and the first try may fail.</summary>
    [Fact]
    public void A_player_can_go_from_one_match_straight_into_the_next()
    {
        using var worlds = new RelayWorlds(1);
        var player = new MatchVisitor(worlds, 0);
        player.EnterAndPlay();
        string first = worlds.Client(0).Room!.Name;
        // The match is stopped but not left, so no exit handler is called on the way into the next
        // room, as the empty Exits shows at the end.
        using (worlds[0].Enter())
            GameController.Instance!.StopStateMachine();
        Assert.Throws<JoinRoomFailedException>(() => worlds.Await(0, static () => Matchmaker.JoinByName("eu", new JoinRoomRequest("gone"), null, default)));
        worlds.Run(3);
        player.EnterAndPlay();
        Assert.NotEqual(first, worlds.Client(0).Room!.Name);
        Assert.Empty(player.Exits);
    }

    /// <summary>The next level of the same room: what the room keeps must come once more.</summary>
    [Fact]
    public void A_match_can_be_loaded_again_in_the_same_room()
    {
        using var worlds = new RelayWorlds(2);
        MatchVisitor[] players = [new(worlds, 0), new(worlds, 1)];
        players[0].EnterAndPlay();
        players[1].EnterAndPlay();
        GameController before = players[1].In(static () => GameController.Instance!);
        players[1].In(static () =>
        {
            GameManager.ReloadMatch();
            return true;
        });
        // Without this second the wait below could end at once, because the old match may still
        // count as playing.
        worlds.Run(1);
        worlds.RunUntil(() => players[1].IsPlaying, seconds: 10);
        // IsPlaying alone would also be true of the old match; a new GameController proves that it
        // was loaded again.
        Assert.NotSame(before, players[1].In(static () => GameController.Instance));
        Assert.True(players[0].IsPlaying);
        Assert.Empty(players[1].Exits);

        // Whoever waits there for others touches nothing.
        Assert.True(players[1].In(static () => World.Current.Device.KeepsScreenOn));
        players[1].Leave();
        Assert.False(players[1].In(static () => World.Current.Device.KeepsScreenOn));
    }

    /// <summary>The first client has made the room and never loads its match. The second one wants to play.</summary>
    static MatchVisitor EnterRoomOfSomebodyIdle(RelayWorlds worlds)
    {
        // Made only for what the constructor does in the world of client 0: it registers the
        // scenes and puts the game mode in place.
        _ = new MatchVisitor(worlds, 0);
        var player = new MatchVisitor(worlds, 1);
        // The search makes the room, but without LoadMatch its match never begins.
        worlds.Await(0, static () => Matchmaker.Search("eu", Searches.QuickDeathmatch, null, default));
        worlds.Await(1, player.Enter);
        // The callers prove nothing unless both clients are in one room.
        Assert.Equal(worlds.Client(0).Room!.Name, worlds.Client(1).Room!.Name);
        return player;
    }
}
