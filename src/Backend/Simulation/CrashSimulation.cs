/*
 * Tests that the server keeps its data through sudden ends. Each round starts a server on the same
 * folder, and all simulated players connect and compare what it holds with what they remember.
 * Then they send requests at the same time until enough are confirmed, and the server is killed
 * under them. The next round's connections show whether anything was lost or done by halves. The
 * first problem found ends the run.
 */
using Microsoft.Extensions.Logging.Abstractions;

namespace Quorvane.Backend.Simulation;

/// <summary>Kills a server again and again while players spend money on it, and looks each time whether everything still adds up.</summary>
public static class CrashSimulation
{
    /// <summary>
    /// An exclusive bound: a round waits for 0 to 199 further confirmations before the kill.
    /// </summary>
    const int MostRequestsBetweenKills = 200;

    const int Collectors = 4;

    static readonly string[] Tokens = ["anna", "boris", "clara", "david", "emma", "felix"];

    /// <param name="program">The file <c>Zandrove.dll</c>.</param>
    /// <returns>How many requests were confirmed, and what went wrong; null when nothing did.</returns>
    public static async Task<(int Confirmed, string? Problem)> RunAsync(string program, int kills, int seed)
    {
        string folder = Directory.CreateTempSubdirectory("crash").FullName;
        var random = new Random(seed);
        // Everybody gets a random source of their own, seeded from the one in a fixed order, so
        // players acting at the same time don't disturb each other's draws.
        SimulatedBuyer[] buyers = [.. Tokens.Select(token => new SimulatedBuyer(token, new Random(random.Next()), NullLogger.Instance))];
        SimulatedCollector[] collectors = [.. Enumerable.Range(0, Collectors).Select(i => new SimulatedCollector($"collector{i}", new Random(random.Next())))];
        try
        {
            // There is one round more than kills, since the last kill has to be checked, too. With
            // 3 kills, rounds 0 to 2 end in one and round 3 only connects.
            for (int kill = 0; kill <= kills; kill++)
            {
                using ServerProcess server = await ServerProcess.StartAsync(program, folder);
                string?[] problems = await Task.WhenAll(
                    buyers.Select(buyer => buyer.ConnectAsync(server.ServicesPort)).Concat(collectors.Select(collector => collector.ConnectAsync(server.ServicesPort))));
                if (problems.All(problem => problem is null) && kill < kills)
                {
                    Task<string?>[] acting = [.. buyers.Select(buyer => buyer.ActAsync()), .. collectors.Select(collector => collector.ActAsync())];
                    int enough = Confirmed() + random.Next(MostRequestsBetweenKills);
                    // Players normally go on until the line breaks. One who stops earlier has met
                    // a problem, and waiting for more confirmations could then take forever.
                    while (Confirmed() < enough && !acting.Any(task => task.IsCompleted))
                        await Task.Delay(1);
                    server.Kill();
                    // A broken line counts as no problem, so what remains here are refusals.
                    problems = await Task.WhenAll(acting);
                }

                if (problems.FirstOrDefault(problem => problem is not null) is { } found)
                    return (Confirmed(), $"After {kill} kills: {found}");
            }

            return (Confirmed(), null);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }

        int Confirmed() => buyers.Sum(buyer => buyer.Confirmed) + collectors.Sum(collector => collector.Confirmed);
    }
}
