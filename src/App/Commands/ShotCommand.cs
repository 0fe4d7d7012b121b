/*
 * Steps a scene in a hidden window at a fixed frame time and writes one picture, or a strip of
 * them, as PNG. Run loads the scene, gives it a camera if it has none, plays the clicks and only
 * then counts the frames of --time. PictureSheet joins what was taken on the way. The exit code is
 * 1 if anything logged an error, even though the file is written.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Spawning;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Draws a scene into a picture file, the same one for the same words every time.</summary>
static class ShotCommand
{
    /// <summary>
    /// Steps follow this and not the clock, so a slow machine draws the same frames as a fast one.
    /// </summary>
    const float FrameTime = 1f / 60;

    public static readonly Command Command = new(
        "shot",
        "shot SCENE --out FILE.png [--size 1280x720] [--click X,Y/X,Y] [--time 2] [--every SECONDS]",
        "draws a scene after some seconds; --click clicks points of the picture first, --every makes a strip on the way",
        Run);

    static Task<int> Run(Options options)
    {
        AppScenes.Register();
        string known = string.Join(", ", Scenes.Names);
        if (options.Plain.Count != 1 || !Scenes.IsRegistered(options.Plain[0]))
            throw new UsageException($"Name one scene: {known}.");
        string file = options.Text("out") ?? throw new UsageException("--out names the picture's file.");
        var (width, height) = ParseSize(options.Text("size", "1280x720"));
        double time = options.Number("time", 2);
        double every = options.Number("every", 0);

        var log = new ConsoleLog();
        using var window = new GameWindow("Zandrove", width, height, visible: false);
        using var world = new World(new WorldOptions { Log = log });
        world.Drawing.Resize(width, height);
        world.Scenes.LoadNow(options.Plain[0]);
        LookFromStart(world);
        // Frames spent on clicks come on top of --time: 32 for each point.
        if (options.Text("click") is { } points)
            Click(world, points);

        var pictures = new List<Picture>();
        // Never fewer than one, since the sheet takes its size from the first picture. Two seconds
        // make 120 frames.
        int frames = Math.Max(1, (int)Math.Round(time / FrameTime));
        // Without --every the distance is the whole run, which leaves only the last frame. With
        // 0.5 it is 30, so a run of 120 frames gives four pictures.
        int framesBetween = every > 0 ? Math.Max(1, (int)Math.Round(every / FrameTime)) : frames;
        for (int frame = 1; frame <= frames; frame++)
        {
            // The last frame is taken even if it is off the beat: 100 frames at a distance of 30
            // give 30, 60, 90 and 100.
            if (frame == frames || frame % framesBetween == 0)
                pictures.Add(window.StepToPicture(world, FrameTime));
            else
                world.Step(FrameTime);
        }

        // As many columns as pictures: a single row, in the order of time.
        File.WriteAllBytes(file, PictureSheet.LayOut(pictures, columns: pictures.Count).ToPng());
        return Task.FromResult(log.Errors == 0 ? 0 : 1);
    }

    /// <summary>A level by itself has no camera: it is seen as the first player sees it who comes.</summary>
    static void LookFromStart(World world)
    {
        const float centreToEyes = 0.7f;
        // A scene with a camera keeps its own view, and one without a spawn zone is left as it is.
        if (!world.Drawing.Cameras.IsEmpty || world.FindComponent<SpawnZone>() is not { } start)
            return;
        using World.Scope scope = world.Enter();
        new SceneObject("Eyes").Add(new Camera()).Transform.SetPose(start.Transform.Position + new Vector3(0, centreToEyes, 0), start.Transform.Rotation);
    }

    /// <summary>Points are pixels from the upper left corner, as picture viewers show them. Before each, what moves comes to rest.</summary>
    static void Click(World world, string points)
    {
        const int settling = 30;
        var input = new ScriptedInput();
        world.Input.Source = input;
        foreach (string point in points.Split('/'))
        {
            string[] parts = point.Split(',');
            if (parts.Length != 2 || !int.TryParse(parts[0], out int x) || !int.TryParse(parts[1], out int y))
                throw new UsageException($"--click takes points such as 640,360/20,40, not \"{points}\".");
            // Input counts y from the bottom, the words from the top: 40 in a picture 720 high
            // becomes 680.
            input.MousePosition = new Vector2(x, world.Drawing.Height - y);
            for (int frame = 0; frame < settling; frame++)
                world.Step(FrameTime);
            // Press and release each get a frame of their own, so that the scene sees the button
            // down before it is up.
            input.Press();
            world.Step(FrameTime);
            input.Release();
            world.Step(FrameTime);
        }
    }

    public static (int Width, int Height) ParseSize(string text)
    {
        string[] parts = text.Split('x');
        // Only a small x separates the numbers, and both must lie between 1 and 8192.
        if (parts.Length == 2 && int.TryParse(parts[0], out int width) && int.TryParse(parts[1], out int height)
            && width is > 0 and <= 8192 && height is > 0 and <= 8192)
        {
            return (width, height);
        }

        throw new UsageException($"--size takes a width and a height such as 1280x720, not \"{text}\".");
    }
}
