using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>The fight, until the bomb is planted, a side has nobody left, or the time is over.</summary>
public sealed class RoundRunningState(double duration) : GameState(duration)
{
    /// <summary>Seconds after which nobody is told any more that the round begins: they came later.</summary>
    const double SecondsOfStart = 1;

    DefuseController game = null!;
    TeamGameStatsView score = null!;

    public override byte Id => GameStateId.RoundRunning;

    public override void Initialize(GameController game)
    {
        this.game = (DefuseController)game;
        score = game.GameView.GetView<TeamGameStatsView>();
    }

    public override void Enter()
    {
        GameRpcHelper.Instance.ResetServerCallback();
        RelayNetwork.Client.Room!.Players.ResetRound();   // shots of the last round may have counted meanwhile
        score.SetTimeVisible(true);
        score.ShowTimeLeft(RemainingTime);   // the first tick may come later
        score.Refresh();
        if (ElapsedTime < SecondsOfStart)
            game.PlaySoundEvent(DefuseSoundEvents.RoundStart);
        if (game.LocalPlayer == null && GameController.LocalTeam != Team.None)
            game.SpawnOrWatch();
    }

    public override void Tick()
    {
        score.ShowTimeLeft(RemainingTime);
        game.WatchWhenPossible();
    }

    /// <summary>The last hits may decide, or the last moment for a plant: they are awaited.</summary>
    public override bool IsFinished()
    {
        if (BombManager.Instance.IsPlanted)
            return true;
        if (VitalsLog.Instance.IsCatchingUp)
            return false;   // who has just come back doesn't know who lives
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room!.Players;
        if (base.IsFinished() || players.IsTeamEliminated(Team.Ct) || players.IsTeamEliminated(Team.Tr))
            return GameRpcHelper.Instance.PollServerCallback();
        GameRpcHelper.Instance.ResetServerCallback();   // a late body has come after all
        return false;
    }

    public override void Exit()
    {
    }
}
