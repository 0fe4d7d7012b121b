using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Tools;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class LevelWalkTests
{
    public static TheoryData<string> Levels => [.. LevelObjects.Names];

    [Theory]
    [MemberData(nameof(Levels))]
    public void A_player_runs_through_a_whole_level_without_being_stuck(string level)
    {
        using var player = new MovingPlayer(ground: () => LevelObjects.Build(level, visible: false));
        player.Place(new SpawnPointSelector().Pick(Team.Ct).Position);
        var map = new WalkMap(player.World, player.Position);
        foreach (SpawnZone zone in player.World.FindComponents<SpawnZone>())
        {
            SpawnPoint start = zone.RandomPoint();
            Assert.True((map.Places[map.Nearest(start.Position)] - start.Position).Length() < WalkMap.CellSize, $"No way leads to {zone}.");
        }

        var walker = new TourWalker(map);
        for (int frame = 0; !walker.IsDone; frame++)
        {
            Assert.True(frame < 60 * 60 * 15, "He has run for a quarter of an hour.");
            player.Step(walker.Steer(player.Controller, 1 / 60f));
        }

        Assert.True(walker.StuckAt.Count == 0, $"Of {map.Places.Count} places, he was stuck at {string.Join("  ", walker.StuckAt)}");
    }
}
