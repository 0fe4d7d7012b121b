using System.Diagnostics;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Bench.Match;

/// <summary>What the effects of ten players cost who fire at the walls before the camera.</summary>
static class EffectsBench
{
    const int Shooters = 10;
    const int FramesPerShot = 6;
    const int Frames = 60;
    const int Runs = 15;

    /// <summary>Until the smoke of the last shots has gone, or the air is full of new one.</summary>
    const int SettlingFrames = 120;

    const float FrameTime = 1f / 60;

    public static void Measure(FigureReport report)
    {
        ShootTenThousandTimes(report);
        Measure(report, null, "without drawing");
        using var window = new GameWindow("Zandrove", 1280, 720, visible: false);
        Measure(report, window, "with drawing");
    }

    /// <summary>As many as in a long match. Whatever a shot left behind would have piled up.</summary>
    static void ShootTenThousandTimes(FigureReport report)
    {
        const int shots = 10_000;
        using var world = new World(new WorldOptions());
        using World.Scope scope = world.Enter();
        Transform[] muzzles = PlaceShooters();
        var hits = new SurfaceHit[1];
        Shoot(shots);   // marks and sounds keep the memory that the first of them took
        int objects = world.FindComponents<Component>().Count;
        long memory = GC.GetTotalMemory(forceFullCollection: true);
        Shoot(shots);
        report.AtMost($"memory kept after {shots:N0} shots", (GC.GetTotalMemory(forceFullCollection: true) - memory) / 1024.0, "KB", 100);
        report.AtMost($"objects kept after {shots:N0} shots", world.FindComponents<Component>().Count - objects, "objects", 0);

        void Shoot(int count)
        {
            for (int shot = 0; shot < count; shot++)
            {
                EffectsBench.Shoot(world, muzzles[shot % Shooters], shot, hits);
                if (shot % 2 == 0)
                    world.Step(FrameTime);
            }
        }
    }

    static Transform[] PlaceShooters()
    {
        LevelObjects.Build("square");
        Camera eyes = new SceneObject("Eyes").With(new MainCamera()).Add(new Camera());
        eyes.Transform.Position = new Vector3(-3, 1.7f, 6);
        eyes.Transform.LookAt(new Vector3(4.6f, 1.5f, -4));
        EffectsBootstrap.InitializeAll(eyes, "square");
        return [.. Enumerable.Range(0, Shooters).Select(i => Place(eyes.Transform, i))];
    }

    static void Measure(FigureReport report, GameWindow? window, string how)
    {
        using var world = new World(new WorldOptions());
        using World.Scope scope = world.Enter();
        Transform[] muzzles = PlaceShooters();

        int frame = 0;
        int objects = 0;
        var hits = new SurfaceHit[1];
        var allocated = new long[Frames];
        var costs = new double[Runs];
        for (int run = -1; run < Runs; run++)
        {
            // In turns, since the machine may be busier at one time than at another. The first turn finds a cold program.
            double peace = Time(isFiring: false);
            double fight = Time(isFiring: true);
            if (run < 0)
                objects = world.FindComponents<Component>().Count;
            else
                costs[run] = fight - peace;
        }

        report.AtMost($"effects of ten players who fire at walls, {how}", Median(costs), "ms/frame", 1);
        report.AtMost($"effects, allocated in the median frame, {how}", Median(allocated), "bytes", 0);
        int shots = Runs * (SettlingFrames + Frames) * Shooters / FramesPerShot;
        report.AtMost($"objects made by {shots:N0} shots", world.FindComponents<Component>().Count - objects, "objects", 0);

        // Milliseconds for a frame in a row of them. A single one tells little: its picture may be filled and shown in the next.
        double Time(bool isFiring)
        {
            for (int i = 0; i < SettlingFrames; i++)
                Step(isFiring, isShown: false);
            FinishPicture();
            long start = Stopwatch.GetTimestamp();
            for (int i = 0; i < Frames; i++)
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                Step(isFiring, isShown: true);
                allocated[i] = GC.GetAllocatedBytesForCurrentThread() - before;
            }

            FinishPicture();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
        }

        void Step(bool isFiring, bool isShown)
        {
            frame++;
            for (int i = frame % FramesPerShot; isFiring && i < Shooters; i += FramesPerShot)
                Shoot(world, muzzles[i], frame, hits);
            if (isShown && window != null)
                window.Step(world, FrameTime);
            else
                world.Step(FrameTime);
        }

        // Reading it back waits for its last pixel.
        void FinishPicture() => window?.StepToPicture(world, FrameTime);
    }

    static T Median<T>(T[] values) => values.Order().ElementAt(values.Length / 2);

    /// <summary>In a row beside the camera, looking where it looks.</summary>
    static Transform Place(Transform eyes, int number)
    {
        Transform muzzle = new SceneObject("Muzzle").Transform;
        muzzle.SetPose(eyes.Point(new Vector3((number - 4.5f) * 0.6f, -0.3f, 2)), eyes.Rotation);
        return muzzle;
    }

    static void Shoot(World world, Transform muzzle, int frame, SurfaceHit[] hits)
    {
        Vector3 way = muzzle.Direction(Vector3.Normalize(new Vector3(MathF.Sin(frame) * 0.1f, MathF.Cos(frame * 1.7f) * 0.08f, 1)));
        MuzzleFlashEmitter.Instance.Emit(MuzzleFlashType.RifleType1, muzzle, Team.Tr, isFirstPerson: false);
        if (!world.Physics.CastRay(muzzle.Position, way, 80, out RayHit hit, (int)Layers.BulletMask))
            return;
        hits[0] = new SurfaceHit(hit.Point, hit.Normal, SurfaceTags.TypeOfTag(hit.Surface));
        SurfaceImpactsEmitter.Instance.Emit(WeaponId.AKR, hits, ViewMode.TPS);
        BulletTraceEmitter.Instance.Emit(muzzle.Position, hit.Point, BulletTraceType.Rifle, Team.Tr, isThirdPerson: true, collimatorView: false);
    }
}
