/*
 * Settles a finished round and shows its result until the next state. GetEnterProperties works out
 * winner, reason and best player and puts them into the room's properties with the score; Enter,
 * Tick and Exit only read them back from the room, so they must not decide anew. Enter plays the
 * sound and makes a first Tick, and Tick tries again until the announcement can be shown. Exit
 * hides what was shown.
 */
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>Who has won the round, and who did most for it. The master client decides both once, and everybody reads the same result.</summary>
public sealed class RoundEndingState(double duration) : GameState(duration)
{
    /// <summary>An explosion says by itself who has won. The announcement would hide it.</summary>
    const double SecondsOfExplosion = 1.2;

    DefuseController game = null!;
    TeamGameStatsView score = null!;
    WinnersView view = null!;

    public override byte Id => GameStateId.RoundEnding;

    public override void Initialize(GameController game)
    {
        this.game = (DefuseController)game;
        score = game.GameView.GetView<TeamGameStatsView>();
        view = game.GameView.GetView<WinnersView>();
    }

    public override PropertyTable GetEnterProperties()
    {
        PropertyTable changes = base.GetEnterProperties();
        WinTeam result = Decide();
        changes.SetRoundWinner(result);
        changes.SetRoundEnd(FindEnd(result));
        changes.StageTeamScorePoint(result.Team);
        // The loser's streak is staged together with the point, because GetRoundReward in
        // DefuseController reckons the loser's money from it.
        changes.StageRoundLoss(result.Team.Opposite());
        // This goes to the player and not into the table, so a second call for the same round
        // would count twice.
        result.MvpPlayer?.AddMvp();
        return changes;
    }

    public override void Enter()
    {
        game.PlaySoundEvent(RelayNetwork.Client.Room!.GetRoundWinner().Team == Team.Tr ? DefuseSoundEvents.TrWin : DefuseSoundEvents.CtWin);
        score.SetTimeVisible(false);
        game.GameView.GetView<GameStateView>().Hide();   // who waits for the next round sees its announcement now
        game.TellNextRound();
        Tick();
    }

    public override void Tick()
    {
        // Only a round that has a successor darkens the view. The point of this round counts
        // already: with a RoundsCount of 15, a side has won at 8, as 8 > 15 / 2 = 7.
        if (!game.HasWon(Team.Ct) && !game.HasWon(Team.Tr))
            game.DarkenBeforeNewLife(RemainingTime);
        // The announcement comes once, and not while the player still looks at a killer. After an
        // explosion it waits until 1.2 seconds of this state have passed; a later Tick then shows
        // it.
        if (view.IsVisible || !game.HasTimeForRound || (BombManager.Exists && BombManager.Instance.IsExploded && ElapsedTime < SecondsOfExplosion))
            return;
        RelayRoom room = RelayNetwork.Client.Room!;
        WinTeam result = room.GetRoundWinner();
        game.GameView.GetView<AlertView>().Hide();   // what the bomb told would lie on the announcement
        view.ShowTeamWin(result.Team, result.MvpPlayer, GetMvpText(result.MvpPlayer, result.MvpCode),
            TextOf(room.GetRoundEnd(), result.Team), game.HasWon(result.Team) ? Victory.LastRound : Victory.Round);
    }

    public override void Exit()
    {
        view.Hide();
        game.GameView.GetView<RoundScoresView>().Hide();
        game.GameView.GetView<NextLifeView>().Hide();
    }

    /// <summary>
    /// A round without a best player has no line, whatever the reason says.
    /// </summary>
    static string GetMvpText(RelayPlayer? player, MvpReason reason) => player == null ? "" : reason switch
    {
        MvpReason.None => "",
        MvpReason.PlantingBomb => LocalizedTerms.Defuse.MvpPlanting.With(player.ShortName()),
        MvpReason.DefusingBomb => LocalizedTerms.Defuse.MvpDefusing.With(player.ShortName()),
        MvpReason.MostEliminations => LocalizedTerms.Defuse.MvpEliminations.With(player.ShortName()),
        _ => throw new ArgumentOutOfRangeException(nameof(reason), reason, "Nobody was the player of the round for that."),
    };

    static string TextOf(RoundEnd end, Team winner) => end switch
    {
        RoundEnd.TimeIsUp => LocalizedTerms.Defuse.TimeIsUp,
        RoundEnd.BombDefused => LocalizedTerms.Defuse.BombDefused,
        RoundEnd.BombExploded => LocalizedTerms.Defuse.BombExploded,
        _ => winner == Team.Ct ? LocalizedTerms.Defuse.AttackersDown : LocalizedTerms.Defuse.DefendersDown,
    };

    /// <summary>
    /// The end follows from the reason for the best player, so a new MvpReason needs a look here as
    /// well. Without a bomb reason, the losers' state decides: all down, or else the time ran out.
    /// </summary>
    static RoundEnd FindEnd(WinTeam result) => result.MvpCode switch
    {
        MvpReason.DefusingBomb => RoundEnd.BombDefused,
        MvpReason.PlantingBomb => RoundEnd.BombExploded,
        _ => RelayNetwork.Client.Room!.Players.IsTeamEliminated(result.Team.Opposite()) ? RoundEnd.EverybodyDown : RoundEnd.TimeIsUp,
    };

    /// <summary>A bomb planted in time decides, unless the last defender fell before it went off. Otherwise whoever has stopped it has won.</summary>
    WinTeam Decide()
    {
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room!.Players;
        bool areDefendersDead = players.IsTeamEliminated(Team.Ct);
        if (game.IsBombPlantedInTime)
        {
            BombManager bomb = BombManager.Instance;
            // Comes first, so a defused bomb wins for Ct even if all defenders have died since.
            if (bomb.IsDefused)
                return new WinTeam(Team.Ct, bomb.Defuser, MvpReason.DefusingBomb);
            if (players.CountOfTeam(Team.Ct) == 0)
                return new WinTeam(Team.Tr, null, MvpReason.None);
            // With the explosion at 100, a defender who died at 101 still counts as alive then,
            // and the planter gets the round. If the last one fell at 99, Tr wins as well, but by
            // eliminations below.
            if (!areDefendersDead || (bomb.IsExploded && players.PlayersOfTeam(Team.Ct).Any(player => player.GetDeathTime() > bomb.ExplosionTime)))
                return new WinTeam(Team.Tr, bomb.Planter, MvpReason.PlantingBomb);
        }

        // Living defenders win here without a look at the attackers, so this covers both a side
        // wiped out and a time that ran out; FindEnd tells the two apart.
        return WinByEliminations(players, areDefendersDead ? Team.Tr : Team.Ct);
    }

    /// <summary>Nobody is praised for kills when there were none: the time may have decided, or the enemies gave up.</summary>
    static WinTeam WinByEliminations(IEnumerable<RelayPlayer> players, Team side) =>
        players.PlayersOfTeam(side).OrderDescending(new RoundEliminationsComparer()).FirstOrDefault() is { } best && best.GetRoundKills() > 0
            ? new WinTeam(side, best, MvpReason.MostEliminations)
            : new WinTeam(side, null, MvpReason.None);
}
