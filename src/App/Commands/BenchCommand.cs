/*
 * Runs the chosen groups of measurements one after another and turns what they report into an exit
 * code. Run builds the table of groups, picks those named on the command line or takes them all,
 * and hands one shared FigureReport to each in turn. A misspelt name raises a UsageException,
 * which CommandLine prints together with the usage before it returns 2. Missed goals change the
 * exit code only under --strict.
 */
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

    /// <summary>
    /// Made anew for each run, because the evening's entry captures the number of matches; the
    /// other groups ignore it. Names are compared exactly, and the order here is the order of a run
    /// without names.
    /// </summary>
    static (string Name, string Summary, Func<FigureReport, Task> Measure)[] GroupsFor(int matches) =>
    [
        ("relay", "what the relay costs, and how long players wait for each other", RelayBench.Measure),
        ("ground", "worlds, objects and physics by themselves", GroundBench.Measure),
        ("services", "answers and rules of the online services, on the disk of the players' data", ServicesBench.Measure),
        ("canvas", "the interface", CanvasBench.Measure),
        ("players", "players, and how true their copies are", PlayersBench.Measure),
        ("match", "the parts of a running match", MatchBench.Measure),
        ("played", "a match as a player gets it, and its slowest frames", PlayedMatchBench.Measure),
        ("evening", "match after match: long frames, and memory that grows", report => EveningBench.Measure(report, matches)),
        ("senses", "pictures of a fight in each level, and how soon one sees and hears", SensesBench.Measure),
        ("looks", "whether players are seen, walls bore and shots dazzle", LooksBench.Measure),
        ("ui", "long lists", UiBench.Measure),
        ("menu", "the menu, and the ways through it", MenuBench.Measure),
        ("things", "an inventory as large as any can be", ThingsBench.Measure),
        ("voice", "how late mates hear each other, and what talking costs", VoiceBench.Measure),
    ];

    static Task<int> Run(Options options)
    {
        var groups = GroupsFor(options.Count("matches", MatchesOfEvening));
        // FirstOrDefault gives a tuple with a null Name when nothing fits, hence the test of Name
        // and not of the tuple itself. The names are resolved into an array here, so an unknown
        // one stops the run before anything is measured. Named groups run in the order given.
        var chosen = options.Plain.Count == 0
            ? groups
            : [.. options.Plain.Select(name => groups.FirstOrDefault(g => g.Name == name) is { Name: not null } group
                ? group
                : throw new UsageException($"There is no group \"{name}\". There are:\n{string.Join('\n', groups.Select(static g => $"  {g.Name,-10}{g.Summary}"))}"))];

        var report = new FigureReport(Console.Out);
        foreach (var (name, _, measure) in chosen)
        {
            report.BeginGroup(name);

            // Every group begins on the process's first thread, as the game does: windows belong there, and the software
            // renderer gets its memory faster.
            measure(report).GetAwaiter().GetResult();
        }

        // Without --strict the result is 0 however many goals were missed.
        return Task.FromResult(options.Has("strict") && report.Missed > 0 ? 1 : 0);
    }
}
