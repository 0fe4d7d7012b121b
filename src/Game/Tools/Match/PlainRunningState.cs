using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Tools;

/// <summary>The fight. It begins with a new life for everybody.</summary>
sealed class PlainRunningState(double duration) : GameState(duration)
{
    GameController game = null!;

    public override byte Id => GameStateId.Running;

    public override void Initialize(GameController game) => this.game = game;

    public override void Enter() => game.SpawnPlayer();

    public override void Tick()
    {
    }

    public override void Exit()
    {
    }
}
