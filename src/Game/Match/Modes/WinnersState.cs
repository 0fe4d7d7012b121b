using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Nobody fights any more, and everybody looks at who has won. The master client decides it once, in <see cref="GameState.GetEnterProperties"/>,
/// and everybody reads the same result.
/// </summary>
public abstract class WinnersState(double duration) : GameState(duration)
{
    public override byte Id => GameStateId.Winners;

    protected GameController Game { get; private set; } = null!;

    protected WinnersView View { get; private set; } = null!;

    public override void Initialize(GameController game)
    {
        Game = game;
        View = game.GameView.GetView<WinnersView>();
    }

    public override PropertyTable GetEnterProperties()
    {
        PropertyTable changes = base.GetEnterProperties();
        changes.SetRoster(RelayNetwork.Client.Room!.Players);
        return changes;
    }

    /// <summary>What players had just earned was still under way when the match was decided. Whoever has left since stays as they were.</summary>
    public override PropertyTable GetExitProperties()
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        PropertyTable changes = base.GetExitProperties();
        changes.SetRoster(room.GetRoster().Select(player => room.GetPlayer(player.ActorNumber) ?? player));
        return changes;
    }

    public override void Enter() => Game.DestroyPlayer();

    public override void Tick()
    {
    }

    public override void Exit() => View.Hide();
}
