using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.App.Simulations;

/// <summary>
/// Players jump about in a level for hours and go on from the rarest and highest places that they have reached. Nobody may get
/// onto a roof, out of the level, or into a place without a way back.
/// </summary>
sealed class EscapeSimulation
{
    const int Players = 16;
    const float FrameTime = 1 / 30f;
    const float EpisodeSeconds = 4;

    /// <summary>Crates and stalls may be climbed; what is higher above the ground is a roof.</summary>
    const float HighestCover = 2.1f;

    /// <summary>Somebody who stands on cover is no farther than this from ground to walk on.</summary>
    const float WidestCover = 2.2f;

    readonly World world;
    readonly Random random;
    readonly Bounds bounds;
    readonly WalkMap map;
    readonly List<Jumper> jumpers = [];
    readonly Dictionary<(int X, int Y, int Z), Cell> cells = [];
    readonly List<Cell> reached = [];

    EscapeSimulation(World world, string level, int seed)
    {
        this.world = world;
        random = new Random(seed);
        LevelFile file = LevelFile.Read(level);
        bounds = file.Bounds.Box.Grown(0.3f);
        LevelObjects.Build(level, visible: false);
        for (int i = 0; i < Players; i++)
        {
            PlayerController player = PlayerTemplate.Build();
            player.SetUp(
                PlayerTemplate.PlaceModel(Assets.Load<Model>("models/characters/ct_trooper.glb"), "Character", Layers.Default),
                PlayerTemplate.PlaceModel(Assets.Load<Model>("models/arms/ct.glb"), "Arms", Layers.FirstPerson));
            player.Initialize(Team.Ct);
            foreach (Animator animator in player.Owner.GetAllBelow<Animator>(includeInactive: true))
                animator.Enabled = false;
            jumpers.Add(new Jumper { Player = player });
        }

        // Nobody climbs on others' heads here.
        int body = jumpers[0].Player.Owner.Layer;
        world.Physics.SetLayersMeet(body, body, false);
        world.Step(FrameTime);
        map = new WalkMap(world, file.SpawnZones[0].Centre);
        Reach(map.Places[0]);
    }

    public static Task<int> RunAsync(Options options)
    {
        double minutes = options.Number("minutes", 240);
        string[] levels = options.Text("level") is { } one ? [one] : [.. LevelObjects.Names.Order()];
        int failed = 0;
        Parallel.For(0, levels.Length, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i =>
        {
            using var world = new World(new WorldOptions { Name = levels[i] });
            using World.Scope scope = world.Enter();
            var simulation = new EscapeSimulation(world, levels[i], options.Whole("seed", 1));
            string[] faults = [.. simulation.Run(minutes).Distinct()];
            Console.WriteLine($"{levels[i]}: {simulation.reached.Count} places reached in {minutes} minutes, {faults.Length} faults");
            foreach (string fault in faults.Take(12))
                Console.Error.WriteLine($"  {fault}");
            Interlocked.Add(ref failed, faults.Length);
        });
        return Task.FromResult(failed == 0 ? 0 : 1);
    }

    List<string> Run(double minutes)
    {
        var faults = new List<string>();
        int frames = (int)(minutes * 60 / FrameTime / Players);
        for (int frame = 0; frame < frames; frame++)
        {
            foreach (Jumper jumper in jumpers)
            {
                if ((jumper.SecondsLeft -= FrameTime) <= 0)
                    Restart(jumper);
                Steer(jumper);
            }

            world.Step(FrameTime);
            foreach (Jumper jumper in jumpers)
                Watch(jumper, faults);
        }

        faults.AddRange(reached.Where(c => c.Visits > 1 && c.Traps > 2 && c.Traps * 2 > c.Starts).Select(c => $"players get stuck at {c.Place}"));
        return faults;
    }

    /// <summary>Somebody goes on from a place that few have reached, the higher the better.</summary>
    void Restart(Jumper jumper)
    {
        if (jumper.From is { } from)
        {
            from.Starts++;
            if (jumper.Farthest < 0.5f)
                from.Traps++;
        }

        Cell start = Enumerable.Range(0, 12).Select(_ => reached[random.Next(reached.Count)]).MinBy(c => c.Visits + (4 * c.Starts) - (c.Place.Y * 3))!;
        jumper.Player.Transform.Position = start.Place + new Vector3(0, 0.02f, 0);
        jumper.Player.Initialize(Team.Ct);
        jumper.From = start;
        jumper.Farthest = 0;
        jumper.SecondsLeft = EpisodeSeconds;
    }

    void Steer(Jumper jumper)
    {
        if ((jumper.SecondsToTurn -= FrameTime) <= 0)
        {
            jumper.SecondsToTurn = 0.3f + (random.NextSingle() * 1.2f);
            jumper.Yaw = random.NextSingle() * MathF.Tau;
        }

        jumper.Player.ApplyInput(
            new PlayerInput
            {
                MoveX = MathF.Sin(jumper.Yaw), MoveY = MathF.Cos(jumper.Yaw), Jump = random.Next(6) == 0, Crouch = random.Next(40) == 0,
            },
            FrameTime);
    }

    void Watch(Jumper jumper, List<string> faults)
    {
        Vector3 place = jumper.Player.Transform.Position;
        jumper.Farthest = MathF.Max(jumper.Farthest, Vector3.Distance(place, jumper.From!.Place));
        if (!bounds.Contains(place))
        {
            faults.Add($"somebody left the level near {Round(place)}, from {jumper.From.Place}");
            jumper.SecondsLeft = 0;
        }
        else if (jumper.Player.Movement.Body.IsGrounded)
        {
            if (Reach(place) && !map.Places.Any(p => IsCoverOn(p, place)))
            {
                faults.Add($"somebody stood on a roof at {Round(place)}, from {jumper.From.Place}");
                jumper.SecondsLeft = 0;
            }
        }
    }

    static bool IsCoverOn(Vector3 ground, Vector3 place) =>
        place.Y - ground.Y < HighestCover && Vector2.DistanceSquared(new(ground.X, ground.Z), new(place.X, place.Z)) < WidestCover * WidestCover;

    /// <summary>Counts a visit. True for the first one.</summary>
    bool Reach(Vector3 place)
    {
        var key = ((int)MathF.Floor(place.X / 0.5f), (int)MathF.Floor((place.Y + 0.05f) / 0.5f), (int)MathF.Floor(place.Z / 0.5f));
        if (cells.TryGetValue(key, out Cell? known))
        {
            known.Visits++;
            return false;
        }

        var cell = new Cell { Place = place };
        cells.Add(key, cell);
        reached.Add(cell);
        return true;
    }

    static string Round(Vector3 place) => FormattableString.Invariant($"({MathF.Round(place.X)}, {place.Y:0.0}, {MathF.Round(place.Z)})");

    sealed class Cell
    {
        public required Vector3 Place { get; init; }

        public int Visits { get; set; } = 1;

        public int Starts { get; set; }

        /// <summary>How often somebody who began here got nowhere.</summary>
        public int Traps { get; set; }
    }

    sealed class Jumper
    {
        public required PlayerController Player { get; init; }

        public Cell? From { get; set; }

        public float Farthest { get; set; }

        public float SecondsLeft { get; set; }

        public float SecondsToTurn { get; set; }

        public float Yaw { get; set; }
    }
}
