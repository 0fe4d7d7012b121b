using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The race. It begins with a new life for everybody, and ends when somebody has won all weapons, or when nobody is left to win them from.
/// </summary>
public sealed class ArmsRaceRunningState : IGameState
{
    /// <summary>Others may still join until then.</summary>
    const double SecondsWithoutOpponents = 60;

    ArmsRaceController game = null!;
    EmptySide opponents = null!;

    public byte Id => GameStateId.Running;

    public void Initialize(GameController game)
    {
        this.game = (ArmsRaceController)game;
        opponents = new EmptySide(game.GameView.GetView<GameStateView>());
    }

    public PropertyTable GetEnterProperties() => [];

    public void Enter() => game.SpawnPlayer();

    /// <summary>Nobody shall win a moment too late.</summary>
    public Wait GetTickWait() => Wait.Frame;

    public void Tick() => opponents.Watch();

    public bool IsFinished()
    {
        if (opponents.Seconds > SecondsWithoutOpponents)
            return true;
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room!.Players;
        for (int i = 0; i < players.Count; i++)
        {
            if (players[i].GetLevel() >= game.Weapons.Count)
                return true;
        }

        return false;
    }

    public void Exit() => opponents.Stop();

    public PropertyTable GetExitProperties() => [];
}
