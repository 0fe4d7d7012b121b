/*
 * Ends an arms race by ranking the room's players and showing the best with a line on how it
 * ended. GetEnterProperties writes the ranking into room properties, and Enter reads the winners
 * back from the room instead of ranking again, so those properties must have arrived there first.
 */
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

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
        // Needs at least one player in the room; second and third place are null when fewer are
        // there.
        changes.SetWinners(new WinPlayers(ranked[0], ranked.ElementAtOrDefault(1), ranked.ElementAtOrDefault(2)));
        changes.SetFinalResult(FinalWinTeam.Win(ranked[0].GetTeam()));
        return changes;
    }

    public override void Enter()
    {
        base.Enter();
        WinPlayers winners = RelayNetwork.Client.Room!.GetWinners();
        View.ShowPlayersWin(winners, HowItEnded(winners.FirstPlace));
    }

    string HowItEnded(RelayPlayer winner)
    {
        IReadOnlyList<ArmsRaceWeapon> ladder = ((ArmsRaceController)Game).Weapons;
        // A level counts won weapons: on a ladder of 20, a winner at 19 still had the last one to
        // win, so the race ended for want of opponents.
        if (winner.GetLevel() < ladder.Count)
            return LocalizedTerms.ArmsRace.NobodyLeft;
        WeaponId last = ladder[^1].Id;
        return last.IsKnife()
            ? LocalizedTerms.ArmsRace.WinnerWithKnife.With(winner.ShortName())
            : LocalizedTerms.ArmsRace.Winner.With(winner.ShortName(), Game.GetWeaponParameters(last).ShownName);
    }
}
