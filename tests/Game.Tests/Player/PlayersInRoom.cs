/*
 * Gives tests one world for each client, the same floor in all of them, and short ways to steer
 * players there. Join starts a level test in one world and waits for its player; then Own finds
 * that player at its own client, and Copy finds what another client sees of it. Objects are
 * created and input is applied inside the scope of one world, while time passes for all worlds
 * together. Play does both in turn, and Place and LookAt are built on it.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tests.Player;

/// <summary>Several clients in one room, each with a player on the same wide floor. In its middle is a bomb site of 8 × 8 metres.</summary>
sealed class PlayersInRoom : IDisposable
{
    readonly RelayWorlds worlds;
    readonly float frameTime;

    public PlayersInRoom(int count, LineQuality? line = null, int seed = 1, int frameRate = 60)
    {
        // Play advances by this time, and the worlds get the same frameRate, so the two must not
        // drift apart.
        frameTime = 1f / frameRate;
        worlds = new RelayWorlds(count, seed, line, frameRate: frameRate);
        for (int i = 0; i < count; i++)
        {
            using World.Scope scope = worlds[i].Enter();
            BuildFloor();
        }
    }

    public World this[int index] => worlds[index];

    public RelayClient Client(int index) => worlds.Client(index);

    public MemoryLine Line(int index) => worlds.Line(index);

    public ListLogger Log => worlds.Log;

    /// <summary>Lets a client join, and waits until its player stands.</summary>
    public PlayerController Join(int index, Team team = Team.None, ViewMode view = ViewMode.TPS, bool hasDrops = false, bool hasBomb = false)
    {
        using (worlds[index].Enter())
        {
            // A bomb brings drops with it: hasBomb alone sets both options.
            var options = new LevelTestOptions { ViewMode = view, Team = team, HasDrops = hasDrops || hasBomb, HasBomb = hasBomb };
            new SceneObject("LevelTest").Add(new LevelTesting { Options = options });
        }

        // Waits after the scope has ended, since all worlds have to run for a player to come, not
        // only this one.
        worlds.RunUntil(() => Own(index) != null, 20);
        return Own(index)!;
    }

    /// <summary>
    /// Gives null until the client has a PlayerManager with a local player, so it can be polled
    /// from the start.
    /// </summary>
    public PlayerController? Own(int index) => worlds.In(index, () => PlayerManager.IsCreated ? PlayerManager.Instance.LocalPlayer : null);

    /// <summary>What a client sees of a player, or null.</summary>
    public PlayerController? Copy(int viewer, PlayerController player) =>
        worlds.In(viewer, () => PlayerManager.IsCreated ? PlayerManager.Instance.GetPlayer(player.OwnerId) : null);

    /// <summary>Reads something in a client's world.</summary>
    public T In<T>(int index, Func<T> read) => worlds.In(index, read);

    public void RunUntil(Func<bool> condition, double seconds = 10) => worlds.RunUntil(condition, seconds);

    public void Run(double seconds) => worlds.Run(seconds);

    /// <summary>Lets a player do something for some time. The others get no input, so their own clocks stand still.</summary>
    public void Play(PlayerController player, double seconds, PlayerInput input, Action? afterFrame = null)
    {
        // A part of a frame counts as a whole one: at 60 frames a second, 0.3 s makes 18 rounds,
        // 0.01 s makes one, and 0 makes none.
        for (double time = 0; time < seconds; time += frameTime)
        {
            // Input goes in before the worlds run, so afterFrame already sees what came of it.
            using (player.World.Enter())
                player.ApplyInput(input, frameTime);
            worlds.Run(frameTime);
            afterFrame?.Invoke();
        }
    }

    public void Give(PlayerController player, WeaponId weapon)
    {
        using World.Scope scope = player.World.Enter();
        player.Weaponry.GiveWeapon(weapon, WeaponTakeMode.SetAndTake);
    }

    /// <summary>Puts a player somewhere, looking along a direction on the ground.</summary>
    public void Place(PlayerController player, Vector3 position, float yaw)
    {
        using (player.World.Enter())
            player.Transform.Position = position;
        // LookDelta is a difference: for a yaw of 180 with the body at 30 it turns by 150. Passing
        // the whole of AimAngles.X brings the view level.
        Play(player, 0.01, new PlayerInput { LookDelta = new Vector2(player.Aim.Data.AimAngles.X, yaw - player.Aim.Data.BodyAngles.Y) });
        Play(player, 0.3, new PlayerInput());
    }

    /// <summary>Turns a player's eyes to a point, within a frame.</summary>
    public void LookAt(PlayerController player, Vector3 target)
    {
        Vector3 way = target - player.Aim.AimPivot.Position;
        // Yaw is 0 along +Z and 90 along +X, hence X comes before Z.
        float yaw = float.RadiansToDegrees(MathF.Atan2(way.X, way.Z));
        float elevation = float.RadiansToDegrees(MathF.Atan2(way.Y, new Vector2(way.X, way.Z).Length()));
        // Upward is negative in AimAngles.X, and LookDelta.X is taken off it. From 10, a target 45
        // degrees up needs 55 and ends at -45.
        Play(player, 0.01, new PlayerInput { LookDelta = new Vector2(elevation + player.Aim.Data.AimAngles.X, yaw - player.Aim.Data.BodyAngles.Y) });
    }

    public void Dispose() => worlds.Dispose();

    static void BuildFloor()
    {
        var floor = new SceneObject("Floor") { Layer = Layers.Bullet };
        // The box is 1 m high, so its upper face lies at height 0.
        floor.Transform.Position = new Vector3(0, -0.5f, 0);
        floor.Add(new BoxCollider { Size = new Vector3(400, 1, 400) });
        foreach (Team team in new[] { Team.Tr, Team.Ct })
        {
            var zone = new SceneObject("Zone");
            zone.Transform.Position = new Vector3(team == Team.Tr ? -20 : 20, 1, 0);
            zone.Transform.LocalScale = new Vector3(6, 2, 6);
            zone.Add(new SpawnZone { Team = team });
        }

        var site = new SceneObject("Site");
        // Half of the height of 2.5, so the site begins at the floor.
        site.Transform.Position = new Vector3(0, 1.25f, 0);
        site.Transform.LocalScale = new Vector3(8, 2.5f, 8);
        site.Add(new BombSite { Type = BombSiteId.A });
    }
}
