/*
 * Saves one picture for every combination of size, page and language. Run checks the pages and
 * languages with Choose before it opens a window, then keeps one hidden window for each size. Draw
 * makes a new world for each picture, loads the page's scene and lets it run for the time asked.
 * The exit code is 1 if the log, which all these worlds share, has counted errors.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Draws the gallery's pages in every size and language, to find cut texts and what stands in each other's way.</summary>
static class GalleryCommand
{
    const float FrameTime = 1f / 60;

    public static readonly Command Command = new(
        "gallery",
        "gallery --out FOLDER [--pages Vote,Rewards] [--size 1280x720,1024x768,1920x1080] [--language en,ru] [--time 4]",
        "draws the pages of the gallery after some seconds, in all sizes and languages",
        Run);

    static Task<int> Run(Options options)
    {
        AppScenes.Register();
        string folder = options.Text("out") ?? throw new UsageException("--out names the folder for the pictures.");
        string[] pages = Choose(options, "pages", [.. GalleryPages.Names]);
        string[] languages = Choose(options, "language", [.. Localization.Languages]);
        // 4 seconds make 240 frames. Rounding evens out the inexact 1/60, and the lower bound of 1
        // leaves a frame to draw when the time is 0.
        int frames = Math.Max(1, (int)Math.Round(options.Number("time", 4) / FrameTime));
        Directory.CreateDirectory(folder);

        var log = new ConsoleLog();
        foreach (string size in options.Text("size", "1280x720,1024x768,1920x1080").Split(','))
        {
            var (width, height) = ShotCommand.ParseSize(size);
            using var window = new GameWindow("Zandrove", width, height, visible: false);
            foreach (string page in pages)
            {
                foreach (string language in languages)
                    File.WriteAllBytes(Path.Combine(folder, $"{page} {size} {language}.png"), Draw(window, page, language, frames, log).ToPng());
            }
        }

        return Task.FromResult(log.Errors == 0 ? 0 : 1);
    }

    /// <summary>
    /// Without the option, all values. Parts are compared exactly, so a different case or a space
    /// after a comma is refused.
    /// </summary>
    static string[] Choose(Options options, string name, string[] all)
    {
        string[] chosen = options.Text(name)?.Split(',') ?? all;
        return Array.Find(chosen, one => !all.Contains(one)) is { } unknown
            ? throw new UsageException($"--{name} takes some of {string.Join(", ", all)}, not \"{unknown}\".")
            : chosen;
    }

    static Picture Draw(GameWindow window, string page, string language, int frames, ConsoleLog log)
    {
        using var world = new World(new WorldOptions { Log = log });
        using World.Scope scope = world.Enter();
        world.Drawing.Resize(window.Width, window.Height);
        // The language is set before the scene loads, so that texts made while loading already use
        // it.
        Localization.Language = language;
        world.Scenes.LoadNow(GalleryPages.SceneOf(page));
        GalleryScene.HideMenus();
        // Starts at 1 because StepToPicture makes the last step: 239 here and one there are the
        // 240 of 4 seconds.
        for (int frame = 1; frame < frames; frame++)
            world.Step(FrameTime);
        return window.StepToPicture(world, FrameTime);
    }
}
