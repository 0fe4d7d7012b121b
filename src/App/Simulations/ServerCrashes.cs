/*
 * Spreads the wanted number of kills over several servers, which run side by side on half of the
 * processors, and adds up the requests they confirmed. The first problem stored is printed and
 * makes the exit code 1.
 */
using Quorvane.Backend.Simulation;

namespace Quorvane.Zandrove.App.Simulations;

/// <summary>Kills servers at random moments: every other one during purchases, exchanges and transfers, the rest while players trade.</summary>
static class ServerCrashes
{
    const int KillsOfOneServer = 25;

    public static async Task<int> RunAsync(Options options)
    {
        int runs = options.Count("runs", 100);
        int first = options.Whole("seed", 1);
        int confirmed = 0;
        string? problem = null;
        // Rounded up: 110 runs need (110 + 24) / 25 = 5 servers, and the last one gets the 10
        // kills that are left.
        var servers = Enumerable.Range(0, (runs + KillsOfOneServer - 1) / KillsOfOneServer);
        await Parallel.ForEachAsync(servers, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, async (number, _) =>
        {
            // Servers not yet begun are skipped after a problem; those under way play to their
            // end.
            if (problem is not null)
                return;
            int kills = Math.Min(KillsOfOneServer, runs - (number * KillsOfOneServer));
            try
            {
                string program = typeof(ServerCrashes).Assembly.Location;
                var result = await (number % 2 == 0 ? CrashSimulation.RunAsync(program, kills, first + number) : TradeCrashSimulation.RunAsync(program, kills, first + number));
                Interlocked.Add(ref confirmed, result.Confirmed);
                if (result.Problem is not null)
                    Interlocked.CompareExchange(ref problem, $"Seed {first + number}: {result.Problem}", null);
            }
            catch (Exception error)
            {
                // An exception counts as a problem too, so that it is reported with its seed.
                Interlocked.CompareExchange(ref problem, $"Seed {first + number}: {error}", null);
            }
        });
        Console.WriteLine(problem ?? $"{runs} kills, {confirmed} confirmed requests: all balances and items add up, and everything confirmed is there.");
        return problem is null ? 0 : 1;
    }
}
