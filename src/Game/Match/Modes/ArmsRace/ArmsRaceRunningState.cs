using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>The race. It begins with a new life for everybody, and ends when somebody has won all weapons.</summary>
public sealed class ArmsRaceRunningState : IGameState
{
    ArmsRaceController game = null!;

    public byte Id => GameStateId.Running;

    public void Initialize(GameController game) => this.game = (ArmsRaceController)game;

    public PropertyTable GetEnterProperties() => [];

    public void Enter() => game.SpawnPlayer();

    /// <summary>Nobody shall win a moment too late.</summary>
    public Wait GetTickWait() => Wait.Frame;

    public void Tick()
    {
    }

    public bool IsFinished()
    {
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room!.Players;
        for (int i = 0; i < players.Count; i++)
        {
            if (players[i].GetLevel() >= game.Weapons.Count)
                return true;
        }

        return false;
    }

    public void Exit()
    {
    }

    public PropertyTable GetExitProperties() => [];
}
