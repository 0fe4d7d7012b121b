using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Bench.Match;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>
/// What players get to see, and how soon: the pictures of one client while ten players fight in each level, at 1280×720, with all
/// that belongs to a match. Where there is no graphics card, the processor draws them.
/// </summary>
static class SensesBench
{
    const int Players = 10;

    /// <summary>Of 600, four decided what 99 of 100 take: one more fight beside a wall, and a level missed its goal.</summary>
    const int Frames = 1500;

    const int SettlingFrames = 120;

    /// <summary>
    /// The player's frames run in rows, and the first two of each aren't counted. The pixels before the first were filled while the other
    /// clients had their turn, which no player gets for nothing. The second fills its own after nine other worlds went through the
    /// processor's caches, which no player has to pay for: it takes a fifth longer than all that follow.
    /// </summary>
    const int FramesInRow = 6, FirstCounted = 2;

    const float FrameTime = 1f / 60;

    public static Task Measure(FigureReport report)
    {
        MeasureStart(report);
        GameScenes.Register();
        FightRehearsal.Run(NullLogger.Instance);   // as before each player's first match
        using var window = new GameWindow("Zandrove", 1280, 720, visible: false);
        MeasureEmptyFrame(report, window);
        foreach (string level in LevelObjects.Names)
            MeasureFight(report, window, level);
        MeasureStage(report, window);
        report.NoteLoadOfMachine();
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
        report.AtMost("memory with the level", figures[2], "MB", 300);
    }

    /// <summary>What the window itself costs: clearing, showing, and the desktop's copy.</summary>
    static void MeasureEmptyFrame(FigureReport report, GameWindow window)
    {
        using var world = new World();
        var times = new FrameTimes();
        for (int frame = -20; frame < 200; frame++)
            times.Measure(() => window.Step(world, FrameTime), isCounted: frame >= 0);
        report.Note("an empty frame", times.Clock(0.5), "ms");
        report.Note("  processor time of all threads", times.Processor, "ms");
    }

    static void MeasureFight(FigureReport report, GameWindow window, string level)
    {
        using var match = new SimulatedMatch(MatchBench.LongMatch, seed: 1, [.. Enumerable.Range(0, Players).Select(ClientPlan.Calm)], level: level)
        {
            MostClockError = 0.1 + (FramesInRow * FrameTime),   // the player whose frames are measured waits for the next row of them
        };
        World own = match.WorldOf(0);
        var times = new FrameTimes();
        var yardstick = new FrameTimes();
        int turns = 0;
        for (int frame = -SettlingFrames; frame < Frames; frame += MatchBench.IsRunning(match) ? 1 : 0)
        {
            // The start needs it, but in a fight players get pictures and sounds that were read beside the game.
            own.Background.IsOnTheSpot = frame == -SettlingFrames;
            MatchBench.Require(match.Step((client, step) =>
            {
                if (client != 0)
                    step();
                else if (++turns % FramesInRow == 0)
                    MeasureRow(isCounted: frame >= 0);
            }));
        }

        report.AtMost($"{level}: a frame in a fight of ten", times.Clock(0.5), "ms", 10);
        report.AtMost("  99 of 100 frames take less than", times.Clock(0.99), "ms", 14);
        report.AtMost("  in yardsticks", times.Clock(0.5) / yardstick.Clock(0.5), "", 1.1);
        report.AtMost("  99 of 100 frames, against the median", times.Clock(0.99) / times.Clock(0.5), "", 1.5);
        report.Note("  a yardstick", yardstick.Clock(0.5), "ms");
        report.Note("  processor time of the main thread", times.MainThread, "ms");
        report.Note("  processor time of all threads", times.Processor, "ms");

        void MeasureRow(bool isCounted)
        {
            // What nine other clients and a server threw away since the last row. A player's own game is cleared up in one of some hundred
            // frames, see the bench of a played match.
            GC.Collect(1);
            for (int i = 0; i < FramesInRow; i++)
                times.Measure(() => window.Step(own, FrameTime), isCounted && i >= FirstCounted);
            window.ShowYardstick();   // the last pixels of the fight are filled first
            yardstick.Measure(window.ShowYardstick, isCounted);
        }
    }

    /// <summary>Ten soldiers who only stand and breathe: nothing happens that may allocate.</summary>
    static void MeasureStage(FigureReport report, GameWindow window)
    {
        using var world = new World();
        world.Scenes.LoadNow(StageScene.Name);
        Turn(window, world, 60);
        long allocated = GC.GetAllocatedBytesForCurrentThread();
        Turn(window, world, 240);
        report.AtMost("allocated for a frame", (GC.GetAllocatedBytesForCurrentThread() - allocated) / 240.0, "B", 0);
        report.AtMost("poses of ten soldiers and the arms", MeasurePoses(world), "ms", 0.15);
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
}
