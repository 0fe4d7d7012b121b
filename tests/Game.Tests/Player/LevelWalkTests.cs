/*
 * Walks a real player through each named level to find spots where it gets stuck. One test lets a
 * TourWalker steer over a WalkMap of reachable places; the other has FindSlopes group the sloping
 * places of such a map and Climb run each group up and down, pressed against either side. Both
 * gather the stuck positions and fail at the end, so one run reports them together.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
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
            // The map is built from where the player stands, so a zone whose random point has no
            // map place within one cell counts as cut off.
            Assert.True((map.Places[map.Nearest(start.Position)] - start.Position).Length() < WalkMap.CellSize, $"No way leads to {zone}.");
        }

        var walker = new TourWalker(map);
        for (int frame = 0; !walker.IsDone; frame++)
        {
            // At 60 frames a second this is 54,000 frames or 900 s of game time; it ends the loop
            // if the walker never finishes.
            Assert.True(frame < 60 * 60 * 15, "It took a quarter of an hour.");
            player.Step(walker.Steer(player.Controller, 1 / 60f));
        }

        Assert.True(walker.StuckAt.Count == 0, $"Of {map.Places.Count} places, one was stuck at {string.Join("  ", walker.StuckAt)}");
    }

    /// <summary>Steps of doors and sills that hang over a slope must not stop the heads of those who keep to its walls.</summary>
    [Theory]
    [MemberData(nameof(Levels))]
    public void A_player_climbs_every_slope_along_its_walls(string level)
    {
        using var player = new MovingPlayer(ground: () => LevelObjects.Build(level, visible: false));
        player.Place(new SpawnPointSelector().Pick(Team.Ct).Position);
        var stuckAt = new List<Vector3>();
        foreach (Vector3[] slope in FindSlopes(new WalkMap(player.World, player.Position)))
        {
            foreach (int way in (ReadOnlySpan<int>)[-1, 1])
            {
                // The sign picks the wall and the size how hard the player presses against it;
                // with both ways that makes twelve runs for a slope.
                foreach (float lean in (ReadOnlySpan<float>)[-40, -20, -6, 6, 20, 40])
                    stuckAt.AddRange(Climb(player, slope, way, lean));
            }
        }

        Assert.True(stuckAt.Count == 0, $"Stuck at {string.Join("  ", stuckAt)}");
    }

    /// <summary>Groups of places with a higher neighbour and a lower one.</summary>
    static IEnumerable<Vector3[]> FindSlopes(WalkMap map)
    {
        const float leastRise = 0.1f, leastHeight = 1;
        // Holds the sloping places not yet put in a group.
        HashSet<int> left = [.. Enumerable.Range(0, map.Places.Count).Where(IsOnSlope)];
        while (left.Count > 0)
        {
            var waiting = new Stack<int>([left.First()]);
            var found = new List<Vector3>();
            while (waiting.TryPop(out int place))
            {
                // Remove fails for places already taken and for those not on a slope, so
                // neighbours can be pushed unchecked and the search still ends.
                if (!left.Remove(place))
                    continue;
                found.Add(map.Places[place]);
                foreach (int neighbour in map.NeighboursOf(place))
                    waiting.Push(neighbour);
            }

            // Drops groups that rise 1 or less from lowest to highest, such as a short flight of
            // steps.
            if (found.Max(p => p.Y) - found.Min(p => p.Y) > leastHeight)
                yield return [.. found];
        }

        bool IsOnSlope(int place)
        {
            float height = map.Places[place].Y;
            // At height 2 a place needs one neighbour above 2.1 and another below 1.9, so flat
            // ground at the foot and top is left out.
            return map.NeighboursOf(place).Any(n => map.Places[n].Y > height + leastRise)
                && map.NeighboursOf(place).Any(n => map.Places[n].Y < height - leastRise);
        }
    }

    /// <summary>Runs up (1) or down (-1) a slope, pressing some degrees to one side all the way. Returns where that ended before the slope did.</summary>
    static IEnumerable<Vector3> Climb(MovingPlayer player, Vector3[] slope, int way, float lean)
    {
        const float frameTime = 1 / 60f, leastSpeed = 0.5f;
        int side = Math.Sign(lean);
        // Sine and cosine keep the input at length 1: a lean of 20 gives about 0.34 sideways and
        // 0.94 forward.
        var (aslant, straight) = MathF.SinCos(float.DegreesToRadians(lean));
        var bounds = Bounds.Around(slope);
        Vector3 low = slope.MinBy(p => p.Y), high = slope.MaxBy(p => p.Y);
        // Takes the axis on which the lowest and highest place lie further apart in proportion to
        // the group's extent. In a group of 2 by 6 whose ends differ by 0.5 in x and 6 in z, 0.25
        // loses to 1 and z wins.
        Vector3 rise = Math.Abs(high.X - low.X) / bounds.Size.X > Math.Abs(high.Z - low.Z) / bounds.Size.Z ? Vector3.UnitX : Vector3.UnitZ;
        Vector3 ahead = rise * (way * Math.Sign(Vector3.Dot(high - low, rise)));
        // For `ahead` along +z the cross product is +x, the player's right, so `aside` points to
        // the wall that the lean presses towards.
        Vector3 aside = Vector3.Cross(Vector3.UnitY, ahead) * side;
        player.Controller.Transform.Rotation = Rotations.Look(ahead, Vector3.UnitY);
        // Starts at the near end; the factor 0.1 makes a metre towards the wall worth 0.1 m of
        // way, so among places about equally far back the one nearest the wall wins.
        player.Place(slope.MinBy(p => Vector3.Dot(p, ahead) - (Vector3.Dot(p, aside) * 0.1f)) + new Vector3(0, 0.1f, 0));
        float end = slope.Max(p => Vector3.Dot(p, ahead));
        // Leaving the grown bounds ends the run like reaching the end does: the player slid off
        // the slope but is not stuck.
        for (float slow = 0; Vector3.Dot(player.Position, ahead) < end && bounds.Grown(0.6f).Contains(player.Position);)
        {
            Vector3 before = player.Position;
            player.Step(new PlayerInput { MoveX = aslant, MoveY = straight });
            // Adds up time with less than 0.5 m/s of progress along the slope, and one faster
            // frame sets it back to 0. So a brief bump is forgiven, half a second in a row is not.
            slow = Vector3.Dot(player.Position - before, ahead) < leastSpeed * frameTime ? slow + frameTime : 0;
            if (slow > 0.5f)
                return [player.Position];
        }

        return [];
    }
}
