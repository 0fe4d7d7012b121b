using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The bomb ticks. It decides the round, unless all defenders fall before; that the attackers have fallen doesn't help them. The state's start
/// time stays that of the running state, which tells whether the bomb was planted in time.
/// </summary>
/// <param name="afterDefuse">Seconds until everybody has heard that the bomb is defused.</param>
public sealed class BombPlantedState(double afterDefuse) : IGameState
{
    DefuseController game = null!;
    TeamGameStatsView score = null!;

    public byte Id => GameStateId.BombPlanted;

    public void Initialize(GameController game)
    {
        this.game = (DefuseController)game;
        score = game.GameView.GetView<TeamGameStatsView>();
    }

    public PropertyTable GetEnterProperties() => [];

    public void Enter()
    {
        GameRpcHelper.Instance.ResetServerCallback();
        score.SetBombTimerVisible(true);
        ShowFuse();
    }

    public Wait GetTickWait() => Wait.Frame;

    public void Tick()
    {
        ShowFuse();
        game.WatchWhenPossible();
    }

    public bool IsFinished()
    {
        if (VitalsLog.Instance.IsCatchingUp)
            return false;   // who has just come back doesn't know who lives
        BombManager bomb = BombManager.Instance;
        if (!bomb.IsDone)
            return RelayNetwork.Client.Room!.Players.IsTeamEliminated(Team.Ct) && GameRpcHelper.Instance.PollServerCallback();
        return !bomb.IsDefused || RelayNetwork.Client.ServerTime - bomb.DefuseEndTime >= afterDefuse;
    }

    public void Exit()
    {
    }

    public PropertyTable GetExitProperties() => [];

    void ShowFuse()
    {
        if (BombManager.Exists)   // not for some frames after a lost connection
            score.ShowFuse(BombManager.Instance.SecondsLeft);
    }
}
