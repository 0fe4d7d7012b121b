using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Commands;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;

namespace Quorvane.Zandrove.App.Checks;

/// <summary>
/// Whether a level is drawn whole: many views out of players' eyes, with and without what walls hide. What somebody sees and
/// <see cref="SightCommand"/> didn't would be a hole.
/// </summary>
static class LevelViews
{
    const int Views = 200;
    const int Width = 256, Height = 144;

    /// <summary>A colour that differs by less is the same.</summary>
    const int Tolerance = 8;

    /// <summary>A slit between two walls may show a little more than it did from half a metre aside.</summary>
    const int LeastPixels = 8;

    /// <summary>Players also stand between the places of the map.</summary>
    const float Aside = WalkMap.CellSize / 2;

    static readonly System.Collections.Immutable.ImmutableArray<float> EyeHeights = [1.62f, 1.62f, 1.05f, 2.7f];   // standing, standing, crouching, jumping

    [DataCheck]
    public static IEnumerable<string> FindProblems() => FindProblems([.. LevelObjects.Names.Order()]);

    public static IEnumerable<string> FindProblems(string[] levels)
    {
        using var window = new GameWindow("Zandrove", Width, Height, visible: false);
        return [.. levels.Select(level => FindProblem(window, level)).OfType<string>()];
    }

    static string? FindProblem(GameWindow window, string level)
    {
        using var world = new World();
        world.Drawing.Resize(Width, Height);
        using World.Scope scope = world.Enter();
        LevelObjects.Build(level);
        if (world.Drawing.Level is not { KnowsSight: true })
            return $"{level}: nobody has looked around in it since its mesh was built, and all of it is drawn. Run \"./run sight {level}\".";
        if (world.FindComponent<LevelFlames>() is { } flames)
            world.DestroyNow(flames.Owner);   // no two pictures of a fire are alike
        Transform eyes = new SceneObject("Eyes").Add(new Camera()).Transform;
        world.Step(1 / 60f);
        SpawnZone start = world.FindComponent<SpawnZone>()!;
        IReadOnlyList<Vector3> places = new WalkMap(world, start.Transform.Position - new Vector3(0, start.Transform.Scale.Y / 2, 0)).Places;

        var random = new WorldRandom(5);
        int spoilt = 0, worst = 0;
        string where = "";
        for (int view = 0; view < Views; view++)
        {
            Vector3 eye = places[random.Range(0, places.Count)] + new Vector3(random.Range(-Aside, Aside), EyeHeights[view % EyeHeights.Length], random.Range(-Aside, Aside));
            float yaw = random.Range(0f, 360f);
            eyes.SetPose(eye, Rotations.FromAngles(random.Range(-10f, 10f), yaw));
            int differing = CountDifferences(Draw(leaveOut: true), Draw(leaveOut: false));
            if (differing < LeastPixels)
                continue;
            spoilt++;
            if (differing <= worst)
                continue;
            worst = differing;
            where = FormattableString.Invariant($"{eye.X:0.0},{eye.Y:0.0},{eye.Z:0.0} towards {yaw:0}°");
        }

        return spoilt == 0 ? null : $"{level}: something is missing in {spoilt} of {Views} views, most at {where}. No eye of \"./run sight\" looked there, or none near enough.";

        Picture Draw(bool leaveOut)
        {
            world.Drawing.LeavesOutHidden = leaveOut;
            return window.StepToPicture(world, 1 / 60f);
        }
    }

    static int CountDifferences(Picture a, Picture b)
    {
        int count = 0;
        for (int i = 0; i < a.Pixels.Length; i += 4)
        {
            bool isSame = Math.Abs(a.Pixels[i] - b.Pixels[i]) <= Tolerance
                && Math.Abs(a.Pixels[i + 1] - b.Pixels[i + 1]) <= Tolerance && Math.Abs(a.Pixels[i + 2] - b.Pixels[i + 2]) <= Tolerance;
            count += isSame ? 0 : 1;
        }

        return count;
    }
}
