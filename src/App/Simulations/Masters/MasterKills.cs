using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.App.Simulations.Masters;

/// <summary>
/// Four players in programs of their own, over real sockets. The master client's program is killed in each state of a match, and once while
/// the others load. The rest must play on with the same clock, the same scores and the same health everywhere, and come to the end. With
/// <c>--calm</c> nobody is killed, and eight play <c>--runs</c> matches: on a machine that has too much to do, nobody may be taken for a cheat.
/// </summary>
static class MasterKills
{
    const int Players = 4;
    const int PlayersOfCalmMatch = 8;
    const double MostClockError = 0.1;

    /// <summary>A match takes 20 s, its start up to 20 on a busy machine, and a lost player is missed for 25.</summary>
    static readonly TimeSpan Limit = TimeSpan.FromSeconds(120);

    /// <summary>Where everybody waits for the processor, a program may take minutes to begin.</summary>
    static readonly TimeSpan LimitOfCalmMatch = TimeSpan.FromSeconds(400);

    static readonly byte[] States =
    [
        GameStateId.NoState, GameStateId.WaitingForPlayers, GameStateId.WarmUp, GameStateId.Starting, GameStateId.Running, GameStateId.Winners, GameStateId.Statistics,
    ];

    public static async Task<int> RunAsync(Options options)
    {
        int problems = 0;
        for (int run = 1; options.Has("calm") && run <= options.Count("runs", 10); run++)
        {
            string? problem = await Play(null, PlayersOfCalmMatch);
            Console.WriteLine($"Match {run}: {problem ?? "all played on to the end."}");
            problems += problem == null ? 0 : 1;
        }

        if (options.Has("calm"))
            return problems == 0 ? 0 : 1;
        foreach (byte state in States)
        {
            string? problem = await Play(state, Players);
            string moment = state == GameStateId.NoState ? "while the others load" : $"in the state {state}";
            Console.WriteLine($"The master client was killed {moment}: {problem ?? "the others played on to the end."}");
            problems += problem == null ? 0 : 1;
        }

        return problems == 0 ? 0 : 1;
    }

    /// <param name="state">In which the master client is killed, if at all.</param>
    static async Task<string?> Play(byte? state, int players)
    {
        TimeSpan limit = state == null ? LimitOfCalmMatch : Limit;
        using var relay = new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
        var clients = new List<MatchClientProcess> { new(0, relay.Port) };
        try
        {
            using var giveUp = new CancellationTokenSource(limit);
            await MatchClientProcess.Until(() => clients[0].IsLoading, clients, giveUp.Token);
            for (int i = 1; i < players; i++)
                clients.Add(new MatchClientProcess(i, relay.Port));
            await MatchClientProcess.Until(
                () => state is null or GameStateId.NoState ? clients.TrueForAll(c => c.IsLoading) : clients.Exists(c => c.States.Any(s => s.Id == state)),
                clients, giveUp.Token);

            int kills = clients.Max(client => client.Kills);
            if (state != null)
            {
                MatchClientProcess master = clients.Find(client => client.IsMaster) ?? clients[0];
                master.Kill();
                clients.Remove(master);
            }

            await MatchClientProcess.Until(() => clients.TrueForAll(client => client.HasFinished != null), clients, giveUp.Token);
            return FindProblem(clients, kills);
        }
        catch (OperationCanceledException)
        {
            return $"no end after {limit.TotalSeconds} s. {string.Join("; ", clients.Select(c => $"player {c.Number}: {string.Join(' ', c.States.Select(s => s.Id))}"))}";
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

    static string? FindProblem(List<MatchClientProcess> clients, int killsBefore)
    {
        if (clients.Find(client => client.HasFinished == false) is { } unfinished)
            return $"player {unfinished.Number} left before the end. {unfinished.Errors}";
        if (clients.Find(client => client.Errors.Length > 0) is { } complaining)
            return $"player {complaining.Number} has logged errors: {complaining.Errors}";
        foreach (var state in clients.SelectMany(static client => client.States).GroupBy(static state => state.Id))
        {
            if (state.Select(static entry => entry.Start).Distinct().Count() > 1)
                return $"the state {state.Key} began at different times: {string.Join(", ", state.Select(static entry => entry.Start))}.";
            double apart = state.Max(static entry => entry.Clock) - state.Min(static entry => entry.Clock);
            if (apart > MostClockError)
                return $"the clocks were {apart:0.000} s apart in the state {state.Key}.";
        }

        foreach (var health in clients.SelectMany(static client => client.Vitals).GroupBy(static entry => entry.Key, static entry => entry.Value))
        {
            if (health.Distinct().Count() > 1)
                return $"at message {health.Key} of the room the players' health is {string.Join(" or ", health.Distinct())}.";
        }

        if (clients.Select(static client => client.MostKills).Distinct().Count() > 1 || clients[0].MostKills < killsBefore)
            return $"the kills are {string.Join(", ", clients.Select(static client => client.MostKills))}, and {killsBefore} when the master went.";
        return null;
    }
}
