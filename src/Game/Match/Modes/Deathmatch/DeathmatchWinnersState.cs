using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>The side with more points, and its best player. The master client decides both once, and everybody reads the same result.</summary>
public sealed class DeathmatchWinnersState(double duration) : GameState(duration)
{
    GameController game = null!;
    WinnersView view = null!;

    public override byte Id => GameStateId.Winners;

    public override void Initialize(GameController game)
    {
        this.game = game;
        view = game.GameView.GetView<WinnersView>();
    }

    public override PropertyTable GetEnterProperties()
    {
        PropertyTable changes = base.GetEnterProperties();
        RelayRoom room = RelayNetwork.Client.Room!;
        changes.SetRoster(room.Players);
        FinalWinTeam result = FinalWinTeam.ByScores(room.GetTeamScore(Team.Ct), room.GetTeamScore(Team.Tr));
        changes.SetFinalResult(result);
        if (!result.IsDraw)
            changes.SetMatchWinner(room.Players.PlayersOfTeam(result.Team).SortByRank(game.PlayerRanking).FirstOrDefault());
        return changes;
    }

    public override void Enter()
    {
        game.DestroyPlayer();
        RelayRoom room = RelayNetwork.Client.Room!;
        FinalWinTeam result = room.GetFinalResult();
        if (result.IsDraw)
            return;
        RelayPlayer? best = room.GetMatchWinner();
        view.ShowTeamWin(result.Team, best, best == null ? "" : LocalizedTerms.Deathmatch.Winner.With(best.ShortName()), endsMatch: true);
    }

    public override void Tick()
    {
    }

    public override void Exit() => view.Hide();
}
