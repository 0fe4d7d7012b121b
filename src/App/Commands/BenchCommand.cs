using Quorvane.Zandrove.App.Bench;
using Quorvane.Zandrove.App.Bench.Evening;
using Quorvane.Zandrove.App.Bench.Looks;
using Quorvane.Zandrove.App.Bench.Match;
using Quorvane.Zandrove.App.Bench.Menu;
using Quorvane.Zandrove.App.Bench.Players;
using Quorvane.Zandrove.App.Bench.Relay;
using Quorvane.Zandrove.App.Bench.Voice;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Measures and prints one line for each figure. With <c>--strict</c>, a missed goal is a failure.</summary>
static class BenchCommand
{
    /// <summary>One on each level. Whoever has twenty minutes asks for twenty.</summary>
    const int MatchesOfEvening = 5;

    public static readonly Command Command = new(
        "bench",
        "bench [GROUP] [--strict] [--matches N]",
        "measures the game's speed and compares it with its goals; a group that it doesn't know makes it list them",
        Run);

    static (string Name, Func<FigureReport, Task> Measure)[] GroupsFor(int matches) =>
    [
        ("relay", RelayBench.Measure),
        ("ground", GroundBench.Measure),
        ("services", ServicesBench.Measure),
        ("canvas", CanvasBench.Measure),
        ("players", PlayersBench.Measure),
        ("match", MatchBench.Measure),
        ("played", PlayedMatchBench.Measure),
        ("evening", report => EveningBench.Measure(report, matches)),
        ("senses", SensesBench.Measure),
        ("looks", LooksBench.Measure),
        ("ui", UiBench.Measure),
        ("menu", MenuBench.Measure),
        ("things", ThingsBench.Measure),
        ("voice", VoiceBench.Measure),
    ];

    static Task<int> Run(Options options)
    {
        var groups = GroupsFor(options.Count("matches", MatchesOfEvening));
        var chosen = options.Plain.Count == 0
            ? groups
            : [.. options.Plain.Select(name => groups.FirstOrDefault(g => g.Name == name) is { Name: not null } group
                ? group
                : throw new UsageException($"There is no group \"{name}\". There are: {string.Join(", ", groups.Select(g => g.Name))}."))];

        var report = new FigureReport(Console.Out);
        foreach (var (name, measure) in chosen)
        {
            report.BeginGroup(name);

            // Every group begins on the process's first thread, as the game does: windows belong there, and the software
            // renderer gets its memory faster.
            measure(report).GetAwaiter().GetResult();
        }

        return Task.FromResult(options.Has("strict") && report.Missed > 0 ? 1 : 0);
    }
}
