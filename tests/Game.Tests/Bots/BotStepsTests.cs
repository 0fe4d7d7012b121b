using System.Numerics;
using Quorvane.Zandrove.Bots;
using Xunit;

namespace Quorvane.Zandrove.Tests.Bots;

/// <summary>Friends step among each other on an open place or in a lane. Each decides alone, and sees the others as they were a moment ago.</summary>
public sealed class BotStepsTests
{
    const float Speed = 4.6f;

    /// <summary>Players saw a neck where the enemy stood. They are 12 m ahead, along Z.</summary>
    [Theory]
    [InlineData(0.1f, 3, 9)]
    [InlineData(-0.2f, 1.2f, 9)]
    [InlineData(0.2f, 3, 1.5f)]      // in a lane 3 m wide
    [InlineData(0.3f, 0.2f, 1.5f)]   // arm in arm
    public void Friends_who_fight_one_enemy_soon_have_a_lane_each(float aside, float before, float halfWidth)
    {
        var enemy = new Vector3(0, 0, 12);
        var group = new Group(halfWidth, new Walker(default, enemy, Fights: true), new Walker(new Vector3(aside, 0, before), enemy, Fights: true));
        group.Run(1);
        for (int frame = 0; frame < 60; frame++)
        {
            group.Run(1 / 60f);
            Assert.True(group.Nearest() > 1.4f, $"They stand {group.Nearest():0.0} m from each other.");
            Assert.True(group.LaneOf(0, enemy) > 0.45f && group.LaneOf(1, enemy) > 0.45f, $"One stands in the other's lane: {group}.");
        }
    }

