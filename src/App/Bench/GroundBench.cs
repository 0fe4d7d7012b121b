/*
 * Builds worlds out of plain test components and reports what they cost per frame, ray or move.
 * The parts run one after the other, and each makes its own worlds, so that the objects of one
 * don't burden the next. A part enters its world before it makes objects, because these are
 * created without naming a world. Rays and moves are measured on boxes and again on meshes of the
 * same level, which is drawn from a fixed seed. Times are seconds of processor time, of which the
 * smallest of several rounds counts.
 */
using System.Diagnostics;
using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Quorvane.Engine;
using World = Quorvane.Engine.World;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>What worlds, objects and physics cost by themselves, before any game runs in them.</summary>
static class GroundBench
{
    const int Rays = 20_000;
    const int Moves = 20_000;

    public static Task Measure(FigureReport report)
    {
        MeasureObjects(report);
        MeasureAllocation(report);
        MeasureRays(report, ofMeshes: false, "boxes");
        MeasureRays(report, ofMeshes: true, "meshes");
        MeasureMover(report, ofMeshes: false, "boxes", 15);
        MeasureMover(report, ofMeshes: true, "meshes", 50);
        MeasureWorlds(report);
        return Task.CompletedTask;
    }

    static void MeasureObjects(FigureReport report)
    {
        using var world = new World();
        using World.Scope scope = world.Enter();
        for (int i = 0; i < 1000; i++)
            AddWanderer(new Vector3(i % 40, 0, i / 40));
        // A round is 100 frames, so 0.01 s for the best one becomes 0.1 ms a frame. There is no
        // separate warm-up: the first rounds are slower, and the minimum drops them.
        report.AtMost("1,000 moving objects with 4 components each", BestOf(30, () => Step(world, 100)) / 100 * 1e3, "ms/frame", 0.15);
    }

    static void MeasureAllocation(FigureReport report)
    {
        using var world = new World();
        using World.Scope scope = world.Enter();
        new SceneObject("level").Add(new LevelCollider { Solids = Level(ofMeshes: false) });
        for (int i = 0; i < 100; i++)
            AddWanderer(new Vector3(i % 10, 0, i / 10));
        for (int i = 0; i < 10; i++)
        {
            var player = new SceneObject("player");
            player.Transform.Position = new Vector3(i * 4, 3, 0);
            player.With(new CharacterMover()).Add(new Walker());
        }

        // All stay inside it: a frame in which somebody enters a zone isn't a steady one.
        var zone = new SceneObject("zone");
        zone.Add(new BoxCollider { IsTrigger = true, Size = new Vector3(200) });

        // Compiled code and growing buffers belong to the first frames. Without these 2,000 they
        // would count against a goal of zero bytes.
        Step(world, 2000);
        // Counts this thread only: what other threads allocate doesn't show in the figure.
        long before = GC.GetAllocatedBytesForCurrentThread();
        Step(world, 10_000);
        report.AtMost("allocated in 10,000 frames with 10 players", GC.GetAllocatedBytesForCurrentThread() - before, "bytes", 0);
    }

    static void MeasureRays(FigureReport report, bool ofMeshes, string level)
    {
        using var world = new World();
        using World.Scope scope = world.Enter();
        LevelSolids solid = Level(ofMeshes);
        new SceneObject("level").Add(new LevelCollider { Solids = solid });
        Physics physics = world.Physics;
        DynamicTree bare = BareTree(solid);
        // Drawn once and used for both sides, so that the two times differ by the engine's share
        // and not by the rays.
        var (origins, directions) = RandomRays();

        // In turns, so that other work on the machine slows both alike.
        double engineTime = double.MaxValue;
        double bareTime = double.MaxValue;
        for (int round = 0; round < 12; round++)
        {
            engineTime = Math.Min(engineTime, Time(() =>
            {
                for (int i = 0; i < Rays; i++)
                    physics.CastRay(origins[i], directions[i], 100, out _);
            }));
            bareTime = Math.Min(bareTime, Time(() =>
            {
                for (int i = 0; i < Rays; i++)
                    bare.RayCast(origins[i], directions[i], 100, null, null, out _, out _, out _);
            }));
        }

        report.Note($"ray of 100 m on {level}", engineTime / Rays * 1e6, "µs");
        report.Note($"ray of 100 m on {level}, bare Jitter2", bareTime / Rays * 1e6, "µs");
        // With 1.2 µs through the engine and 1 µs without it, this is 120 % and meets the goal.
        report.AtMost($"rays on {level}, compared with bare Jitter2", engineTime / bareTime * 100, "%", 125);
    }

