using System.Diagnostics;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Controls;

namespace Quorvane.Zandrove.App.Bench.Match;

/// <summary>What the screen of a fighting player costs: reading the player's state, and painting what has changed.</summary>
static class HudBench
{
    const int Players = 10;
    const double MeasuredSeconds = 20;

    public static void Measure(FigureReport report)
    {
        using var match = new SimulatedMatch(MatchBench.LongMatch, seed: 2, [.. Enumerable.Range(0, Players).Select(ClientPlan.Calm)]);
        while (!MatchBench.IsRunning(match))
            MatchBench.Require(match.Step());
        World world = match.WorldOf(0);
        var times = new List<double>();
        var bytes = new List<long>();

        // The first seconds fill the atlas with letters and pictures.
        double begin = match.Seconds + 10, end = begin + MeasuredSeconds;
        while (match.Seconds < end)
        {
            MatchBench.Require(match.Step());
            using World.Scope scope = world.Enter();
            if (PlayerControls.Instance is not { Player: not null } controls)
                continue;
            long before = GC.GetAllocatedBytesForCurrentThread();
            long start = Stopwatch.GetTimestamp();
            controls.Hud.Update(0);
            world.Canvases.Paint();
            double time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            if (match.Seconds < begin)
                continue;
            times.Add(time);
            bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
        }

        report.AtMost("the whole HUD in a fight", times.Average(), "ms/frame", 0.5);
        report.AtMost("the HUD, allocated in the median frame", bytes.Order().ElementAt(bytes.Count / 2), "bytes", 0);
        report.Note("the HUD, allocated in 99 of 100 frames", bytes.Order().ElementAt(bytes.Count * 99 / 100), "bytes");
    }
}
