/*
 * Decides the match by comparing the two team scores, then shows the outcome. GetEnterProperties
 * puts the result and the best player into the room's properties, and Enter reads them back
 * instead of working them out again, so clients agree on the winner even if their own view of the
 * scores differs.
 */
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>The side with more points, and its best player.</summary>
public sealed class DeathmatchWinnersState(double duration) : WinnersState(duration)
{
    public override PropertyTable GetEnterProperties()
    {
        PropertyTable changes = base.GetEnterProperties();
        RelayRoom room = RelayNetwork.Client.Room!;
        FinalWinTeam result = FinalWinTeam.ByScores(room.GetTeamScore(Team.Ct), room.GetTeamScore(Team.Tr));
        changes.SetFinalResult(result);
        // After a draw no winner is set. If the winning side has no players left, null is passed.
        if (!result.IsDraw)
            changes.SetMatchWinner(room.Players.PlayersOfTeam(result.Team).SortByRank(Game.PlayerRanking).FirstOrDefault());
        return changes;
    }

    public override void Enter()
    {
        base.Enter();
        Game.GameView.GetView<OwnResultView>().ShowResult(Game.PlayerRanking);
        RelayRoom room = RelayNetwork.Client.Room!;
        FinalWinTeam result = room.GetFinalResult();
        if (result.IsDraw)
        {
            View.ShowDraw();
            return;
        }

        // Without a best player the side's win is still shown, only with an empty reason.
        RelayPlayer? best = room.GetMatchWinner();
        string why = best == null ? "" : LocalizedTerms.Deathmatch.Winner.With(best.ShortName(), best.GetKills());
        string how = LocalizedTerms.Deathmatch.TimeIsUp.With(room.GetTeamScore(Team.Ct), room.GetTeamScore(Team.Tr));
        View.ShowTeamWin(result.Team, best, why, how, Victory.Match);
    }
}
