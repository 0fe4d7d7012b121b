using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>
/// What a player's machine has to do for one picture: a level with ten soldiers, arms and HUD at 1280×720, drawn by
/// software when the machine has no graphics card.
/// </summary>
static class SensesBench
{
    const int Frames = 240;
    const float FrameTime = 1f / 60;

    public static Task Measure(FigureReport report)
    {
        MeasureStart(report);
        GameScenes.Register();
        using var window = new GameWindow("Zandrove", 1280, 720, visible: false);
        using var world = new World();
        world.Drawing.Quality = new DrawingQuality { Antialiasing = 0 };
        world.Scenes.LoadNow("Stage");

        Turn(window, world, 60);
        TimeSpan processor = Process.GetCurrentProcess().TotalProcessorTime;
        double mainThread = SecondsOfThisThread();
        long start = Stopwatch.GetTimestamp();
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        Turn(window, world, Frames);
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        double seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        processor = Process.GetCurrentProcess().TotalProcessorTime - processor;

        report.AtLeast("frames a second without antialiasing", Frames / seconds, "1/s", 60);
        report.Note("  processor time for a frame, main thread", (SecondsOfThisThread() - mainThread) * 1000 / Frames, "ms");
        report.Note("  processor time for a frame, all threads", processor.TotalMilliseconds / Frames, "ms");
        report.AtMost("allocated for a frame", allocated / (double)Frames, "B", 0);
        report.AtMost("poses of ten soldiers and the arms", MeasurePoses(world), "ms", 0.15);

        world.Drawing.Quality = new DrawingQuality { Antialiasing = 4 };
        Turn(window, world, 20);
        start = Stopwatch.GetTimestamp();
        Turn(window, world, Frames / 4);
        report.Note("frames a second with 4 samples", Frames / 4 / Stopwatch.GetElapsedTime(start).TotalSeconds, "1/s");
        report.Note("load of the machine over the last minute", LoadOfMachine(), "processes");
        return Task.CompletedTask;
    }

    /// <summary>In a process of its own, because only that one starts.</summary>
    static void MeasureStart(FigureReport report)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(SensesBench).Assembly.Location, "start-up"]) { RedirectStandardOutput = true };
        using Process process = Process.Start(start)!;
        string line = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        double[] figures = [.. line.Split(' ').Select(f => double.Parse(f, CultureInfo.InvariantCulture))];
        report.AtMost("loading picture after the start", figures[0], "s", 0.6);
        report.AtMost("level after the start", figures[1], "s", 2);
        report.AtMost("memory with the level", figures[2], "MB", 250);
    }

    /// <summary>Looks once around the square, so that every part of it counts.</summary>
    static void Turn(GameWindow window, World world, int frames)
    {
        Transform head = world.Find("Head")!.Transform;
        for (int i = 0; i < frames; i++)
        {
            float angle = i * MathF.Tau / frames;
            head.Position = new Vector3(MathF.Sin(angle) * 7, 1.65f, MathF.Cos(angle) * 7);
            head.LookAt(new Vector3(-MathF.Sin(angle + 0.6f) * 4, 1.2f, -MathF.Cos(angle + 0.6f) * 4));
            window.Step(world, FrameTime);
        }
    }

    static double MeasurePoses(World world)
    {
        using World.Scope scope = world.Enter();
        List<Animator> animators = world.FindComponents<Animator>();
        double best = double.MaxValue;
        for (int run = 0; run < 50; run++)
        {
            long start = Stopwatch.GetTimestamp();
            foreach (Animator animator in animators)
                animator.Evaluate(FrameTime);
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        return best;
    }

    /// <summary>What this thread really computed. On a busy machine it tells more than the clock.</summary>
    static double SecondsOfThisThread() => File.Exists("/proc/thread-self/schedstat")
        ? double.Parse(File.ReadAllText("/proc/thread-self/schedstat").Split(' ')[0], CultureInfo.InvariantCulture) / 1e9
        : 0;

    static double LoadOfMachine() => File.Exists("/proc/loadavg")
        ? double.Parse(File.ReadAllText("/proc/loadavg").Split(' ')[0], CultureInfo.InvariantCulture)
        : 0;
}
