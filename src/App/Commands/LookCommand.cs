/*
 * Draws a built level from eye height in one of three manners. --from with --to gives a single
 * view and goes before the others; --lives gives a sheet of spawn points for each side; otherwise
 * Ways finds routes over a WalkMap and Views picks the eyes and targets along them. The local Look
 * moves the one camera and takes each picture, and sheets hold nine pictures in three columns. The
 * public Views gives callers the same eyes and targets without drawing.
 */
using System.Globalization;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Draws a level through players' eyes: one view, or walks from both starts along all ways.</summary>
static class LookCommand
{
    const float EyeHeight = 1.62f;
    const int Columns = 3;
    const int PicturesOfSheet = 9;

    public static readonly Command Command = new(
        "look",
        "look LEVEL --out FOLDER [--from X,Y,Z] [--to X,Y,Z] [--lives MODE] [--size 640x360] [--steps 4]",
        "draws what players see on all ways through a level, every few steps; or one view; or the first of each life in a mode",
        Run);

    static Task<int> Run(Options options)
    {
        // Checked before the folder is made, so a wrong name leaves nothing behind.
        if (options.Plain.Count != 1 || !LevelObjects.Names.Contains(options.Plain[0]))
            throw new UsageException($"Name one level: {string.Join(", ", LevelObjects.Names)}.");
        string folder = options.Text("out") ?? throw new UsageException("--out names the folder for the pictures.");
        Directory.CreateDirectory(folder);
        string level = options.Plain[0];
        var (width, height) = ShotCommand.ParseSize(options.Text("size", "640x360"));

        using var window = new GameWindow("Zandrove", width, height, visible: false);
        using var world = new World(new WorldOptions { Log = new ConsoleLog() });
        world.Drawing.Resize(width, height);
        using World.Scope scope = world.Enter();
        string? mode = options.Text("lives");
        // The mode is null without --lives. With --from as well, the level is still built for that
        // mode, but just the one view is drawn.
        LevelObjects.Build(level, mode: mode);
        Camera eyes = new SceneObject("Eyes").Add(new Camera { FieldOfView = 60 });
        world.Step(1 / 60f);

        Picture Look(Vector3 from, Vector3 to)
        {
            eyes.Transform.Position = from;
            eyes.Transform.LookAt(to);
            return window.StepToPicture(world, 1 / 60f);
        }

        // A life looks along its own forward axis, +Z turned by its rotation, from eye height
        // above its position.
        Picture Begin(SpawnPoint life)
        {
            Vector3 eye = life.Position + new Vector3(0, EyeHeight, 0);
            return Look(eye, eye + Vector3.Transform(Vector3.UnitZ, life.Rotation));
        }

        if (options.Text("from") is { } from)
        {
            // --to is needed only together with --from; alone it has no effect.
            Vector3 to = ReadPlace(options.Text("to") ?? throw new UsageException("--to names the place to look at."));
            File.WriteAllBytes(Path.Combine(folder, $"{level}.png"), Look(ReadPlace(from), to).ToPng());
            return Task.FromResult(0);
        }

        if (mode != null)
        {
            var lives = new SpawnPointSelector();
            // The first nine points of each side at most, in the selector's order, on one sheet
            // for each side.
            foreach (Team side in (Team[])[Team.Tr, Team.Ct])
                File.WriteAllBytes(Path.Combine(folder, $"{level}-{mode}-{side}.png"), PictureSheet.LayOut([.. lives.PointsOf(side).Take(PicturesOfSheet).Select(Begin)], Columns).ToPng());
            return Task.FromResult(0);
        }

        foreach (var (name, way) in Ways(world, LevelFile.Read(level)))
        {
            List<Picture> pictures = [.. Views(way, options.Number("steps", 4)).Select(view => Look(view.Eye, view.Target))];
            // 20 pictures make sheets of 9, 9 and 2, numbered 0, 1 and 2. Spaces in the file's
            // name become hyphens.
            foreach (var (sheet, number) in pictures.Chunk(PicturesOfSheet).Select((p, i) => (p, i)))
                File.WriteAllBytes(Path.Combine(folder, $"{level}-{name}-{number}.png".Replace(' ', '-')), PictureSheet.LayOut(sheet, Columns).ToPng());
            Console.WriteLine($"{name}: {pictures.Count} pictures");
        }

        return Task.FromResult(0);
    }

