/*
 * Plays matches on a simulated Stage, takes players away in various ways and checks what they
 * lose, keep and see. A test gets a mode with short phases from Short, runs until a player's own
 * game has reached some state, causes the trouble and runs on until the consequences show. Game,
 * GameController and the other statics answer for the player in whose world they are read, so the
 * tests read them in stage.In or in a RunUntil condition. Players are numbered from 0, and their
 * games may learn of the same change at different moments.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

/// <summary>What a lost line costs, and what players see when others have gone.</summary>
public sealed class AbsenceTests
{
    /// <summary>
    /// The second player, so that the leader of the match, player 0, stays when this one's line is
    /// lost.
    /// </summary>
    const byte Away = 1;

    /// <summary>
    /// Looked up at each read and not kept, because the instance depends on the player whose world
    /// is current.
    /// </summary>
    static GameController Game => GameController.Instance!;

    /// <summary>It was punished like a suicide: with points, and in the arms race with a weapon.</summary>
    [Theory]
    [InlineData(GameModeNames.Deathmatch)]
    [InlineData(GameModeNames.ArmsRace)]
    [InlineData(GameModeNames.Defuse)]
    public void A_lost_line_costs_the_life_and_nothing_else(string mode)
    {
        using var stage = new Stage(Short(mode), players: 4);
        // The two states form one pattern, so the demand for a living player applies to both:
        // Defuse gets to RoundRunning, the other modes to Running.
        stage.RunUntil(Away, static () => Game.CurrentStateId is GameStateId.Running or GameStateId.RoundRunning && Game.LocalPlayer != null);
        // At level 0 a lost weapon couldn't show, so the player first rises to level 1.
        if (mode == GameModeNames.ArmsRace)
        {
            stage.Run(1);   // the race begins with a new life
            stage.In(Away, static () => ArmsRaceRpcHelper.Instance.SendLevelUp());
            stage.RunUntil(Away, static () => GameController.LocalRoomPlayer.GetLevel() == 1);
        }

        var before = stage.In(Away, Count);
        stage.LoseLineOf(Away);
        stage.RunUntil(Away, static () => GameController.LocalRoomPlayer.GetDeaths() > 0, limit: 15);
        // A penalty that comes a little after the death would still be caught.
        stage.Run(1);
        Assert.Equal((before.Score, before.Level, 1), stage.In(Away, Count));

        // Who wants to die still pays for it.
        if (mode == GameModeNames.Deathmatch)
            return;
        // Somebody else of the same side, whose line was never cut, dies by request for
        // comparison.
        int other = stage.Find(stage.In(Away, static () => GameController.LocalTeam), but: Away);
        before = stage.In(other, Count);
        stage.RunUntil(other, static () => Game.LocalPlayer != null);
        stage.In(other, static () => Game.RequestDie());
        stage.RunUntil(other, static () => GameController.LocalRoomPlayer.GetDeaths() == 1);
        // The score isn't compared in the arms race; there the check is only that the death was
        // counted.
        Assert.True(mode == GameModeNames.ArmsRace || stage.In(other, Count).Score < before.Score);

        // Reads the statics of the current player, so it has to be called through stage.In.
        static (int Score, int Level, int Deaths) Count() =>
            (GameController.LocalRoomPlayer.GetPlayerScore(), GameController.LocalRoomPlayer.GetLevel(), GameController.LocalRoomPlayer.GetDeaths());
    }

    /// <summary>Nobody is paid for being away, but nobody loses a round's money for it, either.</summary>
    /// <param name="from">The line is lost so many seconds after the state has begun.</param>
    /// <param name="away">The first leads the match, and goes on by itself until it notices: whatever it was paid then is taken back.</param>
    [Theory]
    [InlineData("while the match began", GameStateId.WarmUp, 1)]
    [InlineData("at the end of a round", GameStateId.RoundRunning, 1)]
    [InlineData("before the first round, as its leader", GameStateId.Starting, 0.5, 0)]
    public void Who_was_away_for_a_moment_has_as_much_money_as_the_others_of_the_side(string when, byte state, double from, int away = Away)
    {
        using var stage = new Stage(Short(GameModeNames.Defuse), players: 4);
        // Player 0's game tells the time in all cases, also in the one where that player is about
        // to lose the line.
        stage.RunUntil(0, () => Game.CurrentStateId == state && GameRpcHelper.GetStateElapsedTime() > from);
        int other = stage.Find(stage.In(away, static () => GameController.LocalTeam), but: away);
        stage.LoseLineOf(away);
        // Each player's own game has to reach the start of round 3. One that was away may get
        // there later, and its money would be read too early.
        foreach (int player in (int[])[other, away])
        {
            stage.RunUntil(player, static () => RelayNetwork.Client.Room!.GetRoundNumber() == 3 && Game.CurrentStateId == GameStateId.RoundStarting);
        }

        stage.Run(0.5);
        // The name of the case stands on both sides: it can't change the result, but a failure
        // shows which case it was.
        Assert.Equal((when, stage.In(other, static () => GameController.LocalRoomPlayer.GetMoney())), (when, stage.In(away, static () => GameController.LocalRoomPlayer.GetMoney())));
    }

    /// <summary>Its game goes on by itself until it notices, and what it wrote then is taken back.</summary>
    [Fact]
    public void The_warm_up_counts_for_nothing_though_its_leader_was_away_at_its_end()
    {
        // Four seconds of warm-up leave time for a kill and a lost line before the end, and with
        // no untouchable time the hit takes effect at once.
        GameMode mode = Short(GameModeNames.Deathmatch).With(static (DeathmatchSettings rules) => rules with { WarmupDuration = 4, UntouchableDuration = 0 });
        using var stage = new Stage(mode, players: 2);
        // Both must have a body and know of the other before one can hit the other.
        for (int player = 0; player < 2; player++)
            stage.RunUntil(player, static () => Game.CurrentStateId == GameStateId.WarmUp && Game.LocalPlayer != null && PlayerManager.Instance.RemotePlayers.Count > 0);
        stage.Hit(0, Away, 100);
        // The kill must have been counted first, or the zeros at the end would prove nothing.
        stage.RunUntil(0, static () => GameController.LocalRoomPlayer.GetKills() == 1);
        stage.Run(0.5);
        stage.LoseLineOf(0);
        stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.Running);
        stage.Run(1);
        Assert.Equal((0, 0), stage.In(0, static () => (GameController.LocalRoomPlayer.GetKills(), GameController.LocalRoomPlayer.GetPlayerScore())));
    }

    /// <summary>The room never heard that the newcomer counts. The next state was the result: it began to count there.</summary>
    [Fact]
    public void A_line_that_is_lost_on_arrival_wipes_no_later_kill()
    {
        // 45 seconds instead of the usual 25 leave time for the long absence and a kill before the
        // result.
        GameMode mode = Short(GameModeNames.Deathmatch).With(static (DeathmatchSettings rules) => rules with { UntouchableDuration = 0, DeathMatchDuration = 45 });
        const int newcomer = 2;
        double arrival;
        // A rehearsal only measures when the newcomer's game gets to Running. The real stage has
        // the same mode and players, so the time fits as long as both run alike.
        using (var rehearsal = new Stage(mode, players: 3, late: 1))
        {
            rehearsal.RunUntil(newcomer, static () => Game.CurrentStateId == GameStateId.Running);
            arrival = rehearsal.Seconds;
        }

        using var stage = new Stage(mode, players: 3, late: 1);
        // Stops just before the arrival: had the rehearsal taken 12 seconds, the line would be
        // lost at 11.9.
        stage.Run(arrival - 0.1);
        stage.LoseLineOf(newcomer, longer: 8);
        stage.RunUntil(newcomer, static () => Game.LocalPlayer != null && PlayerManager.Instance.RemotePlayers.Count > 0, limit: 20);
        stage.Run(1);
        stage.Hit(newcomer, stage.Find(stage.In(newcomer, static () => GameController.LocalTeam.Opposite())), 100);
        stage.RunUntil(newcomer, static () => GameController.LocalRoomPlayer.GetKills() == 1, limit: 5);
        // The count is read only after the change to the next state, since that is where the kill
        // could be wiped.
        stage.RunUntil(newcomer, static () => Game.CurrentStateId == GameStateId.Winners);
        Assert.Equal(1, stage.In(newcomer, static () => GameController.LocalRoomPlayer.GetKills()));
    }

    [Fact]
    public void Who_waits_alone_lives_again_after_a_lost_line()
    {
        using var stage = new Stage(Short(GameModeNames.Defuse), players: 1);
        stage.RunUntil(0, static () => Game.LocalPlayer != null);
        stage.LoseLineOf(0);
        // The old body must be gone first; otherwise the next wait would be met by it at once.
        stage.RunUntil(0, static () => Game.LocalPlayer == null);
        stage.RunUntil(0, static () => Game.LocalPlayer != null, limit: 20);
    }

    /// <summary>Until the round ran, they looked at an empty square, and no word said why.</summary>
    /// <param name="before">Seconds until the round begins at which they come back.</param>
    /// <param name="wereAllAway">Against bots, a machine that slept takes everybody along: there is nobody to watch.</param>
    [Theory]
    [InlineData(3, false, false)]
    [InlineData(17, true, false)]
    [InlineData(17, true, true)]
    public void Who_comes_back_before_a_round_watches_the_others_and_reads_when_to_play(double before, bool isInTime, bool wereAllAway)
    {
        GameMode mode = Short(GameModeNames.Defuse).With(static (DefuseSettings rules) => rules with { RoundStartingTime = 20 });
        using var stage = new Stage(mode, players: 4);
        // Turns the seconds left into seconds gone: with 3 left of 20, it waits until more than 17
        // have passed, and with 17 left, until more than 3.
        stage.RunUntil(Away, () => Game.CurrentStateId == GameStateId.RoundStarting && Game.LocalPlayer != null && GameRpcHelper.GetStateElapsedTime() > 20 - before);
        for (int player = 0; player < 4; player++)
        {
            // Only the one player goes through the pause, unless all were away; then all four do,
            // and no body is left to watch.
            if (player != Away && !wereAllAway)
                continue;
            stage.In(player, static () =>
            {
                Game.OnPaused();
                Game.OnResumed();
                Game.SpawnPlayer();   // the old body isn't theirs any more
            });
        }

        string words = stage.In(Away, () => isInTime ? LocalizedTerms.Match.BackSoon : LocalizedTerms.Defuse.NextRound);
        // The comparison turns the expectation round: the spectator view must show if the others
        // stayed, and must not if all were away.
        stage.RunUntil(Away, () => Game.GameView.GetView<GameStateView>() is { IsVisible: true } line && line.Text == words && Game.GameView.GetView<SpectatorView>().IsVisible != wereAllAway, limit: 2);
        // Stops at whichever comes first. Who is in time has a body by then, and who is late sees
        // the round run without one.
        stage.RunUntil(Away, static () => Game.CurrentStateId == GameStateId.RoundRunning || Game.LocalPlayer != null);
        Assert.Equal(isInTime, stage.In(Away, static () => Game.LocalPlayer != null));
    }

    /// <summary>It went on behind the scoreboard: one heard the player's own steps.</summary>
    [Fact]
    public void A_life_that_was_on_its_way_when_the_match_ended_ends_too()
    {
        using var stage = new Stage(Short(GameModeNames.Deathmatch), players: 2);
        // The match runs for 25 seconds, so a death after 24.5 leaves the next life still on its
        // way when it ends.
        stage.RunUntil(Away, static () => Game.CurrentStateId == GameStateId.Running && GameRpcHelper.GetStateElapsedTime() > 24.5);
        stage.In(Away, static () => Game.RequestDie());
        stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.Winners);
        stage.Run(0.07);   // the room knows already, and this player doesn't
        // Makes sure that the narrow gap was hit: this player's game still runs and has no body.
        // Otherwise the spawn below would test nothing.
        Assert.Equal((GameStateId.Running, false), stage.In(Away, static () => (Game.CurrentStateId, PlayerManager.HasOwnBody)));
        stage.In(Away, static () => Game.SpawnPlayer());
        stage.RunUntil(Away, static () => Game.CurrentStateId == GameStateId.Winners);
        stage.Run(1);
        // The second that has passed since the result gives a late body time to appear, so null
        // means that the life really ended.
        Assert.Null(stage.In(Away, static () => Game.LocalPlayer));
    }

    [Fact]
    public void A_race_without_opponents_says_so_and_ends_after_a_minute()
    {
        using var stage = new Stage(Short(GameModeNames.ArmsRace), players: 2);
        stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.Running);
        Assert.False(stage.In(0, IsWaiting));
        stage.Leave(Away);
        stage.RunUntil(0, IsWaiting, limit: 5);
        // Together with the limit below, this brackets the minute: 55 seconds after the notice the
        // race must still run, and within 10 more it must be over.
        stage.Run(55);
        Assert.Equal(GameStateId.Running, stage.In(0, static () => Game.CurrentStateId));
        stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.Winners, limit: 10);
        Assert.False(stage.In(0, IsWaiting));

        static bool IsWaiting() => Game.GameView.GetView<GameStateView>().IsVisible;
    }

    /// <summary>The room tells nobody of it a second time, and beside the clock stood the letter of the last bomb, or none.</summary>
    [Fact]
    public void Who_comes_back_while_the_bomb_ticks_reads_at_which_site()
    {
        // Replaces the 4 seconds from Short, as the bomb is planted only after more than 10
        // seconds of the round.
        GameMode mode = Short(GameModeNames.Defuse).With(static (DefuseSettings rules) => rules with { RoundRunningTime = 14 });
        using var stage = new Stage(mode, players: 4);
        stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning);
        // Each game knows only whether its own player carries the bomb, so all four are asked.
        // First throws if nobody does.
        int defender = stage.Find(Team.Ct), planter = Enumerable.Range(0, 4).First(player => stage.In(player, static () => BombManager.Instance.IsLocalBomber));
        stage.RunUntil(planter, static () => GameRpcHelper.GetStateElapsedTime() > 10);
        stage.In(planter, static () => BombManager.Instance.PlantBomb(BombManager.Instance.BombSites[1].Transform.Position, 0));
        // The line is lost right after the planting, so the defender has to learn of the bomb from
        // the state it finds on its return.
        stage.LoseLineOf(defender);
        stage.RunUntil(defender, static () => Game.CurrentStateId == GameStateId.BombPlanted && BombManager.Exists && BombManager.Instance.IsPlanted);
        stage.Run(0.2);
        // The planter never lost the line, so that game supplies the letter to expect.
        string site = stage.In(planter, static () => $"{BombManager.Instance.BombSiteOfBomb.Type}");
        Assert.Equal(site, stage.In(defender, static () => Game.GameView.GetView<TeamGameStatsView>().Owner.FindBelow("Site")!.Require<Text>().Value));
    }

    /// <summary>It beeped through scoreboard, rewards and vote, and exploded there.</summary>
    [Fact]
    public void The_bomb_falls_silent_with_the_match()
    {
        // With a single round, the end of the round is the end of the match.
        GameMode mode = Short(GameModeNames.Defuse).With(static (DefuseSettings rules) => rules with { RoundsCount = 1, RoundRunningTime = 14 });
        using var stage = new Stage(mode, players: 2);
        int attacker = 0, defender = 1;
        stage.RunUntil(0, static () => Game.CurrentStateId == GameStateId.RoundRunning);
        // The sides aren't known beforehand: if player 0 turns out to be the defender, the two
        // roles are swapped.
        if (stage.In(0, static () => GameController.LocalTeam) == Team.Ct)
            (attacker, defender) = (1, 0);
        stage.RunUntil(attacker, static () => GameRpcHelper.GetStateElapsedTime() > 10);
        stage.In(attacker, static () => BombManager.Instance.PlantBomb(BombManager.Instance.BombSites[0].Transform.Position, 0));
        stage.RunUntil(defender, static () => BombManager.Instance.IsPlanted);
        // The only defender dies with the bomb planted, which ends the round, and the match with
        // it, while the bomb would still tick.
        stage.In(defender, static () => Game.RequestDie());
        foreach (int player in (int[])[attacker, defender])
        {
            // Each game has to get to the statistics by itself, and each must have silenced its
            // own bomb.
            stage.RunUntil(player, static () => Game.CurrentStateId == GameStateId.Statistics);
            stage.Run(0.2);
            Assert.False(stage.In(player, static () => BombManager.Instance.IsPlanted));
        }
    }

    /// <summary>
    /// Cuts the phases of a mode to seconds and keeps its other settings. A test can apply With to
    /// the result once more: RoundRunningTime = 14 then replaces the 4 from here, and the rest
    /// stays short.
    /// </summary>
    static GameMode Short(string name)
    {
        GameMode mode = SimulatedMode.Find(name).Mode;
        // A name other than the two listed is taken for a mode with DeathmatchSettings.
        return name switch
        {
            GameModeNames.Defuse => mode.With(static (DefuseSettings rules) => rules with
            {
                WarmupTime = 2, StartingTime = 1, RoundStartingTime = 2, RoundRunningTime = 4, RoundEndingTime = 1, RoundsCount = 9,
            }),
            GameModeNames.ArmsRace => mode.With(static (ArmsRaceSettings rules) => rules with { WarmupDuration = 2, StartingDuration = 1 }),
            _ => mode.With(static (DeathmatchSettings rules) => rules with { WarmupDuration = 2, StartingDuration = 1, DeathMatchDuration = 25 }),
        };
    }
}
