using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>The result of the match, which the master client writes here. Nobody plays on behind it.</summary>
public sealed class DefuseStatisticsState(double duration) : StatisticsState(duration)
{
    public override PropertyTable GetEnterProperties()
    {
        PropertyTable changes = base.GetEnterProperties();
        RelayRoom room = RelayNetwork.Client.Room!;
        changes.SetRoster(room.Players);
        changes.SetFinalResult(FinalWinTeam.ByScores(room.GetTeamScore(Team.Ct), room.GetTeamScore(Team.Tr)));
        return changes;
    }

    public override void Enter()
    {
        base.Enter();
        Game.DestroyPlayer();
    }
}
