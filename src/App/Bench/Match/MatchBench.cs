using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.App.Bench.Match;

/// <summary>The figures of a running match. Each area adds its own measurement to <see cref="Areas"/>.</summary>
static class MatchBench
{
    const int Players = 10;

    /// <summary>Until every pooled body has been out, with all the snapshots that it keeps.</summary>
    const double SecondsToSettle = 60;

    internal static readonly GameMode LongMatch = SimulatedMode.Find(GameModeNames.Deathmatch).Mode
        .With(static (DeathmatchSettings rules) => rules with { DeathMatchDuration = 200 });

    static readonly Action<FigureReport>[] Areas =
    [
        EntryBench.Measure,   // first, since players' first match meets a cold program too
        MeasureClients,
        WeaponBench.Measure,
        FightBench.Measure,
        EffectsBench.Measure,
        HudBench.Measure,
    ];

    public static Task Measure(FigureReport report)
    {
        foreach (Action<FigureReport> measure in Areas)
            measure(report);
        return Task.CompletedTask;
    }

    /// <summary>What a whole client costs while ten players fight, without drawing.</summary>
    static void MeasureClients(FigureReport report)
    {
        const double measuredSeconds = 30;
        using var match = new SimulatedMatch(LongMatch, seed: 1, [.. Enumerable.Range(0, Players).Select(ClientPlan.Calm)]);
        while (!IsRunning(match))
            Require(match.Step());
        double end = match.Seconds + SecondsToSettle;
        while (match.Seconds < end)
            Require(match.Step());

        var times = new double[Players];
        var allocated = new List<long>();
        int frames = 0;
        for (end = match.Seconds + measuredSeconds; match.Seconds < end; frames++)
        {
            Require(match.Step((client, step) =>
            {
                TimeSpan start = Environment.CpuUsage.TotalTime;
                long before = GC.GetAllocatedBytesForCurrentThread();
                step();
                allocated.Add(GC.GetAllocatedBytesForCurrentThread() - before);
                times[client] += (Environment.CpuUsage.TotalTime - start).TotalMilliseconds;
            }));
        }

        report.AtMost("the busiest of ten clients in a fight", times.Max() / frames, "ms/frame", 2);
        report.AtMost("allocated in the median frame", allocated.Order().ElementAt(allocated.Count / 2), "bytes", 0);
        report.Note("allocated in 99 of 100 frames", allocated.Order().ElementAt(allocated.Count * 99 / 100), "bytes");
    }

    internal static bool IsRunning(SimulatedMatch match)
    {
        using World.Scope scope = match.WorldOf(0).Enter();
        return GameController.Instance?.CurrentStateId == GameStateId.Running;
    }

    internal static void Require(string? fault)
    {
        if (fault != null)
            throw new InvalidOperationException(fault);
    }
}
