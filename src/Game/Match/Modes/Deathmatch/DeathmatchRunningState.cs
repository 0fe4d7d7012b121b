using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>The fight. It begins with a new life for everybody, and only the time ends it.</summary>
public sealed class DeathmatchRunningState(double duration) : GameState(duration)
{
    /// <summary>Who would come to life in the last ones would see the result at once.</summary>
    const double SecondsWithoutNewLives = 1;

    GameController game = null!;
    TeamGameStatsView score = null!;
    EmptySide opponents = null!;

    public override byte Id => GameStateId.Running;

    public override void Initialize(GameController game)
    {
        this.game = game;
        score = game.GameView.GetView<TeamGameStatsView>();
        opponents = new EmptySide(game.GameView.GetView<GameStateView>());
    }

    /// <summary>Nobody comes to life then any more. All do at the beginning, however short the fight is.</summary>
    public bool IsClosingIn(double seconds) => ElapsedTime > SecondsWithoutNewLives && RemainingTime - seconds < SecondsWithoutNewLives;

    /// <summary>A kill counts if the shot fell in time: all clients have the same answer, whatever they have heard of already.</summary>
    /// <param name="time">Server time.</param>
    public bool IsInTime(double time) => time - RelayNetwork.Client.Room!.GetStateStartTime() <= Duration;

    public override void Enter()
    {
        GameRpcHelper.Instance.ResetServerCallback();
        score.SetTimeVisible(true);
        game.SpawnPlayer();
    }

    public override void Tick()
    {
        score.ShowTimeLeft(RemainingTime);
        opponents.Watch();
    }

    /// <summary>The last kills may decide: they are awaited.</summary>
    public override bool IsFinished() => base.IsFinished() && GameRpcHelper.Instance.PollServerCallback();

    public override void Exit()
    {
        score.SetTimeVisible(false);
        opponents.Stop();
    }
}
