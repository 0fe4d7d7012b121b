using System.Diagnostics;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Bench.Match;

/// <summary>What weapons in hands cost, without drawing.</summary>
static class WeaponBench
{
    const int Players = 10;
    const int WarmUpFrames = 300;
    const int Frames = 1500;
    const float FrameTime = 1f / 60;

    /// <summary>One of each family.</summary>
    static readonly WeaponId[] Carried = [WeaponId.AKR, WeaponId.G22, WeaponId.P90, WeaponId.AWM, WeaponId.SM1014];

    public static void Measure(FigureReport report)
    {
        // The machine may be busy with something else for a moment, so the best of some runs counts.
        double without = double.MaxValue;
        double with = double.MaxValue;
        long bytes = 0;
        for (int run = 0; run < 4; run++)
        {
            without = Math.Min(without, FrameCost(armed: false, out _));
            with = Math.Min(with, FrameCost(armed: true, out bytes));
        }

        report.Note("ten players without weapons", without, "ms/frame");
        report.AtMost("ten weapons in hand, more than without", with - without, "ms/frame", 0.6);
        report.AtMost("allocated in the median frame with weapons", bytes, "bytes", 0);
        report.AtMost("taking a weapon out of the pool", TakeCost(), "ms", 0.05);
    }

    /// <summary>Milliseconds of the median frame while all of them run about, reload and change weapons.</summary>
    static double FrameCost(bool armed, out long bytes)
    {
        using var world = new World(new WorldOptions());
        using World.Scope scope = world.Enter();
        if (armed)
            WeaponManager.Instance.Initialize(WeaponResources.LoadAllWeaponParameters(), Players);
        var floor = new SceneObject("Floor") { Layer = Layers.Bullet };
        floor.Transform.Position = new Vector3(0, -0.5f, 0);
        floor.Add(new BoxCollider { Size = new Vector3(400, 1, 400) });
        PlayerController[] players = [.. Enumerable.Range(0, Players).Select(Build)];

        var times = new double[Frames];
        var allocated = new long[Frames];
        for (int frame = -WarmUpFrames; frame < Frames; frame++)
        {
            if (armed && frame % 240 == 0)
            {
                for (int i = 0; i < players.Length; i++)
                {
                    players[i].Weaponry.GiveWeapon(Carried[(i + ((frame + WarmUpFrames) / 240)) % Carried.Length], WeaponTakeMode.SetAndTake);
                    ((GunController)players[i].Weaponry.CurrentWeapon!).MagazineAmmo = 1;   // so that there is something to reload
                }
            }

            long start = Stopwatch.GetTimestamp();
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int i = 0; i < players.Length; i++)
                players[i].ApplyInput(new PlayerInput { MoveY = 1, LookDelta = new Vector2(0, 1), Reload = armed && frame % 240 == 90 }, FrameTime);
            world.Step(FrameTime);
            if (frame < 0)
                continue;
            allocated[frame] = GC.GetAllocatedBytesForCurrentThread() - before;
            times[frame] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        Array.Sort(times);
        Array.Sort(allocated);
        bytes = allocated[Frames / 2];
        return times[Frames / 2];
    }

    static PlayerController Build(int number)
    {
        PlayerController player = PlayerTemplate.Build();
        player.Transform.Position = new Vector3(number * 8, 0, 0);
        player.SetUp(
            PlayerTemplate.PlaceModel(Assets.Load<Model>("models/characters/ct_trooper.glb"), "Character", Layers.Default),
            PlayerTemplate.PlaceModel(Assets.Load<Model>("models/arms/ct.glb"), "Arms", Layers.FirstPerson));
        player.Initialize(Team.Ct);
        player.SetCharacterVisible(true);
        return player;
    }

    static double TakeCost()
    {
        const int rounds = 200;
        using var world = new World(new WorldOptions());
        using World.Scope scope = world.Enter();
        WeaponManager manager = WeaponManager.Instance;
        manager.Initialize(WeaponResources.LoadAllWeaponParameters(), 1);
        var times = new List<double>();
        for (int i = 0; i < rounds; i++)
        {
            foreach (WeaponId id in WeaponResources.AllWeaponIds)
            {
                long start = Stopwatch.GetTimestamp();
                WeaponController weapon = manager.Get(id, 0);
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                manager.Return(weapon);
            }
        }

        return times.Order().ElementAt(times.Count * 99 / 100);
    }
}
