/*
 * Times start-up by drawing one frame of a text-only scene and then one frame of the requested
 * scene, in a hidden window and a single world. Both times are read after the frame's step and
 * count from the moment the system started the process, so the second includes the first.
 */
using System.Diagnostics;
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Shows a loading picture, then a level, and prints when each stood, counted from the start of the process.</summary>
static class StartUpCommand
{
    public static readonly Command Command = new(
        "start-up",
        "start-up [SCENE]",
        "prints the seconds until a loading picture and until a scene, and the memory in MB",
        Run);

    static Task<int> Run(Options options)
    {
        using Process process = Process.GetCurrentProcess();
        DateTime start = process.StartTime;
        GameScenes.Register();
        Scenes.Register("Loading", _ =>
        {
            var canvas = new SceneObject("Canvas");
            canvas.Add(new Canvas());
            canvas.AddText("Text", Rectangle.Fill(), "Loading…", TextStyles.Title, null, Corner.Center);
        });

        using var window = new GameWindow("Zandrove", 1280, 720, visible: false);
        using var world = new World();
        world.Drawing.Quality = new DrawingQuality { Antialiasing = 0 };
        world.Scenes.LoadNow("Loading");
        window.Step(world, 1f / 60);
        double loading = (DateTime.Now - start).TotalSeconds;

        world.Scenes.LoadNow(options.Plain.Count > 0 ? options.Plain[0] : StageScene.Name);
        window.Step(world, 1f / 60);
        double scene = (DateTime.Now - start).TotalSeconds;
        // Process keeps figures that it has read. Refresh drops them, so that the working set is
        // the one with the scene loaded.
        process.Refresh();
        // The invariant culture keeps a point in the decimals on every machine. 250,000,000 bytes
        // are printed as 250.
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{loading:0.00} {scene:0.00} {process.WorkingSet64 / 1e6:0}"));
        return Task.FromResult(0);
    }
}