    /// <summary>They stepped back from each other, came again, and never got through a narrow passage.</summary>
    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.4f)]
    [InlineData(-0.4f)]
    public void Friends_who_meet_pass_each_other(float aside)
    {
        var group = new Group(1.2f, new Walker(default, new Vector3(0, 0, 12)), new Walker(new Vector3(aside, 0, 6), new Vector3(0, 0, -6)));
        float nearest = float.MaxValue;
        for (int frame = 0; frame < 150; frame++)
        {
            group.Run(1 / 60f);
            nearest = Math.Min(nearest, group.Nearest());
        }

        Assert.True(group[0].Z > 8 && group[1].Z < -2, $"They haven't passed: {group}.");
        Assert.True(nearest > 0.8f, $"They went through each other, {nearest:0.0} m apart.");
    }

    /// <summary>All that a shooter saw was a back that ran through the picture.</summary>
    [Fact]
    public void Nobody_runs_close_before_a_friend_who_fires()
    {
        var group = new Group(9, new Walker(default, new Vector3(0, 0, 12), Fights: true), new Walker(new Vector3(-3, 0, 1.5f), new Vector3(5, 0, 1.5f)));
        for (int frame = 0; frame < 300; frame++)
        {
            group.Run(1 / 60f);
            Vector3 runner = group[1] - group[0];
            Assert.False(runner.Z is > 0.3f and < 3 && MathF.Abs(runner.X) < 0.3f, $"The runner is before the muzzle: {group}.");
        }

        Assert.True(group[1].X > 3, $"The runner never arrives: {group}.");
    }

    /// <summary>Through a scope, whoever ran ahead was as large as somebody at the muzzle, and went on running there.</summary>
    [Theory]
    [InlineData(0.1f, 9)]
    [InlineData(-0.3f, 20)]
    public void Nobody_stays_in_a_friends_scope(float aside, float metres)
    {
        var group = new Group(4, new Walker(default, new Vector3(0, 0, 40), Fights: true, IsScoped: true), new Walker(new Vector3(aside, 0, metres), new Vector3(0, 0, 60)));
        group.Run(1);
        Assert.True(MathF.Abs(group[1].X - group[0].X) > 0.8f, $"The runner is still in the scope: {group}.");
    }

    /// <summary>A player stood before a table for nine seconds: the way turned there after half a step, and a friend was somewhere in the house.</summary>
    [Fact]
    public void A_friend_who_is_far_away_keeps_nobody_from_a_corner()
    {
        var steps = new BotSteps(static (_, _) => false);
        var friend = new BotSteps.Neighbour(new Vector3(0, 0, -8), default, -Vector3.UnitZ, Fights: false);
        Assert.Equal(Vector3.UnitX, steps.Choose(default, Vector3.UnitX, null, fires: false, [friend]));
        Assert.False(steps.IsHeldUp);
    }

    /// <summary>Bots that hadn't noticed a player ran into their face: a hat filled the picture.</summary>
    [Theory]
    [InlineData(0.05f, 0)]
    [InlineData(-0.3f, 0)]
    [InlineData(0.2f, 6)]   // who comes towards it
    public void Nobody_runs_into_an_enemy(float aside, float comes)
    {
        var group = new Group(2, new Walker(default, new Vector3(0, 0, 12)), new Walker(new Vector3(aside, 0, 6), new Vector3(aside, 0, 6 - comes), IsPerson: true));
        float nearest = float.MaxValue;
        for (int frame = 0; frame < 240; frame++)
        {
            group.Run(1 / 60f);
            nearest = Math.Min(nearest, group.Nearest());
        }

        Assert.True(group[0].Z > 10, $"It doesn't get past: {group}.");
        Assert.True(nearest > 1.1f, $"It came as near as {nearest:0.0} m.");
    }

    /// <summary>Players ran through whoever had just fallen. Where there is no way round, they go on all the same.</summary>
    [Theory]
    [InlineData(9, 0.6f)]
    [InlineData(0.2f, 0)]   // in a doorway
    public void The_living_walk_round_the_dead(float halfWidth, float distance)
    {
        var steps = new BotSteps((place, way) => MathF.Abs(place.X + way.X) < halfWidth);
        var fallen = new BotSteps.Neighbour(new Vector3(0.05f, 0, 4), default, default, Fights: false, HasFallen: true);
        Vector3 place = default;
        float nearest = float.MaxValue;
        for (int frame = 0; frame < 150; frame++)
        {
            place += steps.Choose(place, Vector3.UnitZ, null, fires: false, [fallen]) * Speed / 60;
            nearest = Math.Min(nearest, Vector3.Distance(place, fallen.Place));
        }

        Assert.True(place.Z > 8, $"It got to {place.X:0.0} {place.Z:0.0}.");
        Assert.True(nearest > distance, $"It came as near as {nearest:0.0} m.");
    }

    /// <param name="Goal">Where they go, or whom they shoot at.</param>
    /// <param name="IsPerson">An enemy, who goes straight on.</param>
    sealed record Walker(Vector3 Start, Vector3 Goal, bool Fights = false, bool IsScoped = false, bool IsPerson = false);

    sealed class Group
    {
        const int FramesOfDelay = 6;

        readonly Walker[] walkers;
        readonly BotSteps[] steps;
        readonly BotSteps.Neighbour[] now;
        readonly Queue<BotSteps.Neighbour[]> seen = new();

        public Group(float halfWidth, params Walker[] walkers)
        {
            this.walkers = walkers;
            steps = Array.ConvertAll(walkers, _ => new BotSteps((place, way) => MathF.Abs(place.X + way.X) < halfWidth));
            now = Array.ConvertAll(walkers, static walker => new BotSteps.Neighbour(walker.Start, default, Vector3.Normalize(walker.Goal - walker.Start), walker.Fights, walker.IsScoped, walker.IsPerson));
        }

        public Vector3 this[int walker] => now[walker].Place;

        public void Run(float seconds)
        {
            for (float time = 0; time < seconds - 0.001f; time += 1 / 60f)
            {
                seen.Enqueue([.. now]);
                BotSteps.Neighbour[] before = seen.Count > FramesOfDelay ? seen.Dequeue() : seen.Peek();
                for (int i = 0; i < walkers.Length; i++)
                    now[i] = Step(i, before);
            }
        }

        public float Nearest() => Vector3.Distance(now[0].Place, now[1].Place);

        /// <summary>How far beside the line to the enemy the other one stands who could hide them.</summary>
        public float LaneOf(int walker, Vector3 enemy)
        {
            Vector3 way = Vector3.Normalize(enemy - now[walker].Place), other = now[1 - walker].Place - now[walker].Place;
            float ahead = Vector3.Dot(other, way);
            return ahead < 0 ? float.MaxValue : (other - (way * ahead)).Length();
        }

        public override string ToString() => string.Join(", ", now.Select(static walker => $"{walker.Place.X:0.0} {walker.Place.Z:0.0}"));

        BotSteps.Neighbour Step(int i, BotSteps.Neighbour[] before)
        {
            Walker walker = walkers[i];
            Vector3 way = walker.Goal - now[i].Place;
            Vector3 heading = walker.Fights || way.Length() < 0.7f ? default : Vector3.Normalize(way);
            Vector3 wanted = (walker.IsPerson ? heading : steps[i].Choose(now[i].Place, heading, walker.Fights ? walker.Goal : null, walker.Fights, [.. before.Where((_, other) => other != i)])) * Speed;
            Vector3 velocity = Vector3.Lerp(now[i].Velocity, wanted, 1 / 6f);
            return now[i] with { Place = now[i].Place + (velocity / 60), Velocity = velocity, View = walker.Fights ? Vector3.Normalize(way) : velocity.Length() > 1 ? Vector3.Normalize(velocity) : now[i].View };
        }
    }
}
