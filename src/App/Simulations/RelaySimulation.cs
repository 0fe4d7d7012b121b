/*
 * Tries many seeds side by side on half of the processors, each with a random room or a load of
 * damaged messages, and prints one problem with the command that repeats it.
 */
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RelayServer.Simulation;

namespace Quorvane.Zandrove.App.Simulations;

/// <summary>Random rooms over bad lines; with <c>--fuzz</c>, ten million damaged messages against relay and client.</summary>
static class RelaySimulation
{
    const int FuzzRuns = 100;
    const int FuzzMessages = 100_000;

    public static Task<int> RunAsync(Options options)
    {
        bool isFuzz = options.Has("fuzz");
        // A given seed means one run unless --runs says otherwise, so the printed command repeats
        // just the run that failed.
        int runs = options.Count("runs", options.Has("seed") ? 1 : isFuzz ? FuzzRuns : 100);
        int first = options.Whole("seed", 1);
        string? problem = null;
        Parallel.For(first, first + runs, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, (seed, state) =>
        {
            string? found = isFuzz ? MessageFuzz.Run(seed, FuzzMessages) : RoomSimulation.Run(seed, NullLogger.Instance).Problem;
            if (found == null)
                return;
            // Stop only keeps further seeds from starting. Others already under way may still find
            // something, and the exchange below keeps whichever problem was stored first.
            state.Stop();
            Interlocked.CompareExchange(ref problem, $"Seed {seed}: {found}\nRepeat it with: ./run simulate relay {(isFuzz ? "--fuzz " : "")}--seed {seed}", null);
        });
        Console.WriteLine(problem ?? (isFuzz
            ? $"{(long)runs * FuzzMessages:N0} damaged messages: nothing failed, and nobody else noticed."
            : $"{runs} rooms: everybody agreed on every table, every object and the order of all calls."));
        return Task.FromResult(problem == null ? 0 : 1);
    }
}
