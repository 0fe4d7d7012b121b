/*
 * Times the menu in a hidden window and hands the figures to a FigureReport. Measure runs the
 * other menu benches around MeasureWorld, which loads the main scene into a world on the system's
 * clock, steps it until it answers and is seen, and then times frames in which nothing is asked of
 * it. The scenes have to be registered before MeasureWorld and PeopleBench run, as both load the
 * main scene by name.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Menu;

namespace Quorvane.Zandrove.App.Bench.Menu;

/// <summary>What the menu costs while it stands there: its world is drawn, and nothing else changes.</summary>
static class MenuBench
{
    const float FrameTime = 1f / 60;
    const int FirstFrames = 120;
    const int MeasuredFrames = 600;

    public static Task Measure(FigureReport report)
    {
        MatchAndBackBench.Measure(report);
        GameScenes.Register();
        MeasureWorld(report);
        MarketListBench.Measure(report);
        return PeopleBench.Measure(report);
    }

    static void MeasureWorld(FigureReport report)
    {
        using var window = new GameWindow("Zandrove", 1280, 720, visible: false);
        using var world = new World(new WorldOptions { RealTime = TimeProvider.System });
        // Taken before the scene loads, so that loading counts. Both waiting times go from here:
        // the second contains the first.
        double start = world.Clock.RealSeconds;
        world.Scenes.Load(SceneNames.Main);
        using (world.Enter())
        {
            while (!MainController.WhenReady().IsCompleted)
                window.Step(world, FrameTime);
            report.AtMost("from the scene's loading to a menu that answers", world.Clock.RealSeconds - start, "s", 1);
            while (MenuWorld.Instance is not { IsSeen: true })
                window.Step(world, FrameTime);
            report.Note("until its world stands", world.Clock.RealSeconds - start, "s");
        }

        var times = new FrameTimes();
        // Of these 720 frames the first 120 only warm up and are not counted.
        for (int frame = 0; frame < FirstFrames + MeasuredFrames; frame++)
            times.Measure(() => window.Step(world, FrameTime), frame >= FirstFrames);
        // These frames are stepped without FrameTimes, so that what the timing itself allocates
        // stays out. Only this thread's bytes are seen.
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        for (int frame = 0; frame < FirstFrames; frame++)
            window.Step(world, FrameTime);
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        report.AtMost("a frame, median", times.Clock(0.5), "ms", 8);
        report.Note("a frame, 99 of 100", times.Clock(0.99), "ms");
        report.Note("the main thread's share", times.MainThread, "ms");
        report.Note("all threads", times.Processor, "ms");
        report.AtMost("allocated for a frame", bytes / (double)FirstFrames, "B", 0);
    }
}
