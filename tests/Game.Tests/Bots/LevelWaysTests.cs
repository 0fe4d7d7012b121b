/*
 * Checks the ways that bots follow against the levels themselves. Each test loads a level's ways
 * through the background work of a world of its own. The first needs only the map and its tables
 * of steps; the other two also build the level's objects and step the world once, before they cast
 * rays or look for bomb sites. That order matters, as the ways are then compared with walls and
 * zones that must already be there.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Xunit;

namespace Quorvane.Zandrove.Tests.Bots;

public sealed class LevelWaysTests
{
    public static TheoryData<string> Levels => [.. LevelObjects.Names];

    /// <summary>Bots follow these ways: whoever is somewhere without one stands there until they die.</summary>
    [Theory]
    [MemberData(nameof(Levels))]
    public async Task Ways_lead_from_every_place_to_every_spot(string level)
    {
        using var world = new World(new WorldOptions());
        LevelWays ways = await LevelWays.Of(level, world.Background);
        Assert.True(ways.Spots.Length > 10, $"{ways.Spots.Length} spots");
        foreach (int spot in ways.Spots)
        {
            int[] steps = ways.StepsTo(spot);
            int lost = Array.FindIndex(steps, step => step < 0);
            // One negative entry is allowed, that of the goal, from which no step leads on: one
            // negative gives 0 others, three give 2. The message below is put together even when
            // the check passes, so it relies on that one entry to give a valid index.
            int others = steps.Count(step => step < 0) - 1;
            Assert.True(others == 0, $"{others} places have no way to {ways.Map.Places[spot]}, {ways.Map.Places[lost]} for one.");
        }

        // A walk along the straight parts comes to the goal, and never goes in circles.
        int goal = ways.Spots[^1], place = ways.Spots[0];
        for (int i = 0; place != goal; i++)
        {
            // Without this limit, a way that runs in a circle would hang the test instead of
            // failing it.
            Assert.True(i < 100, "The way has no end.");
            int next = ways.LookAhead(place, ways.StepsTo(goal));
            Assert.True(Vector3.Distance(ways.Map.Places[place], ways.Map.Places[next]) > 0);
            place = next;
        }
    }

    /// <summary>Bots that wait look there: some stood with their nose at a wall, behind which somebody was.</summary>
    [Theory]
    [MemberData(nameof(Levels))]
    public async Task Whoever_watches_a_way_looks_at_no_wall(string level)
    {
        using var world = new World(new WorldOptions());
        LevelWays ways = await LevelWays.Of(level, world.Background);
        using World.Scope scope = world.Enter();
        LevelObjects.Build(level, visible: false);
        world.Step(1 / 60f);
        int views = 0;
        foreach (int spot in ways.Spots)
        {
            Vector3 eyes = ways.Map.Places[spot] + new Vector3(0, 1.6f, 0);
            foreach (Vector3 enemies in new[] { ways.CtStart, ways.TrStart, ways.Middle })
            {
                // Having no view is a valid answer and is skipped. The count after the loops keeps
                // the test from passing on such answers alone: 12 spots give 36 questions, of
                // which at least 13 need a view.
                if (ways.FindView(ways.Map.Places[spot], enemies) is not { } view)
                    continue;
                views++;
                Vector3 way = view + new Vector3(0, 1.6f, 0) - eyes;
                // The eye height is in both ends and cancels out, so the ray runs parallel to the
                // line from spot to view. A ray that meets nothing within 5 m counts as 5; a wall
                // at 3.9 m fails.
                float free = world.Physics.CastRay(eyes, Vector3.Normalize(way), 5, out RayHit wall, (int)Layers.BulletMask) ? wall.Distance : 5;
                Assert.True(free >= 4, $"From {eyes}, who waits for somebody from {enemies} looks at a wall {free:0.0} m away.");
            }
        }

        Assert.True(views > ways.Spots.Length, $"There is something to watch in only {views} cases.");
    }

    /// <summary>Attackers came to a site in a row, and fell there in a row.</summary>
    [Theory]
    [InlineData("square")]
    [InlineData("observatory")]
    [InlineData("village")]
    public async Task Both_sides_gather_on_two_ways_to_each_site_and_out_of_its_sight(string level)
    {
        using var world = new World(new WorldOptions());
        LevelWays ways = await LevelWays.Of(level, world.Background);
        using World.Scope scope = world.Enter();
        LevelObjects.Build(level, visible: false);
        world.Step(1 / 60f);
        List<BombSite> sites = world.FindComponents<BombSite>();
        // Sites and ways are matched by index below, so their numbers must agree first.
        Assert.Equal(sites.Count, ways.Attacks.Length);
        for (int i = 0; i < sites.Count; i++)
        {
            // The zone's centre is lowered to its floor, since the gathering places are measured
            // from there.
            Vector3 site = sites[i].ZoneBounds.Centre with { Y = sites[i].ZoneBounds.Least.Y };
            foreach (AttackWays approach in (AttackWays[])[ways.Attacks[i], ways.Returns[i]])
                Assert.True(Vector3.Distance(approach.Shortest[0], approach.Other[0]) > 5, $"Both ways to site {i} begin at {approach.Other[0]}.");
            Assert.All([ways.Attacks[i].Shortest[0], ways.Attacks[i].Other[0], ways.Returns[i].Shortest[0], ways.Returns[i].Other[0]], place =>
            {
                Assert.InRange(Vector3.Distance(place, site), 3, 30);
                Assert.False(LevelWays.IsInSight(place, site), $"{place} is seen from the site.");
            });
        }
    }
}
