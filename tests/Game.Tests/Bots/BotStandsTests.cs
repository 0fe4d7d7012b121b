using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Xunit;

namespace Quorvane.Zandrove.Tests.Bots;

/// <summary>A bot on open ground fights somebody 12 m ahead, along Z.</summary>
public sealed class BotStandsTests
{
    static readonly Vector3 enemy = new(0, 0, 12);

    /// <summary>A helmet filled the picture where the enemy stood.</summary>
    /// <param name="aside">Of the friend, to the right, in metres.</param>
    /// <param name="ahead">Behind the bot if it is negative: then it stands before the friend's gun.</param>
    [Theory]
    [InlineData(0.1f, 2)]
    [InlineData(-0.3f, 5)]
    [InlineData(0, -2)]
    [InlineData(0.4f, -4)]
    public void Nobody_stays_in_line_with_a_friend_and_the_enemy(float aside, float ahead)
    {
        var friend = new Vector3(aside, 0, ahead);
        Vector3 stand = FindStand([new BotSteps.Neighbour(friend, default, Vector3.Normalize(enemy - friend), Fights: true)]) ?? default;
        Vector3 rear = ahead > 0 ? stand : friend, way = Vector3.Normalize(enemy - rear), front = (ahead > 0 ? friend : stand) - rear;
        float metres = (front - (way * Vector3.Dot(front, way))).Length();
        Assert.True(metres > 0.7f, $"From {stand} one of them hides the enemy, {metres:0.0} m beside the line.");
    }

    /// <summary>Players emptied their magazines at hats behind a hedge, and saw nobody fall.</summary>
    [Fact]
    public void Whoever_sees_a_hat_behind_a_hedge_goes_where_the_whole_enemy_is_seen()
    {
        Vector3? stand = FindStand([], new Vector3(-2, 0.6f, 7));
        Assert.True(stand?.X > 1.2f, $"It stands at {stand}.");
    }

    [Fact]
    public void Whoever_stands_well_stays() => Assert.Null(FindStand([new BotSteps.Neighbour(new Vector3(3, 0, 0), default, Vector3.UnitZ, Fights: true)]));

    /// <param name="hedge">The middle of one that is 1.2 m high and 5 m wide.</param>
    static Vector3? FindStand(BotSteps.Neighbour[] friends, Vector3? hedge = null)
    {
        using var world = new World(new WorldOptions());
        using World.Scope scope = world.Enter();
        if (hedge is { } middle)
        {
            var bush = new SceneObject("Hedge") { Layer = Layers.Bullet };
            bush.Transform.Position = middle;
            bush.Add(new BoxCollider { Size = new Vector3(5, 1.2f, 0.5f) });
        }

        world.Step(1 / 60f);
        return new BotStands(static (_, place) => place).Look(default, enemy, friends);
    }
}
