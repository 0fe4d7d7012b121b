using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RelayServer.Simulation;

namespace Quorvane.Zandrove.App.Simulations;

/// <summary>Random rooms over bad lines; with <c>--fuzz</c>, mutated messages against relay and client.</summary>
static class RelaySimulation
{
    public static Task<int> RunAsync(Options options)
    {
        int runs = options.Has("seed") ? 1 : options.Whole("runs", 100);
        int first = options.Whole("seed", 1);
        string? problem = null;
        Parallel.For(first, first + runs, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, (seed, state) =>
        {
            if (RoomSimulation.Run(seed, NullLogger.Instance).Problem is not { } found)
                return;
            state.Stop();
            Interlocked.CompareExchange(ref problem, $"Seed {seed}: {found}\nRepeat it with: ./run simulate relay --seed {seed}", null);
        });
        Console.WriteLine(problem ?? $"{runs} rooms: everybody agreed on every table, every object and the order of all calls.");
        return Task.FromResult(problem == null ? 0 : 1);
    }
}
