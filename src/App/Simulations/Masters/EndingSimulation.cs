using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.App.Simulations.Masters;

/// <summary>
/// Three players in programs of their own finish a match and vote. All must meet in one new room on the level that most of them wanted;
/// every second time the master client's program is killed while they vote.
/// </summary>
static class EndingSimulation
{
    const int Players = 3;

    /// <summary>Within the time of the vote.</summary>
    const double LatestKill = 4.5;

    /// <summary>Two matches are loaded, the first takes 20 s, and a lost player is missed for 25.</summary>
    static readonly TimeSpan Limit = TimeSpan.FromSeconds(150);

    public static async Task<int> RunAsync(Options options)
    {
        int runs = options.Count("runs", 4);
        var random = new Random(options.Whole("seed", 1));
        int missed = 0;
        for (int run = 0; run < runs; run++)
        {
            double? killAfter = run % 2 == 0 ? null : random.NextDouble() * LatestKill;
            string? problem = await Play(killAfter);
            string course = killAfter is { } seconds ? $"The master client was killed {seconds:0.0} s after the vote had begun" : "Nobody was lost";
            Console.WriteLine($"{course}: {problem ?? "the others met on the chosen level."}");
            missed += problem == null ? 0 : 1;
        }

        Console.WriteLine($"{runs - missed} of {runs} groups have met again.");
        return missed == 0 ? 0 : 1;
    }

    static async Task<string?> Play(double? killAfter)
    {
        using var relay = new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
        var clients = new List<MatchClientProcess> { new(0, relay.Port, "--goes-on") };
        try
        {
            using var giveUp = new CancellationTokenSource(Limit);
            await MatchClientProcess.Until(() => clients[0].IsLoading, clients, giveUp.Token);
            for (int i = 1; i < Players; i++)
                clients.Add(new MatchClientProcess(i, relay.Port, "--goes-on"));
            await MatchClientProcess.Until(() => clients.TrueForAll(static client => client.States.Any(static state => state.Id == GameStateId.NextLevelVote)), clients, giveUp.Token);
            if (killAfter is { } seconds)
            {
                await Task.Delay(TimeSpan.FromSeconds(seconds), giveUp.Token);
                MatchClientProcess master = clients.Find(static client => client.IsMaster)!;
                master.Kill();
                clients.Remove(master);
            }

            await MatchClientProcess.Until(() => clients.TrueForAll(static client => client.Rooms.Length > 1), clients, giveUp.Token);
            string[] rooms = [.. clients.Select(static client => client.Rooms[1]).Distinct()];
            if (rooms.Length > 1)
                return $"they are in {string.Join(" and ", rooms)}.";
            string wanted = clients[^1].Vote!;
            return rooms[0].EndsWith($" {wanted}", StringComparison.Ordinal) ? null : $"they wanted {wanted} and are in {rooms[0]}.";
        }
        catch (OperationCanceledException)
        {
            return $"not all are in a new room after {Limit.TotalSeconds} s. {string.Join("; ", clients.Select(Describe))}";
        }
        catch (InvalidOperationException e)
        {
            return e.Message;
        }
        finally
        {
            foreach (MatchClientProcess client in clients)
                client.Dispose();
        }
    }

    static string Describe(MatchClientProcess client) =>
        $"player {client.Number}: {string.Join(' ', client.States.Select(static state => state.Id))}, {string.Join(", ", client.Rooms)} {client.Errors}";
}
