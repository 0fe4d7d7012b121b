using System.Numerics;
using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.TestLevel;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Bench.Match;

/// <summary>Shots, hits and fallen bodies.</summary>
static class FightBench
{
    const int Players = 10;
    const float FrameTime = 1 / 60f;

    /// <summary>In two seconds, nobody steps behind a wall.</summary>
    const int FramesInPlace = 120;

    public static void Measure(FigureReport report)
    {
        MeasureFire(report);
        MeasureWalls(report);
        MeasureBodies(report);
    }

    /// <summary>Everybody runs about and aims at somebody, first in peace, then firing all the time, at walls and at each other.</summary>
    static void MeasureFire(FigureReport report)
    {
        using var worlds = new PlayerWorlds(Players, new LineQuality(0.03, 0.05, 0.015));
        worlds.Run(12);
        for (int i = 0; i < Players; i++)
        {
            using World.Scope scope = worlds[i].Enter();
            worlds[i].FindComponents<RandomWalker>()[0].Enabled = false;
            new SceneObject("Gunner").Add(new Gunner());
            worlds.LocalPlayer(i).Weaponry.GiveWeapon(WeaponId.AKR, WeaponTakeMode.SetAndTake);
        }

        worlds.Run(3);
        Cost peace = Run(worlds, isFiring: false);
        Cost fight = Run(worlds, isFiring: true);
        report.AtMost("ten players who fire all the time", fight.Milliseconds - peace.Milliseconds, "ms/frame", 0.5);
        report.AtMost("memory for a bullet, on each client", (fight.Bytes - peace.Bytes) * fight.Frames / fight.Bullets, "bytes", 2048);

        // So far all bullets ended in walls: everybody stood where the sides begin.
        Cost hits = Run(worlds, isFiring: true, areInSight: true);
        report.Note("bullets that hit somebody in sight", 100.0 * hits.Hits / hits.Bullets, "%");
        report.Note("  ten players who fire at each other", hits.Milliseconds - peace.Milliseconds, "ms/frame");
        report.Note("  memory for a hit and what follows from it", (hits.Bytes - fight.Bytes) * hits.Frames / hits.Hits, "bytes");
    }

    static Cost Run(PlayerWorlds worlds, bool isFiring, bool areInSight = false)
    {
        const double seconds = 30;
        var guns = new GunController?[Players];
        var shots = new int[Players];
        int bullets = 0;
        for (int i = 0; i < Players; i++)
            worlds[i].FindComponents<Gunner>()[0].IsFiring = isFiring;
        var counter = new HitCounter();
        using (worlds[0].Enter())
            HitManager.Instance.AddListener(counter);
        TimeSpan time = default;
        long bytes = 0;
        int frames = 0;
        worlds.Run(
            seconds,
            () =>
            {
                if (areInSight && frames % FramesInPlace == 0)
                    PlaceInSight(worlds);
                for (int i = 0; i < Players; i++)
                {
                    using World.Scope scope = worlds[i].Enter();
                    if (PlayerManager.Instance.LocalPlayer is { } player)
                        Load(player.Weaponry, i);
                    foreach (Quorvane.Relay.RelayPlayer hurt in RelayNetwork.Client.Room!.Players)
                        hurt.SetHealth(PlayerPropertiesExtensions.MostHealth);
                }
            },
            (world, frame) =>
            {
                TimeSpan start = Environment.CpuUsage.TotalTime;
                long allocated = GC.GetAllocatedBytesForCurrentThread();
                world.Step(frame);
                bytes += GC.GetAllocatedBytesForCurrentThread() - allocated;
                time += Environment.CpuUsage.TotalTime - start;
                frames++;
            });
        using (worlds[0].Enter())
            HitManager.Instance.RemoveListener(counter);
        return new Cost(time.TotalMilliseconds / frames, bytes / (double)frames, frames, bullets, counter.Count);

        // Counts the shots, too. Who was hit in the head comes back with nothing but a knife.
        void Load(WeaponryController weaponry, int i)
        {
            if (weaponry.CurrentWeapon is not GunController gun)
            {
                weaponry.GiveWeapon(WeaponId.AKR, WeaponTakeMode.SetAndTake);
                return;
            }

            if (gun == guns[i])
                bullets += Math.Max(0, gun.ShotCount - shots[i]);   // a gun out of the pool begins anew
            (guns[i], shots[i]) = (gun, gun.ShotCount);
            gun.MagazineAmmo = 30;
        }
    }

    /// <summary>Two rows across the square.</summary>
    static void PlaceInSight(PlayerWorlds worlds)
    {
        int defenders = 0, attackers = 0;
        for (int i = 0; i < Players; i++)
        {
            using World.Scope scope = worlds[i].Enter();
            if (PlayerManager.Instance.LocalPlayer is not { } player)
                continue;
            bool isDefender = player.Team == Team.Ct;
            int place = isDefender ? defenders++ : attackers++;
            player.Transform.Position = new Vector3(isDefender ? -4 : 7, 0.02f, -7.5f - (place * 0.75f));
        }
    }