    /// <summary>Where players look on all ways, every few metres.</summary>
    public static IEnumerable<(Vector3 Eye, Vector3 Target)> Views(World world, string level, double metres) =>
        Ways(world, LevelFile.Read(level)).SelectMany(way => Views(way.Way, metres));

    static IEnumerable<(Vector3 Eye, Vector3 Target)> Views(List<Vector3> way, double metres)
    {
        // Turns metres into a number of places along the way, cut to a whole number, and takes
        // neighbouring places as one cell apart.
        for (int i = 0; i < way.Count; i += (int)(metres / WalkMap.CellSize))
        {
            // The gaze follows the way over eight places, which smooths its corners. Near the end
            // the stretch stays the last eight: of 30 places, number 10 looks from 10 towards 18,
            // but number 28 takes the direction from 21 to 29. A way of fewer than nine places
            // uses its whole length.
            Vector3 ahead = way[Math.Min(i + 8, way.Count - 1)] - way[Math.Max(0, Math.Min(i, way.Count - 9))];
            Vector3 eye = way[i] + new Vector3(0, EyeHeight, 0);
            // Half the slope, so that eyes tilt less than the ground: a rise of 2 metres ahead
            // lifts the target by 1.
            yield return (eye, eye + (ahead with { Y = ahead.Y * 0.5f }));
        }
    }

    /// <summary>From each side's start through each way to the middle of its site; without sites, to all places where somebody comes back.</summary>
    static IEnumerable<(string Name, List<Vector3> Way)> Ways(World world, LevelFile level)
    {
        // One opening zone for each team, the first in the file. The level must have at least one,
        // since the map starts from it.
        SpawnZoneEntry[] starts = [.. level.SpawnZones.Where(z => z.Opening).DistinctBy(z => z.Team)];
        var map = new WalkMap(world, starts[0].Centre);
        foreach (SpawnZoneEntry start in starts)
        {
            int first = map.Nearest(start.Centre);
            // A way leads over its own centre to the bomb site with the same Site, which must
            // exist. Without ways, the goals are the other teams' later spawn zones, named by
            // their number; there Over and End are the same place.
            var goals = level.Ways.Length > 0
                ? level.Ways.Select(w => (w.Name, Over: w.Centre, End: level.BombSites.First(s => s.Site == w.Site).Centre))
                : level.SpawnZones.Where(z => !z.Opening && z.Team != start.Team).Select((z, i) => (Name: $"{i}", Over: z.Centre, End: z.Centre));
            foreach (var (name, over, end) in goals)
            {
                int gate = map.Nearest(over), goal = map.Nearest(end);
                // Two searches joined at the gate force the route through the named way; a single
                // search to the goal could take another one.
                List<int> way = [.. map.FindWay(first, p => p == gate), .. map.FindWay(gate, p => p == goal)];
                // The map works with indices; callers get the positions.
                yield return ($"{start.Team} {name}", [.. way.Select(p => map.Places[p])]);
            }
        }
    }

    static Vector3 ReadPlace(string text)
    {
        // NaN marks a part that isn't a number, so the one test below refuses "1,x,3" as well as
        // "1,2".
        float[] numbers = [.. text.Split(',').Select(n => float.TryParse(n, CultureInfo.InvariantCulture, out float value) ? value : float.NaN)];
        return numbers.Length == 3 && !numbers.Any(float.IsNaN)
            ? new Vector3(numbers)
            : throw new UsageException($"A place is three numbers such as 1,1.6,-20, not \"{text}\".");
    }
}
