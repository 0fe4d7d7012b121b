/*
 * Runs several game worlds that are connected over a simulated line, and measures two things.
 * MeasureCost uses ten worlds and takes processor time, allocations and the size of a serialized
 * state. MeasureCopy uses two worlds, once without loss and once with it, and compares a player
 * with the copy that the other world shows of him. Both first run for some seconds uncounted, so
 * that joining isn't measured.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.TestLevel;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.App.Bench.Players;

/// <summary>What players cost, and how true their copies are.</summary>
static class PlayersBench
{
    /// <summary>Both clients together have a delay of 80 ms, 20 ms more or less, and lose 3 %.</summary>
    static readonly LineQuality Usual = new(0.03, 0.05, 0.015);

    public static Task Measure(FigureReport report)
    {
        MeasureCost(report);
        MeasureCopy(report, Usual with { Loss = 0 }, "without loss");
        MeasureCopy(report, Usual, "with 3 % loss");
        return Task.CompletedTask;
    }

    static void MeasureCost(FigureReport report)
    {
        const double warmUp = 12;
        const double measured = 30;
        using var worlds = new PlayerWorlds(10, Usual);
        worlds.Run(warmUp);

        TimeSpan time = default;
        var allocated = new List<long>(10_000);
        int frames = 0;
        var writer = new NetWriter();
        long bytes = 0;
        int updates = 0;
        PlayerController other = worlds.LocalPlayer(1);
        worlds.Run(
            measured,
            () =>
            {
                // Each frame is counted, but only every fourth is serialized. This happens outside
                // the timed steps, so its cost isn't in their figures. The writer is cleared each
                // time, so its length is that of one state.
                if (++frames % 4 != 0)
                    return;
                using World.Scope scope = worlds[1].Enter();
                writer.Clear();
                other.BuildSnapshot().Serialize(writer);
                bytes += writer.Length;
                updates++;
            },
            (world, seconds) =>
            {
                // Processor time of the whole process: work on other threads counts, waiting
                // doesn't.
                TimeSpan start = Environment.CpuUsage.TotalTime;
                long before = GC.GetAllocatedBytesForCurrentThread();
                world.Step(seconds);
                // The difference is taken before Add runs, so a list that grows doesn't show up in
                // it.
                allocated.Add(GC.GetAllocatedBytesForCurrentThread() - before);
                time += Environment.CpuUsage.TotalTime - start;
            });
        report.AtMost("ten players, nine of them played back", time.TotalMilliseconds / frames, "ms/frame", 1);

        // A landing is an event: who hears of it may allocate.
        report.AtMost("allocated in 99 of 100 frames", allocated.Order().ElementAt(allocated.Count * 99 / 100), "bytes/frame", 0);
        report.AtMost("a player's state", bytes / (double)updates, "bytes", 230);
    }

    static void MeasureCopy(FigureReport report, LineQuality line, string name)
    {
        const double seconds = 120;
        using var worlds = new PlayerWorlds(2, line, seed: 3);
        worlds.Run(8);
        PlayerController own = worlds.LocalPlayer(0);
        PlayerController copy = worlds.Copy(1, 0);
        CharacterPlayer playback = copy.Require<CharacterPlayer>();

        var path = new List<(float Time, Vector3 Position)>();
        var errors = new List<float>();
        Vector3 last = copy.Transform.Position;
        int jumps = 0;
        worlds.Run(seconds, () =>
        {
            path.Add((own.SimulationTime, own.Transform.Position));
            // The copy is shown late on purpose. It is compared with where the player was at the
            // moment being shown, so the delay itself isn't an error.
            float shown = playback.PlaybackTime - playback.Settings.Delay;
            Vector3 now = copy.Transform.Position;
            // Counted before the return below, so that jumps are also seen in frames without a
            // comparison.
            if (Vector3.Distance(now, last) > 0.2f)
                jumps++;
            last = now;
            // The first recorded point later than the moment shown. At 0 the moment lies before
            // the record, at path.Count no later point exists yet; neither has two points to go
            // between.
            int next = path.FindLastIndex(p => p.Time <= shown) + 1;
            if (next == 0 || next == path.Count)
                return;
            var (a, b) = (path[next - 1], path[next]);
            // With points at 2.00 s and 2.02 s and 2.005 s shown, the true place is a quarter of
            // the way. The later point is strictly later, so the divisor isn't zero.
            errors.Add(Vector3.Distance(now, Vector3.Lerp(a.Position, b.Position, (shown - a.Time) / (b.Time - a.Time))));
        });
        report.AtLeast($"frames in which a copy is within 5 cm, {name}", errors.Count(e => e <= 0.05f) * 100.0 / errors.Count, "%", 99);
        // 120 seconds are two minutes, so with loss up to 20 jumps pass, and without loss none.
        report.AtMost($"steps of a copy above 20 cm, {name}", jumps / (seconds / 60), "a minute", line.Loss == 0 ? 0 : 10);
        report.Note($"median distance, {name}", errors.Order().ElementAt(errors.Count / 2) * 100, "cm");
        report.Note($"greatest distance, {name}", errors.Max() * 100, "cm");
    }
}
