/*
 * Checks where players come to life: apart from team-mates, away from walls and enemies, and not
 * in the same place again and again. Some tests pick in the worlds of a simulated room through
 * Pick and PickInFight, others build a level and examine the points of SpawnPointSelector
 * directly. Both helpers make a new selector for each choice, so nothing can be remembered in the
 * instance. The last test is about the relay refusing further bodies for a living player.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

public sealed class SpawnTests
{
    [Fact]
    public void Team_mates_who_choose_in_the_same_moment_stand_apart()
    {
        using var room = new PlayersInRoom(5);
        for (int i = 0; i < 5; i++)
            room.Join(i, Team.Tr);
        // All five must know the whole team before they choose, as they have nothing else to agree
        // by.
        room.RunUntil(() => Enumerable.Range(0, 5).All(i => room.Client(i).Room!.Players.Count(p => p.GetTeam() == Team.Tr) == 5));
        for (int round = 0; round < 50; round++)
        {
            // The worlds do not run between the five choices, so no client can see where another
            // has gone.
            Vector3[] places = [.. Enumerable.Range(0, 5).Select(i => Pick(room[i]))];
            // Comparing with the earlier places alone meets each pair once: 10 pairs for 5
            // players.
            for (int i = 0; i < places.Length; i++)
                Assert.All(places[..i], other => Assert.True(Vector3.Distance(places[i], other) > 0.7f, $"{places[i]} and {other} touch in round {round}."));
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Each_round_begins_somewhere_else_however_few_play(int players)
    {
        using var room = new PlayersInRoom(players);
        for (int i = 0; i < players; i++)
            room.Join(i, Team.Tr);
        var places = new HashSet<Vector3>();
        for (int round = 1; round <= 5; round++)
        {
            var changes = new PropertyTable();
            changes.SetRoundNumber(round);
            // The round number is set and read at the same client, so the choice can follow
            // without running the room.
            room.In(0, () => room.Client(0).Room!.SetCustomProperties(changes));
            places.Add(Pick(room[0]));
        }

        Assert.InRange(places.Count, 4, 5);   // somebody may stand in one
    }

    public static TheoryData<string> LevelsWithRounds => [.. LevelCatalog.ForMode(GameModeNames.Defuse).Select(static level => level.Name)];

    [Theory]
    [MemberData(nameof(LevelsWithRounds))]
    public void Nobody_waits_for_a_round_behind_the_back_of_a_team_mate(string level)
    {
        using var test = new TestWorld();
        // The layers are set up before the level is built, so that its colliders come into a world
        // that knows them.
        Layers.SetUp(test.World.Physics);
        LevelObjects.Build(level, visible: false, GameModeNames.Defuse);
        var selector = new SpawnPointSelector();
        foreach (Team side in (Team[])[Team.Ct, Team.Tr])
        {
            // A full side of five. A level with fewer points for a side fails here with an
            // exception.
            SpawnPoint[] players = selector.PointsOf(side)[..5];
            float apart = test.World.FindComponents<SpawnZone>().Count(zone => zone.Team == side) > 2 ? 1.6f : 1.4f;   // of two, one has somebody in its middle, too
            foreach (SpawnPoint own in players)
            {
                float nearest = players.Where(mate => mate != own).Min(mate => Vector3.Distance(mate.Position, own.Position));
                Assert.True(nearest >= apart, $"At {own.Position}, a team-mate stands {nearest:0.0} m away.");
                Vector3 view = Vector3.Transform(Vector3.UnitZ, own.Rotation);
                // Leaves out the player's own point, at distance 0, and mates from 2.5 m on. A dot
                // product of 0.9 is an angle of about 26 degrees: a mate straight ahead gives 1
                // and fails, one at 45 degrees gives 0.71 and passes.
                foreach (Vector3 way in players.Select(mate => mate.Position - own.Position).Where(static way => way.Length() is > 0 and < 2.5f))
                    Assert.True(Vector3.Dot(Vector3.Normalize(way), view) < 0.9f, $"From {own.Position}, somebody stands before the eyes at {own.Position + way}.");
            }
        }
    }

    public static TheoryData<string, string> LevelsInModes =>
        new(from mode in (string[])[GameModeNames.Defuse, GameModeNames.Deathmatch] from level in LevelCatalog.ForMode(mode) select (level.Name, mode));

    [Theory]
    [MemberData(nameof(LevelsInModes))]
    public void No_life_begins_before_a_wall(string level, string mode)
    {
        using var test = new TestWorld();
        Layers.SetUp(test.World.Physics);
        LevelObjects.Build(level, visible: false, mode);
        var selector = new SpawnPointSelector();
        foreach (SpawnPoint life in (SpawnPoint[])[.. selector.PointsOf(Team.Ct), .. selector.PointsOf(Team.Tr)])
        {
            Vector3 eyes = life.Position + new Vector3(0, 1.6f, 0), view = Vector3.Transform(Vector3.UnitZ, life.Rotation);
            // A ray that hits nothing within 100 m counts as 100 m of free view.
            float free = test.World.Physics.CastRay(eyes, view, 100, out RayHit wall, (int)Layers.BulletMask) ? wall.Distance : 100;
            Assert.True(free > 6, $"Who appears at {life.Position} sees a wall {free:0.0} m away.");
        }
    }

    [Fact]
    public void A_single_life_begins_where_nobody_stands()
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Tr);
        room.Join(1, Team.Ct);
        // Client 1 chooses by its own copy of the other player, so that copy must be there first.
        room.RunUntil(() => room.Copy(1, own) != null);
        Vector3 taken = own.Transform.Position;
        for (int i = 0; i < 300; i++)
            Assert.True(Vector3.Distance(Pick(room[1]), taken) > 0.7f);
    }

    [Fact]
    public void Nobody_can_wait_for_a_player_where_they_came_to_life_last_time()
    {
        using var room = new PlayersInRoom(3);
        room.Join(0, Team.Tr);
        room.Join(1, Team.Tr);
        PlayerController enemy = room.Join(2, Team.Ct);
        room.RunUntil(() => room.Copy(0, enemy) != null);

        // As many places as the side has players, far apart.
        Vector3[] places = [new(-60, 1, 0), new(-90, 1, 0)];
        using (room[0].Enter())
        {
            // The level's own zone has to go, or the choice could fall outside the two places.
            room[0].Destroy(room[0].FindComponents<SpawnZone>().Find(static zone => zone.Team == Team.Tr)!.Owner);
            foreach (Vector3 place in places)
            {
                var zone = new SceneObject("Zone");
                zone.Transform.Position = place;
                zone.Transform.LocalScale = new Vector3(1, 2, 1);
                zone.Add(new SpawnZone { Team = Team.Tr });
            }
        }

        var seen = new HashSet<float>();
        for (int life = 0; life < 20; life++)
        {
            // Rounding folds small differences within a zone into one value, so the set counts
            // places and not exact positions.
            seen.Add(MathF.Round(PickInFight(room[0]).X));
            room.Run(1.5);
        }

        Assert.Equal(2, seen.Count);

        // Whoever waits there waits in vain.
        foreach (Vector3 place in places)
        {
            // The enemy stands 5 m from the place. The run after it lets the copy at client 0, by
            // which the choice is made, follow.
            room.Place(enemy, place with { Y = 0.1f } + new Vector3(0, 0, 5), 0);
            room.Run(0.5);
            for (int life = 0; life < 10; life++)
                Assert.True(Vector3.Distance(PickInFight(room[0]), place) > 20);
        }
    }

    [Fact]
    public void A_second_body_is_refused_while_the_first_lives()
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0);
        room.Join(1);
        room.RunUntil(() => room.Copy(1, own) != null);
        int actor = own.OwnerId;
        using (room[0].Enter())
        {
            // Bypasses the normal way of joining and asks for 100 more bodies while the first is
            // alive.
            for (int i = 0; i < 100; i++)
                RelayNetwork.Client.Instantiate(CharacterKeys.MakeId(Team.Ct, "trooper"), default, Quaternion.Identity);
        }

        room.RunUntil(() => room.Client(1).AllObjects.Count > 10);
        RelayObject[] seen = [.. room.Client(1).AllObjects.Where(o => o.OwnerActorNumber == actor)];
        // The refused ones are still listed as relay objects, but have no instance in the scene.
        Assert.Single(seen, o => o.Instance != null);
        // Of the 101 bodies asked for, at most 16 are known at client 1, so the flood is held back
        // before it gets there.
        Assert.InRange(seen.Length, 2, 16);
        Assert.True(room.Log.TakeErrors("made") > 1);
    }

    static Vector3 PickInFight(World world)
    {
        using World.Scope scope = world.Enter();
        return new SpawnPointSelector().PickInFight(Team.Tr).Position;
    }

    /// <summary>
    /// Chooses for Tr whatever side the client plays on; the scope makes the selector look at that
    /// client's world.
    /// </summary>
    static Vector3 Pick(World world)
    {
        using World.Scope scope = world.Enter();
        return new SpawnPointSelector().Pick(Team.Tr).Position;
    }
}
