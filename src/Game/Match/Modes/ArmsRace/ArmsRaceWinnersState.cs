using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>The three best players.</summary>
public sealed class ArmsRaceWinnersState(double duration) : WinnersState(duration)
{
    public override void Initialize(GameController game)
    {
        base.Initialize(game);
        View.SetBackground(game.Level.FullScreenImage);
    }

    public override PropertyTable GetEnterProperties()
    {
        PropertyTable changes = base.GetEnterProperties();
        RelayPlayer[] ranked = RelayNetwork.Client.Room!.Players.SortByRank(Game.PlayerRanking);
        changes.SetWinners(new WinPlayers(ranked[0], ranked.ElementAtOrDefault(1), ranked.ElementAtOrDefault(2)));
        changes.SetFinalResult(FinalWinTeam.Win(ranked[0].GetTeam()));
        return changes;
    }

    public override void Enter()
    {
        base.Enter();
        View.ShowPlayersWin(RelayNetwork.Client.Room!.GetWinners());
    }
}
