using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>The three best players. The master client ranks them once, and everybody reads the same result.</summary>
public sealed class ArmsRaceWinnersState(double duration) : GameState(duration)
{
    GameController game = null!;
    WinnersView view = null!;

    public override byte Id => GameStateId.Winners;

    public override void Initialize(GameController game)
    {
        this.game = game;
        view = game.GameView.GetView<WinnersView>();
        view.SetBackground(game.Level.FullScreenImage);
    }

    public override PropertyTable GetEnterProperties()
    {
        PropertyTable changes = base.GetEnterProperties();
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room!.Players;
        RelayPlayer[] ranked = players.SortByRank(game.PlayerRanking);
        changes.SetRoster(players);
        changes.SetWinners(new WinPlayers(ranked[0], ranked.ElementAtOrDefault(1), ranked.ElementAtOrDefault(2)));
        changes.SetFinalResult(FinalWinTeam.Win(ranked[0].GetTeam()));
        return changes;
    }

    public override void Enter()
    {
        game.DestroyPlayer();
        view.ShowPlayersWin(RelayNetwork.Client.Room!.GetWinners());
    }

    public override void Tick()
    {
    }

    public override void Exit() => view.Hide();
}
