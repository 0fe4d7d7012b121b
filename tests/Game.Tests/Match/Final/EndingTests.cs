/*
 * Plays shortened deathmatches with three simulated clients and checks how they get through the
 * end phase: winners, statistics, experience, rewards, level vote and the move into the next room.
 * Each test first adjusts the rules or installs a scripted services line, then lets the players
 * enter, and drives simulated time through the worlds that all clients share. Code for one client
 * runs through In, so that the static instances it reads are that client's. Sent messages take
 * effect only once the worlds run on, which is why sending, running and asserting follow each
 * other in that order.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Tests.Items;
using Quorvane.Zandrove.Tests.Match.Start;
using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Final;

/// <summary>From the last shot of a public match into the next one.</summary>
public sealed class EndingTests : IDisposable
{
    /// <summary>
    /// Three, so that two remain to be compared with each other when one is cut off or leaves, and
    /// so that a vote of two against one has a clear winner.
    /// </summary>
    const int Players = 3;

    readonly RelayWorlds worlds = new(Players);
    readonly MatchVisitor[] players;

    public EndingTests()
    {
        // The mode is loaded inside the first client's world and then handed to all three
        // visitors, so they enter with the same short rules.
        GameMode mode = worlds.In(0, ShortDeathmatch);
        players = [.. Enumerable.Range(0, Players).Select(i => new MatchVisitor(worlds, i, mode))];
    }

    public void Dispose() => worlds.Dispose();

    /// <param name="loss">The master client goes so many seconds after the vote has begun; never for 0.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(0.5)]
    [InlineData(3.9)]
    public void Whoever_stays_meets_on_the_chosen_level(double loss)
    {
        PlayUntilVote();
        string first = worlds.Client(0).Room!.Name;
        string[] candidates = worlds.Client(1).Room!.GetCandidates();
        // One vote for the first candidate, two for the second. The second level therefore wins
        // with or without the first player, and the expected level is the same in all three cases.
        for (int i = 0; i < Players; i++)
            Vote(i, candidates[i == 0 ? 0 : 1]);
        // Index of the first player who is still expected in the next room: 0 when everybody
        // stays, 1 when the first one is cut off.
        int stays = 0;
        if (loss > 0)
        {
            // The vote lasts 4 seconds, so 0.5 cuts the line early in it and 3.9 just before the
            // end.
            worlds.Run(loss);
            worlds.Line(0).Cut();
            stays = 1;
        }

        // The name has to differ from the first room's, since a player who is still in the old
        // room must not count as having arrived.
        worlds.RunUntil(() => Enumerable.Range(stays, Players - stays).All(i => players[i].IsPlaying && worlds.Client(i).Room!.Name != first), seconds: 60);
        string next = worlds.Client(1).Room!.Name;
        // Both must be in one room, on the level with two votes, and in session 1. A room found by
        // a new search has session 0, so the 1 shows that they moved on together.
        Assert.Equal((next, candidates[1], 1), (worlds.Client(2).Room!.Name, worlds.Client(1).Room!.GetLevelName(), worlds.Client(1).Room!.GetSessionId()));
        // Compares the first client's room only if everybody stays. With a line cut, both sides
        // are the first room's name, as that client is not expected anywhere.
        Assert.Equal(stays == 0 ? next : first, stays == 0 ? worlds.Client(0).Room!.Name : first);
        Assert.All(players[stays..], static player => Assert.Empty(player.Exits));
    }

    /// <summary>The next room's name is known to everybody before it is made. Who makes it first and lets nobody in costs nobody the next match.</summary>
    [Fact]
    public void A_next_room_that_takes_nobody_in_leads_to_another_one()
    {
        PlayUntilVote();
        // The name stands in the room's properties before the room exists. Only from then on can
        // the first player take it.
        worlds.RunUntil(() => worlds.Client(1).Room?.CustomProperties.ContainsKey(RoomProperties.NextRoomNameKey) == true, seconds: 30);
        // The first player has to be out of the match before creating a room, and then makes it
        // private under the very name that the other two are about to use.
        players[0].Leave();
        worlds.Await(0, () => Matchmaker.Create("eu", new CreateGameOptions(GameModeResources.Load(GameModeNames.Deathmatch))
        {
            GameType = RoomAccess.Private,
            RoomName = worlds.Client(1).Room!.GetNextRoomName(),
        }, null, default));
        string taken = worlds.Client(0).Room!.Name;
        // The old room has session 0 as well, but it carries the next room's name by now. Only
        // both conditions together tell a newly found room from the old one.
        worlds.RunUntil(() => players[1].IsPlaying && players[2].IsPlaying && worlds.Client(1).Room!.GetSessionId() == 0
            && !worlds.Client(1).Room!.CustomProperties.ContainsKey(RoomProperties.NextRoomNameKey), seconds: 60);
        Assert.NotEqual(taken, worlds.Client(1).Room!.Name);
        Assert.All(players[1..], static player => Assert.Empty(player.Exits));
    }

    /// <summary>They look at the same time, so they find each other here.</summary>
    [Fact]
    public void After_the_last_match_together_each_player_looks_for_a_new_one()
    {
        // With this limit the first match is already the last one together, so nobody is led to a
        // following room with session 1.
        ChangeRules(static rules => rules with { MaxSessionId = 1 });
        PlayUntilVote();
        string first = worlds.Client(0).Room!.Name;
        // All three are waited for, each in some room other than the first; whether it is the same
        // room is not compared.
        worlds.RunUntil(() => Enumerable.Range(0, Players).All(i => players[i].IsPlaying && worlds.Client(i).Room!.Name != first), seconds: 60);
        Assert.All(Enumerable.Range(0, Players), i => Assert.Equal(0, worlds.Client(i).Room!.GetSessionId()));
    }

    /// <summary>
    /// One valid vote, one for an unknown level and a stop from a player who isn't the master
    /// client are sent first, then the master client's own vote. If the stop had worked, that last
    /// vote would come too late and the count would be 1.
    /// </summary>
    [Fact]
    public void Only_candidates_can_be_voted_for_and_only_the_master_client_ends_the_vote()
    {
        PlayUntilVote();
        string[] candidates = worlds.Client(0).Room!.GetCandidates();
        Vote(1, "nowhere");
        Vote(2, candidates[2]);
        players[2].In(() =>
        {
            NextLevelVoteRpcHelper.Instance.SendStop();
            return true;
        });
        // Delivers what was sent. Both runs together take 1 second of the vote's 4, so it can't
        // have ended by time when it is checked.
        worlds.Run(0.5);
        Vote(0, candidates[2]);
        worlds.Run(0.5);
        for (int i = 0; i < Players; i++)
        {
            // Each client counts for itself, so all three are asked. The count is 2, from players
            // 2 and 0; the vote for "nowhere" adds no winner.
            Assert.True(players[i].In(static () => NextLevelVoteRpcHelper.Instance.IsVotingOpen));
            Assert.Equal([candidates[2]], players[i].In(static () => NextLevelVoteRpcHelper.Instance.GetWinners()));
            Assert.Equal(2, players[i].In(() => NextLevelVoteRpcHelper.Instance.CountVotes(candidates[2])));
        }
    }

    /// <summary>
    /// The second player's video service is scripted: the test sets whether a video is ready, sends
    /// status messages, and watches the bonus button and the reward request. The other two keep
    /// their device's own service and are never offered anything.
    /// </summary>
    [Fact]
    public void A_video_is_offered_while_one_is_ready_and_brings_its_reward()
    {
        const string nobody = "Nobody is logged in";   // who could get the reward; it shows that somebody asked for it
        var service = new PlayedVideoAds();
        worlds[1].Device.VideoAds = service;
        // The checks take 1.5 + 3 × 0.1 = 1.8 seconds, and up to one step of 0.25 may be gone when
        // the state is noticed. The usual 2 seconds could be over before the last check.
        ChangeRules(static rules => rules with { WaitForNextGameTime = 10 });
        PlayUntilVote();
        RunUntilState(1, GameStateId.WaitForNextGame, static () => { });
        worlds.Run(1.5);   // the vote is still seen for a moment
        Assert.All(players, static player => Assert.False(IsOffered(player)));
        Tell("ready", isReady: true);
        // Only the player whose service is ready sees the button, so readiness isn't shared
        // between clients.
        Assert.Equal([false, true, false], players.Select(IsOffered));

        players[1].In(static () =>
        {
            ButtonOf().Press();
            return true;
        });
        Assert.Equal("show", service.Requests[^1]);
        Tell("shown", isReady: false);
        Assert.False(IsOffered(players[1]));
        // A video that is merely shown must not ask for a reward yet; only "watched" leads to the
        // one request that is counted below.
        Assert.Equal(0, worlds.Log.TakeErrors(nobody));
        Tell("watched", isReady: false);
        Assert.Equal(1, worlds.Log.TakeErrors(nobody));

        // Finds the button through the static controller, so it has to be called inside In, as
        // both callers do.
        static ButtonEx ButtonOf() => GameController.Instance!.GameView.GetView<FinalView>().GetResultView<WaitForNextGameView>().BonusButton;

        static bool IsOffered(MatchVisitor player) => player.In(static () => ButtonOf().Owner.ActiveInHierarchy);

        // Readiness is set before the message, so that whoever handles the message already reads
        // the new value. The short run afterwards lets the view follow.
        void Tell(string status, bool isReady)
        {
            service.IsReady = isReady;
            players[1].In(() =>
            {
                service.Say(status);
                return true;
            });
            worlds.Run(0.1);
        }
    }

    /// <summary>A player may leave while the next match is being looked for, and must not find themselves in it.</summary>
    [Fact]
    public void Who_leaves_on_the_way_to_the_next_match_is_out()
    {
        PlayUntilVote();
        // True both when there is no controller and when its object is inactive: the player is
        // then between the two matches.
        worlds.RunUntil(() => players[1].In(static () => GameController.Instance is not { Owner.Active: true }), seconds: 20);
        players[1].Leave();
        // Long enough for the other two to begin the next match, and for a player who was wrongly
        // taken along to show up as connected.
        worlds.Run(10);
        Assert.Single(players[1].Exits);
        Assert.Equal(ConnectionState.Disconnected, worlds.Client(1).ConnectionState);
        Assert.True(players[0].IsPlaying && players[2].IsPlaying);
    }

    /// <summary>
    /// One reward is for the place and one for playing to the end, or a single one for a new level. Everybody sees what the services gave,
    /// and nothing else.
    /// </summary>
    /// <param name="experience">What the player has then, or null when the services refuse the match's, too. The first level ends at 3000.</param>
    /// <param name="leastTime">In seconds. Who has played for less gets nothing for playing to the end.</param>
    /// <param name="playsAlong">Who has only looked on was no good player, however few played.</param>
    [Theory]
    [InlineData("coins", 2999, 2, 2)]
    [InlineData("coins", 2999, 1, 1, false)]
    [InlineData("coins", 3000, 1, 1)]
    [InlineData("coins", 2999, 1, 1, true, 1000)]
    [InlineData(FoxieMessage.ErrorKey, null, 2, 0)]
    public void Rewards_are_what_the_services_give(string answerKey, int? experience, int requests, int cards, bool playsAlong = true, int leastTime = 0)
    {
        // With 1000 seconds nobody has played long enough, so the reward for playing to the end
        // falls away and one request remains.
        ChangeRules(rules => rules with { RewardMinPlayTime = leastTime });
        ScriptedServices services = PlayWithServices();
        int answered = 0;
        RunUntilVote(() =>
        {
            // Repeated at each step, so that a side which the player gets later is given up as
            // well.
            if (!playsAlong)
                LeaveSide(1);
            // The index outlives the step, so each message is handled once, and those that came
            // since the last step are handled now.
            for (; answered < services.Messages.Count; answered++)
            {
                // The new total is pushed before the answer to the same message, so the profile is
                // up to date when the answer arrives. At 2999 the level stays and two rewards are
                // asked for; at 3000 the new level leaves a single one. Null pushes no profile.
                if (services.Messages[answered].Type == FoxieTypes.MatchExperience && experience is { } counted)
                    services.Push(new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.Experience] = counted });
                // Messages without a request id expect no answer. In the refused case the 10
                // stands under the error key, so both requests are made but no card appears.
                if (services.Messages[answered].RequestId is { } id)
                    services.Push(new FoxieMessage { [FoxieMessage.RequestIdKey] = id, [answerKey] = 10, ["experience"] = experience ?? 0 });
            }
        });
        Assert.Single(services.Types, FoxieTypes.MatchExperience);
        Assert.Equal(requests, services.Types.Count(static type => type == FoxieTypes.MatchReward));
        Assert.Equal(experience ?? 0, players[1].In(static () => ProfileManager.Experience));
        // All three are asked, though only the second has a line to the services: the others must
        // see the same cards. Inactive ones are searched too, and IsVisible decides.
        foreach (MatchVisitor player in players)
            Assert.Equal(cards, player.In(static () => World.Current.FindComponents<RewardItemView>(includeInactive: true).Count(static card => card.IsVisible)));
    }

    /// <summary>The match is over, and somebody misses the moment at which its experience is told.</summary>
    /// <param name="services">Which of the two lines is away: that to the services, or that to the match.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_is_away_for_a_moment_at_the_end_gets_experience_and_rewards_all_the_same(bool services)
    {
        ScriptedServices server = PlayWithServices();
        // The first player serves as the clock here, since the second may be cut off from the
        // match.
        RunUntilState(0, GameStateId.Statistics, () => { });
        // Both values of the tuple are worked out before the assignment, so the line hangs first
        // and IsGone is set after it.
        if (services)
            (server.IsGone, _) = (true, Hang());
        else
            worlds.Line(1).Cut();
        // The absence lasts until the rewards begin, and so covers the moment at which experience
        // is told.
        RunUntilState(0, GameStateId.Reward, () => { });
        server.IsGone = false;
        worlds.Line(1).Mend();
        // Starts from the log-ins made so far. Only those that follow the return are let in, each
        // exactly once.
        int answered = 0, letIn = server.LogIns;
        RunUntilState(1, GameStateId.NextLevelVote, () =>
        {
            for (; letIn < server.LogIns; letIn++)
                server.LetIn();
            Answer(server, ref answered, static message => message["experience"] = 150);
        });
        // Coming back must not report the experience a second time. 150 is below the 3000 of the
        // first level, so both rewards are asked for, not the single one for a new level.
        Assert.Single(server.Types, FoxieTypes.MatchExperience);
        Assert.Equal(2, server.Types.Count(static type => type == FoxieTypes.MatchReward));

        bool Hang()
        {
            server.Hang();
            return true;
        }
    }

    /// <summary>The services start anew while the match ends, and answer when the next one has begun.</summary>
    [Fact]
    public void What_a_match_has_earned_counts_for_it_though_the_player_is_in_the_next_one()
    {
        ScriptedServices server = PlayWithServices();
        string first = worlds.Client(1).Room!.Name, place = RoomText.Of("eu", first);
        // Announces the first room to the services, so that the messages recorded after it can be
        // assigned to a room further down.
        players[1].In(() =>
        {
            FoxieVorn.Instance!.Send(new FoxieMessage(FoxieTypes.RoomNotice) { ["room"] = place });
            return true;
        });
        RunUntilState(1, GameStateId.Statistics, static () => { });
        server.IsGone = true;
        server.Hang();
        // The services stay away until the player is in another room, so what is still owed is
        // delivered from within the next match.
        worlds.RunUntil(() => players[1].IsPlaying && worlds.Client(1).Room!.Name != first, seconds: 40);
        server.IsGone = false;
        int answered = 0, letIn = server.LogIns;
        // 40 steps of 0.25 make 10 seconds for logging in again and for requests that follow an
        // answer.
        for (int step = 0; step < 40; step++)
        {
            worlds.Run(0.25);
            for (; letIn < server.LogIns; letIn++)
                server.LetIn();
            Answer(server, ref answered, static message => message["experience"] = 150);
        }

        // Replays the messages in the order of their arrival. The latest notice names the room for
        // which experience and rewards then count.
        string? room = null;
        var told = new List<string?>();
        foreach (FoxieMessage message in server.Messages)
        {
            if (message.Type == FoxieTypes.RoomNotice)
                room = message.FindText("room");
            else if (message.Type is FoxieTypes.MatchExperience or FoxieTypes.MatchReward)
                told.Add(room);
        }

        // The first three are the experience and two rewards of the first match. Later ones are
        // left out, as the next match may have earned something by then.
        Assert.Equal([place, place, place], told.Take(3));
    }

    /// <summary>Who came in the last minute saw a new level that they don't have.</summary>
    [Theory]
    [InlineData(120, "120 XP earned in this match")]
    [InlineData(null, "3000 XP to the next level")]
    public void The_panel_shows_the_experience_that_the_services_grant(int? granted, string shown)
    {
        ScriptedServices server = PlayWithServices();
        int answered = 0;
        RunUntilState(1, GameStateId.LevelUp, () => { });
        // Three steps take 0.75 seconds, within the second that the level panel lasts. Answering
        // at each step also catches requests that come after the first.
        for (int step = 0; step < 3; step++)
        {
            // A grant goes under "experience", a refusal as a number under the error key. Refused,
            // the player still has 0 experience, so the panel names the whole 3000 of the first
            // level.
            Answer(server, ref answered, message => message[granted == null ? FoxieMessage.ErrorKey : "experience"] = granted ?? (int)Refusal.NoReward);
            worlds.Run(0.25);
        }

        Assert.Contains(shown, players[1].In(static () => GameController.Instance!.GameView.GetView<FinalView>().Owner.GetAllBelow<Text>().Select(static text => text.Value).ToArray()));
    }

    /// <summary>Players looked at an empty level for as long as a winner is announced.</summary>
    [Fact]
    public void A_draw_is_announced()
    {
        EnterAndPlay();
        // All must be in the state at the same moment, because the announcement is read from each
        // client afterwards and lasts only 1 second.
        worlds.RunUntil(() => players.All(static player => player.In(static () => GameController.Instance!.CurrentStateId == GameStateId.Winners)), seconds: 20);
        foreach (MatchVisitor player in players)
            Assert.Contains("Draw", player.In(static () => GameController.Instance!.GameView.GetView<WinnersView>().Owner.GetAllBelow<Text>().Select(static text => text.Value).ToArray()));
    }

    /// <summary>
    /// The rewards may take 100 seconds, but RunUntilVote gives up after 30. The test can only pass
    /// if the match doesn't wait for rewards that nobody gets.
    /// </summary>
    [Fact]
    public void Without_rewards_the_vote_comes_soon()
    {
        ChangeRules(static rules => rules with { RewardDuration = 100 });
        PlayUntilVote();
    }

    /// <summary>The vote came unseen, and everybody waited before it for cards that nobody saw.</summary>
    [Fact]
    public void Who_reads_the_statistics_is_led_to_the_vote_and_keeps_nobody_waiting()
    {
        ScriptedServices server = PlayWithServices();
        RunUntilState(0, GameStateId.LevelUp, static () => { });
        // Everybody turns to the statistics before the rewards come. The answers below then bring
        // cards, and the vote still has to be reached within 30 seconds.
        foreach (MatchVisitor player in players)
            player.In(static () => GameController.Instance!.GameView.GetView<FinalView>()).ShowStatisticsTab();
        int answered = 0;
        RunUntilVote(() => Answer(server, ref answered, static message => (message["coins"], message["experience"]) = (10, 0)));
        Assert.All(players, static player => Assert.False(player.In(static () => GameController.Instance!.GameView.GetView<FinalView>()).StatisticsTab.Active));
    }

    /// <summary>
    /// Six phases of 1 second and at most 4 for the rewards bring the vote after about 10 seconds,
    /// well within the 30 that RunUntilVote allows. Longer durations here need a higher limit
    /// there.
    /// </summary>
    internal static GameMode ShortDeathmatch() => GameModeResources.Load(GameModeNames.Deathmatch).With(static (DeathmatchSettings rules) => rules with
    {
        WarmupDuration = 1, StartingDuration = 1, DeathMatchDuration = 1, WinnersDuration = 1, StatisticsDuration = 1, LevelUpDuration = 1,
        RewardDuration = 4, RewardMinPlayTime = 0, NextLevelVotingDuration = 4, WaitForNextGameTime = 2,
    });

    /// <summary>
    /// Lays the change over the rules that Load returns in each client's world. The tests call it
    /// before the players enter.
    /// </summary>
    void ChangeRules(Func<DeathmatchSettings, DeathmatchSettings> change)
    {
        foreach (MatchVisitor player in players)
        {
            player.In(() =>
            {
                GameModeResources.Replace(GameModeResources.Load(GameModeNames.Deathmatch).With(change));
                return true;
            });
        }
    }

    void PlayUntilVote()
    {
        EnterAndPlay();
        RunUntilVote(static () => { });
    }

    void EnterAndPlay()
    {
        foreach (MatchVisitor player in players)
            player.EnterAndPlay();
    }

    /// <summary>
    /// Needs all players in the vote at the same time, and fails after 120 steps of 0.25, which is
    /// 30 seconds. The action runs before each step, so its messages are delivered in that step.
    /// Call it only after entering, as it expects a controller.
    /// </summary>
    void RunUntilVote(Action atEachStep)
    {
        for (int step = 0; !players.All(static player => player.In(static () => GameController.Instance!.CurrentStateId == GameStateId.NextLevelVote)); step++)
        {
            Assert.True(step < 120, "The match doesn't come to the vote.");
            atEachStep();
            worlds.Run(0.25);
        }
    }

    /// <summary>The second player has a line to the services.</summary>
    ScriptedServices PlayWithServices()
    {
        ChangeRules(static rules => rules with { RewardDuration = 100 });   // nobody looks at few cards for so long
        var services = new ScriptedServices();
        EnterAndPlay();
        // The line is installed once the match is under way. LetIn answers the log-in, so it has
        // to wait until one has arrived; callers get services that are ready to use.
        players[1].In(() =>
        {
            FoxieVorn.Install(services.Open, new ServicesLogIn("test", 1)).Connect();
            return true;
        });
        worlds.RunUntil(() => services.LogIns > 0, seconds: 2);
        services.LetIn();
        return services;
    }

    /// <summary>
    /// Answers the requests that came since the last call. The caller keeps the position, which
    /// moves past messages without a request id too, so nothing is answered twice.
    /// </summary>
    static void Answer(ScriptedServices services, ref int answered, Action<FoxieMessage> fill)
    {
        for (; answered < services.Messages.Count; answered++)
        {
            if (services.Messages[answered].RequestId is not { } id)
                continue;
            var answer = new FoxieMessage { [FoxieMessage.RequestIdKey] = id };
            fill(answer);
            services.Push(answer);
        }
    }

    /// <summary>
    /// Stops at the state or any with a higher number, so a state that passes between two steps
    /// isn't missed. No controller counts as 0, which keeps it waiting. It gives up after 30
    /// seconds.
    /// </summary>
    void RunUntilState(int player, byte state, Action atEachStep)
    {
        for (int step = 0; players[player].In(static () => GameController.Instance?.CurrentStateId ?? 0) < state; step++)
        {
            Assert.True(step < 120, $"The match doesn't come to the state {state}.");
            atEachStep();
            worlds.Run(0.25);
        }
    }

    /// <summary>
    /// Sets the team only if there is one, so that repeated calls change nothing.
    /// </summary>
    void LeaveSide(int player) => players[player].In(static () =>
    {
        if (GameController.LocalRoomPlayer.HasTeam())
            GameController.LocalRoomPlayer.SetTeam(Team.None);
        return true;
    });

    /// <summary>
    /// Only sends the vote; the other clients learn of it when the worlds run on.
    /// </summary>
    void Vote(int player, string level) => players[player].In(() =>
    {
        NextLevelVoteRpcHelper.Instance.SendVote(level);
        return true;
    });
}
