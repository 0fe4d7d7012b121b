/*
 * Finds the simulation that the first plain word names and runs it with the remaining options. The
 * table in Simulations is the one source for the list that is printed, for the options that the
 * command lets through and for the check of each subject. A new simulation therefore needs only an
 * entry there, whose Options must name every word that its run method reads.
 */
using Quorvane.Zandrove.App.Simulations;
using Quorvane.Zandrove.App.Simulations.Attack;
using Quorvane.Zandrove.App.Simulations.Masters;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.App.Simulations.Meetings;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Long runs of what the tests do briefly: random sessions, mutated messages, killed servers.</summary>
static class SimulateCommand
{
    /// <summary>
    /// The usage names no options of the subjects, so they are declared here, all in one string.
    /// Simulations can be read at this point because it is a property: a static field further down
    /// would still be null while this one is initialised.
    /// </summary>
    public static readonly Command Command = new(
        "simulate", "simulate [SUBJECT [OPTIONS]]", "runs many random sessions and stops at the first that goes wrong; without a subject it lists them", RunAsync)
    {
        UnlistedOptions = string.Join(' ', Simulations.Select(static simulation => simulation.Options)),
    };

    /// <summary>
    /// Built anew at each access, so entries must not hold state.
    /// </summary>
    static Simulation[] Simulations =>
    [
        new("match", "bots play, and all clients must agree in every frame", MatchSimulation.RunAsync)
        {
            // More than help: RunAsync checks the given options against this text, so a word
            // missing here is refused even if the simulation reads it.
            Options = "[--runs N] [--seed N] [--mode MODE] [--level NAME] [--players N] [--whole] [--calm] [--cheat] [--bad-lines] [--threads N]",
        },
        new("series", "matches in a row, and what they leave in the memory", MatchSeries.RunAsync) { Options = "[--runs N] [--seed N] [--mode MODE]" },
        new("bots", "how well bots play in each level", BotFigures.RunAsync) { Options = "[--runs N] [--seed N] [--level NAME] [--threads N]" },
        new("rounds", "which side wins rounds, and by what", RoundFigures.RunAsync) { Options = "[--runs N] [--seed N] [--level NAMES] [--threads N]" },
        new("rewards", "lines break at the end of matches, and nobody may lose what they earned", RewardSimulation.RunAsync)
        {
            Options = "[--runs N] [--seed N] [--mode MODE] [--threads N]",
        },
        new("players", "ten run about, and no copy of them may float or go through a wall", PlayersSimulation.RunAsync) { Options = "[--runs N] [--seed N]" },
        new("escapes", "players look for roofs, ways out and traps in each level", EscapeSimulation.RunAsync) { Options = "[--seed N] [--level NAME] [--minutes N]" },
        new("masters", "the master client's program is killed in each state of a match", MasterKills.RunAsync) { Options = "[--calm [--runs N]]" },
        new("meetings", "two who press start at the same moment must meet", MeetingSimulation.RunAsync) { Options = "[--runs N]" },
        new("endings", "players vote, and must meet on the level that most of them wanted", EndingSimulation.RunAsync) { Options = "[--runs N] [--seed N]" },
        new("relay", "random rooms over bad lines, or millions of damaged messages", RelaySimulation.RunAsync) { Options = "[--runs N] [--seed N] [--fuzz]" },
        new("crash", "servers are killed while players buy and trade", ServerCrashes.RunAsync) { Options = "[--runs N] [--seed N]" },
        new("attack", "honest players beside the worst clients that we can think of", AttackSimulation.RunAsync)
        {
            Options = "[--runs N] [--seed N] [--seconds N] [--server FILE]",
        },
        new("traffic", "writes down what ten players send, for the relay's bench", TrafficRecording.RunAsync) { Options = "--out FILE [--seed N]" },
    ];

    static async Task<int> RunAsync(Options options)
    {
        if (options.Plain.Count == 0)
        {
            // Subjects are padded to ten characters and the options indented by ten, so both
            // columns line up. A subject of ten letters or more would touch its summary.
            foreach (Simulation known in Simulations)
                Console.WriteLine($"{known.Subject,-10}{known.Summary}\n{"",-10}{known.Options}".TrimEnd());
            return 0;
        }

        // The name must match exactly, capitals included.
        Simulation simulation = Array.Find(Simulations, known => known.Subject == options.Plain[0])
            ?? throw new UsageException($"There is no subject \"{options.Plain[0]}\". \"./run simulate\" lists them.");
        try
        {
            // Narrows what the command lets through for all subjects to those of this one:
            // --minutes belongs to "escapes", and with "relay" it would otherwise be ignored in
            // silence. It comes before the run, so that a long one doesn't start on a mistyped
            // word.
            options.RequireKnown(simulation.Options);
        }
        catch (UsageException e)
        {
            // Still a UsageException, now with the options of the chosen subject added.
            throw new UsageException($"{e.Message} \"{simulation.Subject}\" takes {simulation.Options}.");
        }

        // The simulation's own result becomes the exit code.
        return await simulation.Run(options);
    }

    /// <summary>It returns 0 when all of its runs went well. A failure prints the seed that repeats it.</summary>
    sealed record Simulation(string Subject, string Summary, Func<Options, Task<int>> Run)
    {
        /// <summary>All that it takes: another one would change nothing without a word.</summary>
        public required string Options { get; init; }
    }
}
