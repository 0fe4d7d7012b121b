using System.Numerics;
using Quorvane.Engine;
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

    /// <summary>Friends stopped right before the player's muzzle. The player looks along Z.</summary>
    [Theory]
    [InlineData(0.2f, 3, 1)]
    [InlineData(-0.2f, 3, -1)]
    [InlineData(0.2f, -1, 0)]   // behind the player
    [InlineData(1.2f, 3, 0)]
    [InlineData(0.2f, 9, 0)]
    public void Whoever_stands_before_a_friends_muzzle_goes_to_the_nearer_side(float aside, float ahead, int goes) =>
        Assert.Equal(goes, MathF.Sign(MatchBot.FindWayOutOfView(new Vector3(aside, 0, ahead), Vector3.UnitZ).X));

    /// <summary>They stepped back from each other, came again, and never got through a narrow passage.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.3f)]
    [InlineData(-0.3f)]
    public void Two_friends_who_meet_pass_each_other_on_different_sides(float aside)
    {
        // One goes along Z, the other comes towards them.
        Vector3 first = Pass(Vector3.UnitZ, Vector3.Normalize(new Vector3(aside, 0, -1))), second = Pass(-Vector3.UnitZ, Vector3.Normalize(new Vector3(-aside, 0, 1)));
        Assert.True(first.Z > 0.5f && second.Z < -0.5f, $"They go {first} and {second}.");
        Assert.True(first.X * second.X < 0 && (aside == 0 || first.X * aside > 0), $"They go {first} and {second}.");

        static Vector3 Pass(Vector3 heading, Vector3 awayFromFriend) => MatchBot.FindWayPast(heading, new Vector3(awayFromFriend.Z, 0, -awayFromFriend.X));
    }
}
