using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Xunit;

namespace Quorvane.Zandrove.Tests.Bots;

public sealed class MatchBotTests
{
    /// <summary>Players died by the first bullet at them, which nothing had announced. Then bots aimed far past whoever stood before them.</summary>
    [Theory]
    [InlineData(0, 2.5f, 0.51f)]
    [InlineData(1, 2.5f, 0.51f)]
    [InlineData(1, 20, 2.1f)]
    public void A_bots_gun_comes_up_beside_its_enemy(float strength, float metres, float most)
    {
        var hands = new BotHands(BotSkills.Of(strength), new WorldRandom(5));
        var sides = new HashSet<int>();
        for (int i = 0; i < 50; i++)
        {
            Vector2 miss = hands.MissAtFirst(metres);
            sides.Add(MathF.Sign(miss.Y));
            Assert.InRange(MathF.Tan(float.DegreesToRadians(MathF.Abs(miss.Y))) * metres, 0.34f, most);
        }

        Assert.Equal(2, sides.Count);
    }
}
