/*
 * Runs the timed fight of the plain mode: entering it spawns the player, and each tick writes the
 * clock and both scores anew. Initialize must come first, since it sets the fields that Enter and
 * Tick use.
 */
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Tools;

/// <summary>The fight. It begins with a new life for everybody.</summary>
sealed class PlainRunningState(double duration) : GameState(duration)
{
    GameController game = null!;
    TeamGameStatsView score = null!;

    public override byte Id => GameStateId.Running;

    public override void Initialize(GameController game)
    {
        this.game = game;
        score = game.GameView.GetView<TeamGameStatsView>();
    }

    public override void Enter() => game.SpawnPlayer();

    public override void Tick()
    {
        score.ShowTimeLeft(RemainingTime);
        score.SetCtScore(KillsOf(Team.Ct));
        score.SetTrScore(KillsOf(Team.Tr));
    }

    public override void Exit()
    {
    }

    /// <summary>
    /// Counted afresh from the players the room lists now, so the kills of somebody no longer
    /// listed drop out of the score.
    /// </summary>
    static int KillsOf(Team side) => RelayNetwork.Client.Room!.Players.PlayersOfTeam(side).Sum(static player => player.GetKills());
}
