/*
 * Steps scenes frame after frame and reports what a frame costs in milliseconds and in bytes. The
 * public method registers the scenes first, since its overload loads them by name into a world of
 * its own. The first figure comes from stepping the world alone; the later ones go through one
 * hidden window that they share.
 */
using System.Diagnostics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>What the interface costs: the gallery holds more than any screen of the game.</summary>
static class CanvasBench
{
    const int Runs = 10;
    const int Frames = 50;

    public static Task Measure(FigureReport report)
    {
        GameScenes.Register();
        Scenes.Register("Empty canvas", _ => { });

        var (stepped, _) = Measure("Gallery", (world, seconds) => world.Step(seconds));
        report.AtMost("a still screen, without drawing", stepped, "ms", 0.5);

        // Where the processor draws, these depend on what else the machine does.
        using var window = new GameWindow("Zandrove", visible: false);
        var (empty, _) = Measure("Empty canvas", window.Step);
        var (still, stillBytes) = Measure("Gallery", window.Step);
        var (moving, movingBytes) = Measure("Gallery", (world, seconds) =>
        {
            // Written ahead of the step, so that the picture made in this step has the new number
            // to show. It runs from 0 to 29.
            world.Find("Rounds")!.Require<Text>().Write(world.Clock.Frame % 30);
            window.Step(world, seconds);
        });
        report.Note("an empty picture", empty, "ms");
        report.Note("a still screen", still, "ms");
        report.Note("a screen on which a number runs", moving, "ms");
        report.AtMost("a still screen, memory taken", stillBytes, "B/frame", 0);
        report.AtMost("a screen on which a number runs, memory taken", movingBytes, "B/frame", 0);
        return Task.CompletedTask;
    }

    /// <summary>Other programs disturb single runs: the quickest of several tells what the work costs.</summary>
    static (double Milliseconds, double Bytes) Measure(string scene, Action<World, float> step)
    {
        using var world = new World();
        world.Scenes.LoadNow(scene);
        using World.Scope scope = world.Enter();
        // These 500 frames are thrown away: compiling and first-time allocations would otherwise
        // be in the figures.
        for (int run = 0; run < Runs; run++)
            Time();

        double best = double.MaxValue;
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int run = 0; run < Runs; run++)
            best = Math.Min(best, Time());
        // The time is that of the quickest run, but the bytes are averaged over all 500 counted
        // frames: a single allocation of 100 bytes gives 0.2, which misses a goal of 0.
        return (best, (GC.GetAllocatedBytesForCurrentThread() - before) / (double)(Runs * Frames));

        double Time()
        {
            long start = Stopwatch.GetTimestamp();
            for (int i = 0; i < Frames; i++)
                step(world, 1f / 60);
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
        }
    }
}
