using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Tools;
using Xunit;

namespace Quorvane.Zandrove.Tests.Tools;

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
            int others = steps.Count(step => step < 0) - 1;
            Assert.True(others == 0, $"{others} places have no way to {ways.Map.Places[spot]}, {ways.Map.Places[lost]} for one.");
        }

        // A walk along the straight parts comes to the goal, and never goes in circles.
        int goal = ways.Spots[^1], place = ways.Spots[0];
        for (int i = 0; place != goal; i++)
        {
            Assert.True(i < 100, "The way has no end.");
            int next = ways.LookAhead(place, ways.StepsTo(goal));
            Assert.True(Vector3.Distance(ways.Map.Places[place], ways.Map.Places[next]) > 0);
            place = next;
        }
    }
}
