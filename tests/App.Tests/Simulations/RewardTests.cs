using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Match;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

/// <summary>Short matches of what <c>./run simulate rewards</c> plays at length.</summary>
public sealed class RewardTests
{
    /// <summary>One loses the line to the services with the last shots, the master client both while the result is shown, and one has a bad line to the match.</summary>
    [Theory]
    [InlineData(GameModeNames.Deathmatch, GameStateId.Winners)]
    [InlineData(GameModeNames.ArmsRace, GameStateId.Winners)]
    [InlineData(GameModeNames.Defuse, GameStateId.RoundEnding)]
    public void Whoever_comes_back_has_the_experience_that_the_scoreboard_showed(string mode, byte result)
    {
        LineCut[] cuts = [new(1, result, 0, 4, Lines.Services), new(0, GameStateId.Statistics, 1, 8, Lines.Both), new(2, GameStateId.LevelUp, 0, 3, Lines.Match)];
        Assert.Null(RewardSimulation.Play(RewardSimulation.ShortMatch(mode), seed: 1, cuts));
    }
}
