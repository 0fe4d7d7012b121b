/*
 * Asks for a free waiting place on behalf of two teammates, one standing on the first point of an
 * attack way and the other 6 m beside it. Each question is put in the world where that player
 * joined, once both worlds hold a copy of the other.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Bots;

public sealed class BotPostsTests
{
    /// <summary>Two who waited for the attack at the same place stood inside each other.</summary>
    [Fact]
    public async Task Whoever_comes_second_waits_beside_a_friend()
    {
        using var world = new World(new WorldOptions());
        LevelWays ways = await LevelWays.Of("square", world.Background);
        Vector3 place = ways.Attacks[0].Shortest[0];
        using var room = new PlayersInRoom(2);
        PlayerController second = room.Join(0, Team.Ct), first = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(0, first) != null && room.Copy(1, second) != null);
        room.Place(first, place, 0);
        room.Place(second, place + new Vector3(6, 0, 0), 0);
        room.Run(0.5);
        Vector3 beside = room.In(0, () => new BotPosts(ways, new WorldRandom(1)).FindFree(second, place));
        Assert.InRange(Vector3.Distance(beside, place), 1.4f, 3.5f);
        // Whoever already stands there gets the very same place back, so their own body doesn't
        // count as taken ground.
        Assert.Equal(place, room.In(1, () => new BotPosts(ways, new WorldRandom(1)).FindFree(first, place)));
    }
}
