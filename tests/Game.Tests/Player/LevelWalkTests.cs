using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Tools;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class LevelWalkTests
{
    [Fact]
    public void A_player_gets_everywhere_in_the_square_without_being_stuck()
    {
        using var player = new MovingPlayer(ground: () => LevelObjects.Build("square", visible: false));
        player.Place(new Vector3(0, 0.05f, -29));
        var map = new WalkMap(player.World, player.Position);
        var walker = new TourWalker(map);
        for (int frame = 0; !walker.IsDone; frame++)
        {
            Assert.True(frame < 60 * 60 * 15, "He has walked for a quarter of an hour.");
            player.Step(walker.Steer(player.Controller, 1 / 60f));
        }

        Assert.True(map.Places.Count > 3000, $"{map.Places.Count} places");
        Assert.True(walker.StuckAt.Count == 0, $"Of {map.Places.Count} places, he was stuck at {string.Join("  ", walker.StuckAt)}");
    }
}
