using Quorvane.Zandrove.App.Simulations;
using Quorvane.Zandrove.App.Simulations.Attack;
using Quorvane.Zandrove.App.Simulations.Masters;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.App.Simulations.Meetings;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Long runs of what the tests do briefly: random sessions, mutated messages, killed servers.</summary>
static class SimulateCommand
{
    public static readonly Command Command = new(
        "simulate",
        "simulate [SUBJECT] [--runs N] [--seed N] [--threads N] [--mode MODE] [--calm] [--cheat] [--players N] [--bad-lines] [--whole] [--fuzz] [--seconds N] [--level NAME] [--minutes N] [--server FILE] [--out FILE]",
        "runs many random sessions and stops at the first that goes wrong; without a subject it lists them",
        RunAsync);

    /// <summary>Each simulation returns 0 when all of its runs went well. A failure prints the seed that repeats it.</summary>
    static readonly (string Subject, Func<Options, Task<int>> Run)[] Simulations =
    [
        ("relay", RelaySimulation.RunAsync),
        ("crash", ServerCrashes.RunAsync),
        ("players", PlayersSimulation.RunAsync),
        ("match", MatchSimulation.RunAsync),
        ("series", MatchSeries.RunAsync),
        ("rewards", RewardSimulation.RunAsync),
        ("bots", BotFigures.RunAsync),
        ("rounds", RoundFigures.RunAsync),
        ("masters", MasterKills.RunAsync),
        ("meetings", MeetingSimulation.RunAsync),
        ("endings", EndingSimulation.RunAsync),
        ("attack", AttackSimulation.RunAsync),
        ("escapes", EscapeSimulation.RunAsync),
        ("traffic", TrafficRecording.RunAsync),
    ];

    static async Task<int> RunAsync(Options options)
    {
        string subjects = string.Join(", ", Simulations.Select(s => s.Subject));
        if (options.Plain.Count != 1)
            throw new UsageException($"Name one subject: {subjects}.");

        var simulation = Array.Find(Simulations, s => s.Subject == options.Plain[0]);
        return simulation.Run == null
            ? throw new UsageException($"There is no subject \"{options.Plain[0]}\". There are: {subjects}.")
            : await simulation.Run(options);
    }
}
