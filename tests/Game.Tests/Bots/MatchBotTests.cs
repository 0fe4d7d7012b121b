using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Xunit;

namespace Quorvane.Zandrove.Tests.Bots;

public sealed class MatchBotTests
{
    /// <summary>Players died by the first bullet at them, which nothing had announced.</summary>
    [Theory]
    [InlineData(0, 2.5f)]
    [InlineData(1, 2.5f)]
    [InlineData(1, 20)]
    public void A_bots_gun_comes_up_beside_its_enemy(float strength, float metres)
    {
        var hands = new BotHands(BotSkills.Of(strength), new WorldRandom(5));
        var sides = new HashSet<int>();
        for (int i = 0; i < 50; i++)
        {
            Vector2 miss = hands.MissAtFirst(metres);
            sides.Add(MathF.Sign(miss.Y));
            Assert.InRange(MathF.Tan(float.DegreesToRadians(MathF.Abs(miss.Y))) * metres, 0.69f, 6);
        }

        Assert.Equal(2, sides.Count);
    }
}