    static void MeasureWalls(FigureReport report)
    {
        const int shots = 20_000;
        using var world = new World(new WorldOptions());
        using World.Scope scope = world.Enter();
        LevelObjects.Build("square", visible: false);
        for (int i = 0; i < 3; i++)
        {
            var wall = new SceneObject("Wall") { Layer = Layers.Bullet };
            wall.Transform.Position = new Vector3(0, 50, 4 + i);
            wall.Add(new BoxCollider { Size = new Vector3(4, 4, 0.03f), Surface = SurfaceTags.TagOf(SurfaceType.ThinWood) });
        }

        var caster = new HitCaster(world.Physics);
        GunParameters gun = (GunParameters)WeaponResources.LoadParameters(WeaponId.AKR);
        var bullet = new HitParameters(gun.PenetrationPower, gun.ArmorPenetration, gun.Impulse, gun.Damage);
        int holes = 0;
        Shoot();
        TimeSpan start = Environment.CpuUsage.TotalTime;
        Shoot();
        report.AtMost("a shot through three walls", (Environment.CpuUsage.TotalTime - start).TotalMilliseconds / shots, "ms", 0.05);
        if (holes != 6)
            throw new InvalidOperationException($"The bullet left {holes} holes in three walls.");

        void Shoot()
        {
            for (int i = 0; i < shots; i++)
                holes = caster.CastHit(new Vector3(0, 50, 0), new Vector3(0, 0, 1), bullet, null).SurfaceHits.Count;
        }
    }

    static void MeasureBodies(FigureReport report)
    {
        const int bodies = 8;
        const int rounds = 16;

        // So many falls pass until all code is compiled for good. Measured with them, half of the time was the compiler's.
        const int roundsBefore = 6;
        using var world = new World(new WorldOptions());
        using World.Scope scope = world.Enter();
        LevelObjects.Build("square", visible: false);
        Layers.SetUp(world.Physics);
        var characters = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
        RagdollManager manager = RagdollManager.Instance;
        manager.CreatePools(characters, ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/tr.json"), bodies);
        string skin = characters.Skins[0];
        BipedMap soldier = PlayerTemplate.PlaceModel(CharacterKeys.LoadCharacterModels(characters)[skin], "Soldier", Layers.Default);
        var hit = new HitData { Direction = Vector3.UnitZ, WeaponId = WeaponId.AKR, Hits = [new HitboxHit(default, default, 95, 100, 80, BoneId.Spine2, false)] };

        TimeSpan spawning = default;
        TimeSpan falling = default;
        int frames = 0;
        for (int round = 0; round < rounds; round++)
        {
            TimeSpan start = Environment.CpuUsage.TotalTime;
            for (int i = 0; i < bodies; i++)
            {
                soldier.Transform.Position = new Vector3((i * 1.5f) - 5, 0.05f, -9);   // clear of what stands in the middle
                manager.Simulate(new RagdollSpawnInfo(i + 1, Team.Ct, skin, soldier, new Vector3(0, 0, 3)), hit);
            }

            spawning += Environment.CpuUsage.TotalTime - start;
            start = Environment.CpuUsage.TotalTime;
            for (float time = 0; time < 1; time += FrameTime)
            {
                world.Step(FrameTime);
                frames++;
            }

            if (round < roundsBefore)
                (spawning, frames) = (default, 0);
            else
                falling += Environment.CpuUsage.TotalTime - start;
            for (float time = 0; time < 2.5f; time += FrameTime)
                world.Step(FrameTime);
        }

        report.AtMost("eight bodies that fall", falling.TotalMilliseconds / frames, "ms/frame", 1.2);
        report.Note("a body that begins to fall", spawning.TotalMilliseconds / (bodies * (rounds - roundsBefore)), "ms");
    }

    sealed record Cost(double Milliseconds, double Bytes, int Frames, int Bullets, int Hits);

    /// <summary>Steps to and fro, stands still in between, and keeps the sight on the nearest enemy.</summary>
    sealed class Gunner : Component
    {
        public bool IsFiring { get; set; }

        public override void Update(float seconds)
        {
            if (PlayerManager.Instance.LocalPlayer is not { } player)
                return;
            Vector3? target = null;
            foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
            {
                Vector3 way = other.Transform.Position - player.Transform.Position;
                if (other.Team != player.Team && (target == null || way.LengthSquared() < target.Value.LengthSquared()))
                    target = way;
            }

            Vector3 wanted = (target ?? Vector3.UnitZ) - new Vector3(0, 0.4f, 0);   // from the eyes to the chest
            float yaw = float.RadiansToDegrees(MathF.Atan2(wanted.X, wanted.Z));
            float elevation = float.RadiansToDegrees(MathF.Atan2(wanted.Y, new Vector2(wanted.X, wanted.Z).Length()));
            elevation -= player.Weaponry.CurrentWeapon!.GetCrosshairSpread().RecoilAngle;   // knows the gun's climb
            AimData aim = player.Aim.Data;
            player.ApplyInput(
                new PlayerInput
                {
                    MoveX = Math.Clamp(MathF.Sin(player.SimulationTime) * 3, -2, 2) - Math.Clamp(MathF.Sin(player.SimulationTime) * 3, -1, 1),
                    Fire = IsFiring,
                    LookDelta = new Vector2(elevation + aim.AimAngles.X, Rotations.WrapDegrees(yaw - aim.BodyAngles.Y)),
                },
                seconds);
        }
    }

    sealed class HitCounter : HitListener
    {
        public int Count { get; private set; }

        public void OnHitEvent(HitEventArgs hit) => Count++;
    }
}
