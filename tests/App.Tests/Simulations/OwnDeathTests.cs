/*
 * Plays small matches on a stage and checks what a player sees around a death: their own, or one
 * that they watch as a spectator. Each test first runs every client until it has a living player
 * in a running game, then picks its roles by team, brings about hits or deaths, and reads the
 * views inside the world of the one who looks. Positions and names are taken in one client's world
 * and used in another's, so some time must run between a change and its check. The conditions
 * given to RunUntil are evaluated again and again while the match runs, and several tests use them
 * to record or assert something on the way.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

public sealed class OwnDeathTests
{
    /// <summary>
    /// A fight with new lives during the same state. Without the untouchable time, a hit counts as
    /// soon as a life has begun.
    /// </summary>
    static readonly GameMode fight = SimulatedMode.Find(GameModeNames.Deathmatch).Mode.With(static (DeathmatchSettings rules) => rules with
    {
        WarmupDuration = 2, StartingDuration = 1, UntouchableDuration = 0,
    });

    /// <summary>
    /// Bomb rounds, where a new life comes with the next round.
    /// </summary>
    static readonly GameMode rounds = SimulatedMode.Find(GameModeNames.Defuse).Mode.With(static (DefuseSettings rules) => rules with
    {
        WarmupTime = 2, StartingTime = 1, RoundStartingTime = 2, RoundEndingTime = 4,   // the round is summed up before the next one begins
    });

    /// <summary>The gun hung in the air alone, below a crosshair, and the field of the weapon was empty until the room had taken the player away.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_own_death_shows_no_hud_at_once_and_then_who_it_was(bool hasRounds)
    {
        using var stage = new Stage(hasRounds ? rounds : fight, players: 2);
        for (int player = 0; player < 2; player++)
            stage.RunUntil(player, static () => GameController.Instance!.CurrentStateId is GameStateId.Running or GameStateId.RoundRunning && GameController.Instance.LocalPlayer != null);
        // Stage indices, not actor numbers. With two players, this relies on their standing on
        // different sides.
        int victim = stage.Find(Team.Tr), killer = stage.Find(Team.Ct);

        // A point 3 m ahead in the victim's own axes, turned into world coordinates. It is what
        // the text at the end must tell: 3 m, in front.
        Vector3 before = stage.In(victim, static () => GameController.Instance!.LocalPlayer!.Transform.Point(new Vector3(0, 0, 3)));
        // Each player is moved in their own world; the half second below lets the victim's world
        // learn of it.
        stage.In(killer, () => { GameController.Instance!.LocalPlayer!.Transform.Position = before; });
        stage.Run(0.5);
        Assert.Equal((true, true, false), stage.In(victim, Shown));
        // Two hits, 100 to 60 and then to 0. Waiting for 60 in the victim's world makes sure that
        // the first has arrived before the deadly one is sent.
        stage.Hit(killer, victim, 40);
        stage.RunUntil(victim, static () => GameController.LocalRoomPlayer.GetHealth() == 60, limit: 1);
        stage.Hit(killer, victim, 60);
        stage.RunUntil(victim, static () => GameController.LocalRoomPlayer.IsDead());
        // Read as soon as the victim's world knows of the death: the HUD and the radar must be
        // gone already, while the killer's view isn't there yet.
        Assert.Equal((false, false, false), stage.In(victim, Shown));
        stage.RunUntil(victim, static () => Shown() == (false, false, true), limit: 1.5);
        Assert.Equal("3 m, in front of you", stage.In(victim, static () => GameController.Instance!.GameView.GetView<WhoKillView>().Owner.FindBelow("Place")!.Require<Text>().Value));

        static (bool Hud, bool Radar, bool Killer) Shown() => (
            PlayerControls.Instance!.Hud.IsVisible,
            GameController.Instance!.GameView.GetView<RadarView>().IsVisible,
            GameController.Instance!.GameView.GetView<WhoKillView>().IsVisible);
    }

    /// <summary>
    /// A round began with empty hands, the money from before it, and a view that fell from the sky. Then each life began with a look at nothing, and later
    /// behind the killer's picture, while others shot. Rounds begin out of the dark: nobody may move yet.
    /// </summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, true)]
    [InlineData(true, false)]
    public void New_lives_are_free_to_see_and_follow_the_killers_picture_or_else_the_dark(bool hasRounds, bool isKilled)
    {
        using var stage = new Stage(hasRounds ? rounds : fight, players: 2);
        for (int player = 0; player < 2; player++)
            stage.RunUntil(player, static () => GameController.Instance!.CurrentStateId is GameStateId.Running or GameStateId.RoundRunning && GameController.Instance.LocalPlayer != null);
        // Without being killed, the one watched is the survivor, who gets a new life only because
        // the round ends. That is why this case is tried with rounds alone.
        int victim = stage.Find(Team.Tr), killer = stage.Find(Team.Ct), watched = isKilled ? victim : killer;
        // Lets the cover of the first life fade, so that the next line starts from a free view.
        stage.Run(1);
        Assert.Equal((0, 0), stage.In(watched, Cover));
        stage.Hit(killer, victim, 100);
        // The old life must be over first, or the wait for a new one would end at once.
        stage.RunUntil(watched, static () => GameController.Instance!.LocalPlayer == null);
        (float Picture, float Darkness) before = default;
        // Besides waiting, the condition notes the cover at each look without a player. When the
        // new life is there, "before" holds the last state ahead of it.
        stage.RunUntil(watched, () =>
        {
            if (GameController.Instance!.LocalPlayer != null)
                return true;
            before = Cover();
            return false;
        });

        // At the first sight of the new life, the picture is gone in either mode. A round still
        // starts fully dark, a fight without any darkness.
        Assert.Equal((0, hasRounds ? 1 : 0), stage.In(watched, Cover));
        // The new life must follow a view that had grown dark, not cut off one that was still
        // clear.
        Assert.True(before.Darkness > 0.5f, $"What was seen before ended at once, at {before}.");
        // In a round, the darkness has to fade from 1 to 0 within this time.
        stage.Run(0.6);
        Assert.Equal((0, 0), stage.In(watched, Cover));

        // How much of the view is covered, each from 0 to 1. A hidden view counts as 0 whatever
        // its alpha says; the curtain's colour holds bytes, so 255 becomes 1 and 51 becomes 0.2.
        static (float Picture, float Darkness) Cover()
        {
            GameView views = GameController.Instance!.GameView;
            return (
                views.GetView<ScreenshotView>() is { IsVisible: true } picture ? picture.Owner.Require<CanvasGroup>().Alpha : 0,
                views.GetView<CurtainView>() is { IsVisible: true } curtain ? curtain.Owner.Require<Image>().Color.A / 255f : 0);
        }
    }

    /// <summary>It grew dark as before a new life, and none came.</summary>
    [Fact]
    public void Who_falls_in_the_last_seconds_of_a_fight_looks_on()
    {
        // A constant, so that the static lambdas below can use it without capturing anything.
        const float duration = 8;
        using var stage = new Stage(fight.With(static (DeathmatchSettings rules) => rules with { DeathMatchDuration = duration }), players: 2);
        for (int player = 0; player < 2; player++)
            stage.RunUntil(player, static () => GameController.Instance!.CurrentStateId is GameStateId.Running && GameController.Instance.LocalPlayer != null);
        int victim = stage.Find(Team.Tr), killer = stage.Find(Team.Ct);
        // Past 5 of the 8 seconds, so less than 3 remain for the death and what follows it.
        stage.RunUntil(victim, static () => GameRpcHelper.GetStateElapsedTime() > duration - 3);
        stage.Hit(killer, victim, 100);
        stage.RunUntil(victim, static () => GameController.Instance!.GameView.GetView<ScreenshotView>().IsVisible, limit: 2);
        // The assertion runs at every look, not just at the end: the curtain may not show even
        // briefly before the fight is over. The comparison relies on the order of the states, in
        // which those after the fight have greater values.
        stage.RunUntil(victim, static () =>
        {
            Assert.False(GameController.Instance!.GameView.GetView<CurtainView>().IsVisible);
            return GameController.Instance.CurrentStateId > GameStateId.Running;
        });
    }

    /// <summary>They had done 82 of 100, and stood there without a name. Beside it, "in 1 hit" told of one shot.</summary>
    /// <param name="ahead">Of the player, in metres. Behind the killer, their name stood on the killer's head.</param>
    [Theory]
    [InlineData(0.8f, 4, true)]
    [InlineData(-1, 5, false)]
    [InlineData(-0.5f, 5, false)]
    public void Who_has_hurt_the_player_more_than_the_killer_is_named_beside_them(float aside, float ahead, bool isNamed)
    {
        // Four players, because the victim needs two enemies: one who hurts and one who kills.
        using var stage = new Stage(fight, players: 4);
        for (int player = 0; player < 4; player++)
            stage.RunUntil(player, static () => GameController.Instance!.CurrentStateId is GameStateId.Running && GameController.Instance.LocalPlayer != null);
        int victim = stage.Find(Team.Tr), killer = stage.Find(Team.Ct), helper = stage.Find(Team.Ct, but: killer);
        stage.Run(0.5);
        // Places in the victim's axes, sideways and ahead. The killer stands at -0.8 / 4 = -0.2. A
        // helper at -1 / 5 = -0.2 is on the very same line behind them, one at -0.5 / 5 = -0.1
        // close beside it, and one at 0.8 / 4 = 0.2 clear on the other side, the only one to be
        // named.
        foreach (var (player, place) in ((int, Vector3)[])[(killer, new(-0.8f, 0, 4)), (helper, new(aside, 0, ahead))])
        {
            // Computed in the victim's world, then set in the world of the player who is to stand
            // there.
            Vector3 before = stage.In(victim, () => GameController.Instance!.LocalPlayer!.Transform.Point(place));
            stage.In(player, () => { GameController.Instance!.LocalPlayer!.Transform.Position = before; });
        }

        stage.Run(0.5);
        // The helper does 70 and the killer only the last 30, so the helper has hurt the victim
        // more. The wait for 30 keeps the hits in this order.
        stage.Hit(helper, victim, 70);
        stage.RunUntil(victim, static () => GameController.LocalRoomPlayer.GetHealth() == 30, limit: 1);
        stage.Hit(killer, victim, 30);
        string name = stage.In(helper, static () => GameController.LocalRoomPlayer.NickName);
        // Both must hold at the same look. The text of the last hit proves that the death is
        // already being told, so a missing name can't just mean that nothing is shown yet.
        stage.RunUntil(victim, () => Texts<KillerMarkView>().Contains(name) == isNamed && Texts<WhoKillView>().Contains(LocalizedTerms.Match.LastHit), limit: 1);

        // Texts of inactive objects are left out, since they can still hold something that nobody
        // sees.
        static IEnumerable<string> Texts<T>()
            where T : View => GameController.Instance!.GameView.GetView<T>().Owner.GetAllBelow<Text>().Where(static text => text.Owner.ActiveInHierarchy).Select(static text => text.Value);
    }

    /// <summary>A round may end while the killer's picture gives way to somebody who lives: the next life began in the dark for most of a second.</summary>
    [Fact]
    public void A_new_life_is_seen_at_once_when_the_dark_came_behind_a_picture()
    {
        using var stage = new Stage(fight, players: 2);
        for (int player = 0; player < 2; player++)
            stage.RunUntil(player, static () => GameController.Instance!.CurrentStateId is GameStateId.Running && GameController.Instance.LocalPlayer != null);
        int victim = stage.Find(Team.Tr), killer = stage.Find(Team.Ct);
        stage.Run(1);
        stage.Hit(killer, victim, 100);
        stage.RunUntil(victim, static () => GameController.Instance!.LocalPlayer == null);
        // Sets up the rare moment again at every look until the new life comes: a picture that has
        // just begun to dissolve, and a curtain that has just begun to close behind it. Hiding the
        // curtain first makes it start afresh each time, so the new life meets it at its
        // beginning.
        stage.RunUntil(victim, static () =>
        {
            if (GameController.Instance!.LocalPlayer != null)
                return true;
            GameView views = GameController.Instance.GameView;
            views.GetView<ScreenshotView>().Show();
            views.GetView<ScreenshotView>().Dissolve();
            views.GetView<CurtainView>().Hide();
            views.GetView<CurtainView>().Close();
            return false;
        });
        // Shorter than the 0.6 seconds that a usual start is given above.
        stage.Run(0.45);
        Assert.False(stage.In(victim, static () => GameController.Instance!.GameView.GetView<CurtainView>().IsVisible));
    }

    /// <summary>
    /// The camera followed them round corners and showed walls and backs, or the friend who had killed them since, and nobody knew any more who
    /// the killer was.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_picture_shows_the_killer_where_they_fired_whatever_becomes_of_them(bool isAvenged)
    {
        using var stage = new Stage(fight, players: 4);
        for (int player = 0; player < 4; player++)
            stage.RunUntil(player, static () => GameController.Instance!.CurrentStateId is GameStateId.Running && GameController.Instance.LocalPlayer != null);
        // The avenger is the victim's friend, the other one on that side.
        int victim = stage.Find(Team.Tr), avenger = stage.Find(Team.Tr, but: victim), killer = stage.Find(Team.Ct);
        // Names are read in their owners' worlds, and later looked for in what the victim reads.
        string name = stage.In(killer, static () => GameController.LocalRoomPlayer.NickName), friend = stage.In(avenger, static () => GameController.LocalRoomPlayer.NickName);
        stage.Run(0.5);
        // Must be read before the hit: afterwards the killer is either shot or moved away.
        Vector3 stood = stage.In(killer, static () => GameController.Instance!.LocalPlayer!.Transform.Position);
        stage.Hit(killer, victim, 100);
        stage.RunUntil(victim, static () => GameController.LocalRoomPlayer.IsDead());
        // Two ways for the killer to leave the place: a friend shoots them, or they are suddenly
        // 20 m higher. The picture may follow neither.
        if (isAvenged)
            stage.Hit(avenger, killer, 100);
        else
            stage.In(killer, static () => GameController.Instance!.LocalPlayer!.Transform.Position += new Vector3(0, 20, 0));
        Vector3 shown = default;
        // Follows the highlighted figure until the still picture replaces the camera's view, so
        // "shown" keeps its last place. The figure may be destroyed meanwhile, hence the check
        // that it exists. If there never was one, "shown" stays at the origin.
        stage.RunUntil(victim, () =>
        {
            if (MainCamera.Instance.Owner.Require<HighlightEffect>().Killer is { } figure && figure.Exists())
                shown = figure.Transform.Position;
            return GameController.Instance!.GameView.GetView<ScreenshotView>().IsVisible;
        }, limit: 3);
        // Half a metre is allowed for small differences between the worlds; the leap of 20 m would
        // be far outside.
        Assert.InRange(Vector3.Distance(shown, stood), 0, 0.5f);
        Assert.Contains(name, Texts());
        // The friend's deed is held back until the picture has come, and is told within the next
        // 0.3 seconds, but only if there was one.
        Assert.False(TellsOfFriend());   // until then the killer stood there upright
        stage.Run(0.3);
        Assert.Equal(isAvenged, TellsOfFriend());

        // They are no ghost afterwards.
        Assert.Equal((null, null), stage.In(victim, static () => (OcclusionControl.Instance.AlwaysDrawn, OcclusionControl.Instance.LeavesOut)));

        // The friend's name may be part of a longer sentence, while the killer's name above must
        // be a text of its own.
        bool TellsOfFriend() => Texts().Any(text => text.Contains(friend, StringComparison.Ordinal));
        string[] Texts() => stage.In(victim, static () => GameController.Instance!.GameView.GetView<WhoKillView>().Owner.GetAllBelow<Text>()
            .Where(static text => text.Owner.ActiveInHierarchy).Select(static text => text.Value).ToArray());
    }

    /// <summary>The camera looked at a body and at some enemies, and none of them had a name.</summary>
    [Fact]
    public void Who_watches_a_death_reads_who_brought_whom_down()
    {
        using var stage = new Stage(rounds, players: 6);
        for (int player = 0; player < 6; player++)
            stage.RunUntil(player, static () => GameController.Instance!.CurrentStateId is GameStateId.RoundRunning && GameController.Instance.LocalPlayer != null);
        int watcher = stage.Find(Team.Tr), killer = stage.Find(Team.Ct);
        // Dying is how the watcher becomes a spectator; the round goes on, as others of their side
        // still live.
        stage.In(watcher, static () => GameController.Instance!.RequestDie());
        stage.RunUntil(watcher, static () => GameController.Instance!.GameView.GetView<SpectatorView>().IsVisible);
        stage.Run(0.5);
        // The spectator's view names the one who is watched. Single also checks that it names
        // exactly one of the others, and throws otherwise.
        int watched = Enumerable.Range(0, 6).Single(player => player != watcher && Texts().Contains(NameOf(player)));
        stage.Hit(killer, watched, 100);
        stage.RunUntil(watcher, static () => GameController.Instance!.GameView.GetView<KillerMarkView>().IsVisible, limit: 1);
        // One and the same text must hold both names; two separate ones wouldn't tell who brought
        // down whom.
        Assert.Contains(Texts(), text => text.Contains(NameOf(killer), StringComparison.Ordinal) && text.Contains(NameOf(watched), StringComparison.Ordinal));
        // The mark must go by itself within 4 seconds, and then the view passes on to somebody
        // else.
        stage.RunUntil(watcher, static () => !GameController.Instance!.GameView.GetView<KillerMarkView>().IsVisible, limit: 4);
        stage.Run(0.1);
        Assert.DoesNotContain(Texts(), text => text.Contains(NameOf(killer), StringComparison.Ordinal));   // somebody else is watched now

        string NameOf(int player) => stage.In(player, static () => GameController.LocalRoomPlayer.NickName);
        string[] Texts() => stage.In(watcher, static () => GameController.Instance!.GameView.GetView<SpectatorView>().Owner.GetAllBelow<Text>()
            .Where(static text => text.Owner.ActiveInHierarchy).Select(static text => text.Value).ToArray());
    }

    /// <summary>One read that they had brought down themselves, and saw them stand where they had fallen.</summary>
    [Fact]
    public void Who_watches_somebody_whom_the_bomb_kills_sees_the_bomb()
    {
        using var stage = new Stage(rounds, players: 6);
        for (int player = 0; player < 6; player++)
            stage.RunUntil(player, static () => GameController.Instance!.CurrentStateId is GameStateId.RoundRunning && GameController.Instance.LocalPlayer != null);
        // The game chooses the bomber, so each client is asked. The watcher is a friend of theirs,
        // since spectators are given one of their own side to watch.
        int planter = Enumerable.Range(0, 6).First(player => stage.In(player, static () => BombManager.Instance.IsLocalBomber)), watcher = stage.Find(Team.Tr, but: planter);
        // A stage index means nothing inside a client's world, so the watcher's world finds the
        // planter by actor number.
        int number = stage.In(planter, static () => GameController.LocalRoomPlayer.ActorNumber);
        Vector3 place = stage.In(planter, static () => BombManager.Instance.BombSites[0].Transform.Position);
        stage.In(watcher, static () => GameController.Instance!.RequestDie());
        stage.RunUntil(watcher, static () => GameController.Instance!.GameView.GetView<SpectatorView>().IsVisible);
        // The bomb is planted by a call, without walking there; the wait keeps it from lying at
        // the site sooner than anybody could have carried it.
        stage.RunUntil(planter, static () => GameRpcHelper.GetStateElapsedTime() > DefenceTests.SecondsToSite);
        stage.In(planter, () => BombManager.Instance.PlantBomb(place, 0));
        stage.RunUntil(watcher, static () => GameController.Instance!.CurrentStateId == GameStateId.BombPlanted);
        // Left alone, the camera might follow another friend, so the watcher is put on the
        // planter.
        stage.In(watcher, () => GameController.Instance!.Owner.Require<SpectatorController>().Spectate(PlayerManager.Instance.GetPlayer(number)!.OwnerPlayer!));
        // Brings the planter onto the bomb, so that it is the explosion that kills them.
        stage.In(planter, () => GameController.Instance!.LocalPlayer!.Transform.Position = place);
        stage.RunUntil(watcher, static () => BombManager.Instance.IsExploded, limit: 32);
        stage.Run(0.5);
        // Nobody killed the planter, so no killer may be marked.
        Assert.False(stage.In(watcher, static () => GameController.Instance!.GameView.GetView<KillerMarkView>().IsVisible));
        // Across the screen, 0 is one edge and 1 the other: the place of the bomb must lie between
        // them. The height isn't checked.
        Assert.InRange(stage.In(watcher, () => MainCamera.Instance.Owner.Require<Camera>().WorldToViewport(place).X), 0, 1);
    }

    /// <summary>A round was lost with a look at a bush and a body.</summary>
    [Fact]
    public void Who_watches_the_last_of_their_side_sees_who_brought_them_down()
    {
        using var stage = new Stage(rounds, players: 4);
        for (int player = 0; player < 4; player++)
            stage.RunUntil(player, static () => GameController.Instance!.CurrentStateId is GameStateId.RoundRunning && GameController.Instance.LocalPlayer != null);
        // Two on each side. Once the watcher has died, "last" is the only one left there, and
        // their death ends the round.
        int watcher = stage.Find(Team.Tr), last = stage.Find(Team.Tr, but: watcher), killer = stage.Find(Team.Ct);
        string[] names = [stage.In(killer, static () => GameController.LocalRoomPlayer.NickName), stage.In(last, static () => GameController.LocalRoomPlayer.NickName)];
        stage.In(watcher, static () => GameController.Instance!.RequestDie());
        stage.RunUntil(watcher, static () => GameController.Instance!.GameView.GetView<SpectatorView>().IsVisible);
        // Gives the spectator's view time to settle on the last one before they are hit.
        stage.Run(0.5);
        stage.Hit(killer, last, 100);
        stage.RunUntil(watcher, static () => GameController.Instance!.GameView.GetView<ScreenshotView>().IsVisible, limit: 4);
        string[] told = stage.In(watcher, static () => GameController.Instance!.GameView.GetView<ScreenshotView>().Owner.GetAllBelow<Text>().Select(static text => text.Value).ToArray());
        // A single text must name both the killer and the fallen.
        Assert.Contains(told, text => names.All(name => text.Contains(name, StringComparison.Ordinal)));
    }

    /// <summary>Whoever died in the last round went on reading that they would play in the next one.</summary>
    [Fact]
    public void Nobody_waits_for_another_round_once_the_match_is_decided()
    {
        // With one round, its end decides the match, so there is no next life to promise.
        using var stage = new Stage(rounds.With(static (DefuseSettings rules) => rules with { RoundsCount = 1 }), players: 4);
        for (int player = 0; player < 4; player++)
            stage.RunUntil(player, static () => GameController.Instance!.CurrentStateId is GameStateId.RoundRunning && GameController.Instance.LocalPlayer != null);
        int victim = stage.Find(Team.Tr), last = stage.Find(Team.Tr, but: victim), killer = stage.Find(Team.Ct);
        // The first death leaves a friend alive. The round goes on, and the victim is rightly told
        // of a next life; without this wait, the check at the end could pass because the view had
        // never been shown.
        stage.Hit(killer, victim, 100);
        stage.RunUntil(victim, IsTold, limit: 4);
        // The last of the side falls, which ends the round and with it the match.
        stage.Hit(killer, last, 100);
        stage.RunUntil(victim, static () => GameController.Instance!.CurrentStateId is GameStateId.RoundEnding, limit: 1);
        Assert.False(stage.In(victim, IsTold));

        static bool IsTold() => GameController.Instance!.GameView.GetView<NextLifeView>().IsVisible;
    }
}