    static void MeasureMover(FigureReport report, bool ofMeshes, string level, double goal)
    {
        using var world = new World();
        using World.Scope scope = world.Enter();
        new SceneObject("level").Add(new LevelCollider { Solids = Level(ofMeshes) });
        var player = new SceneObject("player");
        player.Transform.Position = new Vector3(0, 4, 0);
        CharacterMover mover = player.Add(new CharacterMover());
        var random = new WorldRandom(4);
        Vector3 way = default;
        // The only step of this world. From here on the mover is called directly, so the figure
        // holds moves and no other work of a frame.
        world.Step(1 / 60f);

        double time = BestOf(5, () =>
        {
            for (int i = 0; i < Moves; i++)
            {
                // A new heading every 60 moves, each of 5/60 m: a walk of 5 m/s at sixty frames a
                // second. The random numbers run on from round to round, so the five rounds take
                // different ways.
                if (i % 60 == 0)
                    way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, random.Range(0f, 360f))) * (5 / 60f);
                mover.Move(way - new Vector3(0, 0.01f, 0));
                // Starts again elsewhere, so that one corner in which the character is stuck
                // doesn't decide the figure. A height of 4 is above the tallest box, 3.2; at 0.01
                // a move, 400 moves bring it down to the ground.
                if (i % 600 == 0)
                    player.Transform.Position = new Vector3(random.Range(-40f, 40f), 4, random.Range(-40f, 40f));
            }
        });
        report.AtMost($"a move of the character on {level}", time / Moves * 1e6, "µs", goal);
    }

    static void MeasureWorlds(FigureReport report)
    {
        // Taken before the host exists, so that the difference at the end holds what host and
        // worlds have started. The later count asks for a new Process, since one object keeps the
        // list of threads it has read.
        int threads = Process.GetCurrentProcess().Threads.Count;
        using var host = new HeadlessHost();
        for (int i = 0; i < 100; i++)
        {
            World world = host.Add(new WorldOptions { Seed = (ulong)i });
            using World.Scope scope = world.Enter();
            var ground = new SceneObject("ground");
            ground.Add(new BoxCollider { Size = new Vector3(50, 2, 50) });
            var player = new SceneObject("player");
            player.Transform.Position = new Vector3(0, 2, 0);
            player.With(new CharacterMover()).Add(new Walker());
        }

        // The division takes Run(1) as sixty frames. The result is for all 100 worlds together:
        // 0.06 s would be 1 ms a frame.
        report.Note("100 worlds with a walking player each", BestOf(10, () => host.Run(1)) / 60 * 1e3, "ms/frame");
        report.AtMost("threads that 100 worlds start", Process.GetCurrentProcess().Threads.Count - threads, "threads", 8);
    }

    static void Step(World world, int frames)
    {
        for (int i = 0; i < frames; i++)
            world.Step(1 / 60f);
    }

    static void AddWanderer(Vector3 position)
    {
        var item = new SceneObject("wanderer");
        item.Transform.Position = position;
        item.With(new Drift()).With(new Spin()).With(new Counter()).Add(new Watcher());
    }

    /// <summary>A square of ground tiles with 1,100 boxes on it, as crowded as the busiest levels.</summary>
    static LevelSolids Level(bool ofMeshes)
    {
        // Both kinds of level draw the same numbers in the same order, so boxes and meshes have
        // the same shapes in the same places. An extra draw for only one kind would end that.
        var random = new WorldRandom(1);
        var boxes = new List<LevelBox>();
        var meshes = new List<LevelMesh>();
        // 24 by 24 tiles of 5 m reach from -60 to 60. They are 0.5 thick with their center at
        // -0.25, which puts the surface at height 0, where the boxes stand.
        for (int x = -12; x < 12; x++)
        {
            for (int z = -12; z < 12; z++)
                Add(new Vector3((x + 0.5f) * 5, -0.25f, (z + 0.5f) * 5), new Vector3(5, 0.5f, 5), 0);
        }

        for (int i = 0; i < 1100; i++)
        {
            var size = new Vector3(random.Range(0.3f, 3f), random.Range(0.2f, 3.2f), random.Range(0.3f, 3f));
            Add(new Vector3(random.Range(-58f, 58f), size.Y / 2, random.Range(-58f, 58f)), size, random.Range(0f, 360f));
        }

        return new LevelSolids(boxes, meshes);

        void Add(Vector3 center, Vector3 size, float yaw)
        {
            Quaternion rotation = Rotations.FromAngles(0, yaw);
            if (ofMeshes)
                meshes.Add(new LevelMesh(BoxMesh(center, size, rotation), "Concrete"));
            else
                boxes.Add(new LevelBox(center, size, rotation, "Concrete"));
        }
    }

    /// <summary>
    /// Corners come out already turned and moved into place, so whoever uses the mesh must not
    /// apply center and rotation again.
    /// </summary>
    static CollisionMesh BoxMesh(Vector3 center, Vector3 size, Quaternion rotation)
    {
        Span<Vector3> corners = stackalloc Vector3[8];
        // The three lowest bits of the index choose the side on x, y and z: 5 is 101 in binary, so
        // that corner is at high x, low y and high z.
        for (int i = 0; i < 8; i++)
            corners[i] = center + Vector3.Transform((new Vector3(i & 1, (i >> 1) & 1, (i >> 2) & 1) - new Vector3(0.5f)) * size, rotation);
        // Two triangles a side, wound so that their normals point outwards. The first two use
        // corners 0 to 3, the side at low z. Changing the order of the corners above would break
        // these indices.
        return new CollisionMesh(corners, [
            0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 1, 5, 0, 5, 4,
            2, 6, 7, 2, 7, 3, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5]);
    }

    /// <summary>The same level as the physics library has it without the engine.</summary>
    static DynamicTree BareTree(LevelSolids level)
    {
        var simulation = new Jitter2.World();
        foreach (LevelBox box in level.Boxes)
        {
            Jitter2.Dynamics.RigidBody body = simulation.CreateRigidBody();
            body.MotionType = MotionType.Static;
            body.AddShape(new BoxShape(box.Size), MassInertiaUpdateMode.Preserve);
            body.Position = box.Center;
            body.Orientation = box.Rotation;
        }

        foreach (LevelMesh mesh in level.Meshes)
        {
            Jitter2.Dynamics.RigidBody body = simulation.CreateRigidBody();
            body.MotionType = MotionType.Static;
            // The corners are in world coordinates, so this body stays at the origin, unlike those
            // of the boxes.
            TriangleMesh triangles = TriangleMesh.Create(mesh.Mesh.Corners, mesh.Mesh.Triangles);
            body.AddShapes(TriangleShape.CreateAllShapes(triangles), MassInertiaUpdateMode.Preserve);
        }

        // Only after the last body is in, so that the comparison is with a tree put in good order.
        // The simulation itself isn't stepped: rays need no more than the tree.
        simulation.DynamicTree.Optimize();
        return simulation.DynamicTree;
    }

    static (Vector3[] Origins, Vector3[] Directions) RandomRays()
    {
        var random = new WorldRandom(2);
        var origins = new Vector3[Rays];
        var directions = new Vector3[Rays];
        for (int i = 0; i < Rays; i++)
        {
            origins[i] = new Vector3(random.Range(-55f, 55f), random.Range(1f, 3f), random.Range(-55f, 55f));
            // Flattened before it is normalized, so that most rays run nearly level through the
            // crowd of boxes: (0.6, 0.8, 0) becomes about (0.99, 0.13, 0).
            directions[i] = Vector3.Normalize(random.Direction() * new Vector3(1, 0.1f, 1));
        }

        return (origins, directions);
    }

    /// <summary>Seconds of the fastest round: what the code needs, without what else the machine did.</summary>
    static double BestOf(int rounds, Action work)
    {
        double best = double.MaxValue;
        for (int i = 0; i < rounds; i++)
            best = Math.Min(best, Time(work));
        return best;
    }

    /// <summary>Processor time, since waiting for a turn on a busy machine says nothing about the code.</summary>
    static double Time(Action work)
    {
        // Covers all threads of the process, so work that is spread over several of them counts in
        // full.
        TimeSpan start = Environment.CpuUsage.TotalTime;
        work();
        return (Environment.CpuUsage.TotalTime - start).TotalSeconds;
    }

    sealed class Drift : Component
    {
        float time;

        public override void Update(float seconds)
        {
            time += seconds;
            // Forth during one second and back during the next, so the object stays within about a
            // meter of its start however long the world runs.
            Transform.LocalPosition += new Vector3(time % 2 < 1 ? seconds : -seconds, 0, 0);
        }
    }

    sealed class Spin : Component
    {
        static readonly Quaternion Turn = Rotations.FromAngles(0, 3);

        /// <summary>
        /// A fixed 3 degrees a frame whatever the seconds, so a full turn takes 120 frames.
        /// </summary>
        public override void Update(float seconds) => Transform.LocalRotation *= Turn;
    }

    sealed class Counter : Component
    {
        public int Steps { get; private set; }

        public override void Update(float seconds) => Steps++;
    }

    sealed class Watcher : Component
    {
        public Vector3 Seen { get; private set; }

        /// <summary>
        /// Runs after the updates of the frame, so it reads a transform that has just been changed.
        /// </summary>
        public override void LateUpdate(float seconds) => Seen = Transform.Position;
    }

    sealed class Walker : Component
    {
        CharacterMover mover = null!;
        float time;

        public override void Start() => mover = Require<CharacterMover>();

        public override void Update(float seconds)
        {
            time += seconds;
            // The direction turns with time, which makes a circle of 4 m radius in about 6.3 s
            // where nothing is in the way. The steady pull downwards presses the character to the
            // ground.
            mover.Move(new Vector3(MathF.Cos(time) * 4, -4, MathF.Sin(time) * 4) * seconds);
        }
    }
}
