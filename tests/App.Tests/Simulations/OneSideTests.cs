using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Match;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

public sealed class OneSideTests
{
    /// <summary>Two friends chose attackers at the same moment, and waited for opponents without end.</summary>
    [Fact]
    public void Friends_who_are_all_on_one_side_read_what_to_do()
    {
        using var stage = new Stage(SimulatedMode.Find(GameModeNames.Defuse).Mode, players: 2, late: 1);
        stage.RunUntil(0, static () => GameController.LocalTeam != Team.None);
        stage.Run(1);
        Assert.False(stage.In(0, IsTold));   // the other one is still to come

        Team side = stage.In(0, static () => GameController.LocalTeam);
        stage.RunUntil(1, static () => GameController.LocalTeam == Team.None);
        stage.In(1, () => GameController.Instance!.SelectTeam(side));
        stage.RunUntil(0, IsTold, limit: 5);

        static bool IsTold() => World.Current.FindComponents<Text>().Exists(static text => text.Owner.ActiveInHierarchy && text.Value == LocalizedTerms.MatchStart.OneSide);
    }
}
