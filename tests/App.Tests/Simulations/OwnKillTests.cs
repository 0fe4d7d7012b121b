/*
 * Plays a short bomb-mode match with four players, lets one kill another, and checks the note on
 * the killer's screen. The killer must read the victim's name and that one enemy is left, while a
 * teammate's note stays empty.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

public sealed class OwnKillTests
{
    /// <summary>Players turned away from the fight to read in the corner whom they had killed, and counted faces to know who was left.</summary>
    [Fact]
    public void Who_kills_reads_whom_and_how_many_enemies_are_left()
    {
        GameMode rounds = SimulatedMode.Find(GameModeNames.Defuse).Mode.With(static (DefuseSettings rules) => rules with { WarmupTime = 2, StartingTime = 1, RoundStartingTime = 2 });
        using var stage = new Stage(rounds, players: 4);
        for (int player = 0; player < 4; player++)
            stage.RunUntil(player, static () => GameController.Instance!.CurrentStateId is GameStateId.RoundRunning && GameController.Instance.LocalPlayer != null);
        // Passing the killer as "but" gives a second defender, the one who must read nothing.
        int killer = stage.Find(Team.Ct), victim = stage.Find(Team.Tr), other = stage.Find(Team.Ct, but: killer);
        string name = stage.In(victim, static () => GameController.LocalRoomPlayer.NickName);
        stage.Hit(killer, victim, 100);
        stage.RunUntil(killer, () => Told().Contains(name) && Told().Contains(LocalizedTerms.Match.EnemiesLeft.With(1)), limit: 1);
        Assert.Empty(stage.In(other, Told));

        // Counts only texts on active objects, so words left in a hidden note are not taken for a
        // message.
        static string[] Told() => [.. PlayerControls.Instance!.Hud.HitMarkerView.KillNote.Owner.GetAllBelow<Text>().Where(static text => text.Owner.ActiveInHierarchy).Select(static text => text.Value)];
    }
}
