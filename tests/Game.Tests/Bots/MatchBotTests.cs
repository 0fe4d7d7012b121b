using System.Numerics;
using Quorvane.Zandrove.Bots;
using Xunit;

namespace Quorvane.Zandrove.Tests.Bots;

public sealed class MatchBotTests
{
    /// <summary>Bots stopped right before the player who aimed, and the player saw a neck. The enemy is 10 m ahead, along Z.</summary>
    [Theory]
    [InlineData(0.2f, 3, 1, -1)]
    [InlineData(-0.2f, 3, -1, 1)]
    [InlineData(0, 3, 1, -1)]
    [InlineData(1.5f, 3, 0, 0)]      // beside each other already
    [InlineData(0, 12, 0, 0)]        // behind the enemy
    public void Two_who_fight_one_enemy_go_to_different_sides(float aside, float before, float firstGoes, float secondGoes)
    {
        Vector3 first = new(aside, 0, before), second = default, enemy = new(0, 0, 10);
        Assert.Equal(firstGoes, MathF.Round(MatchBot.FindStepAside(first, second, enemy)?.X ?? 0));
        Assert.Equal(secondGoes, MathF.Round(MatchBot.FindStepAside(second, first, enemy)?.X ?? 0));
    }
}
