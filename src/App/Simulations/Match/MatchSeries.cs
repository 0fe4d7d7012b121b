using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>
/// Ten players in one process play one public match after the other, with results, rewards and the vote between them, on two levels in turn.
/// What a match leaves behind shows in the memory and in the number of objects: matches on the same level must have the same, or nearly.
/// </summary>
static class MatchSeries
{
    const int Players = 10;

    /// <summary>For a match with all that follows.</summary>
    const double LongestMatch = 400;

    /// <summary>The first matches on each level fill pools and caches.</summary>
    const int MatchesToSettle = 4;
    const double MostGrowth = 0.03;

    static readonly string[] Levels = ["square", "pier"];

    public static Task<int> RunAsync(Options options)
    {
        int runs = options.Count("runs", 10);
        GameMode mode = SimulatedMode.Find(options.Text("mode", GameModeNames.Deathmatch)).Mode;
        ClientPlan[] plans = [.. Enumerable.Range(0, Players).Select(ClientPlan.Calm)];
        using var match = new SimulatedMatch(mode, options.Whole("seed", 1), plans, level: Levels[0], frameRate: 30) { Access = RoomAccess.Public };
        var traces = new List<Traces>();
        string room = "";
        for (int number = 0; number <= runs; number++)
        {
            match.VoteFor(Levels[(number + 1) % Levels.Length]);
            if (PlayUntilNext(match, room) is { } fault)
            {
                Console.Error.WriteLine($"Match {number}: {fault}");
                return Task.FromResult(1);
            }

            match.ForgetRoom(room);
            room = RoomOf(match, 0)!;
            traces.Add(Traces.Take(match));
            if (number > 0)
                Console.WriteLine($"match {number} went well. In the next one, on {Levels[number % Levels.Length]}: {traces[^1]}");
        }

        if (runs < MatchesToSettle + Levels.Length)
            return Task.FromResult(0);
        Traces settled = traces[MatchesToSettle + ((runs - MatchesToSettle) % Levels.Length)];
        bool isFlat = traces[^1].Growth(settled) < MostGrowth;
        Console.WriteLine(isFlat ? "The matches have left nothing behind." : $"The matches leave something behind: on the same level it was {settled}.");
        return Task.FromResult(isFlat ? 0 : 1);
    }

    /// <summary>Until all players are in another room, and its match runs.</summary>
    static string? PlayUntilNext(SimulatedMatch match, string room)
    {
        for (double end = match.Seconds + LongestMatch; match.Seconds < end;)
        {
            if (match.Step() is { } fault)
                return fault;
            if (RoomOf(match, 0) is { } next && next != room && Enumerable.Range(1, Players - 1).All(client => RoomOf(match, client) == next))
                return null;
        }

        return $"not all players were in one next match after {LongestMatch} s, but in {string.Join(", ", Enumerable.Range(0, Players).Select(client => RoomOf(match, client) ?? "none"))}.";
    }

    /// <summary>In which room a client plays.</summary>
    static string? RoomOf(SimulatedMatch match, int client)
    {
        using World.Scope scope = match.WorldOf(client).Enter();
        return GameController.Instance is { IsStateMachineRunning: true, LocalPlayer: not null } ? RelayNetwork.Client.Room?.Name : null;
    }

    /// <summary>What all clients together hold.</summary>
    sealed record Traces(long Bytes, int Components, int Listeners)
    {
        public static Traces Take(SimulatedMatch match)
        {
            int components = 0, listeners = 0;
            for (int i = 0; i < Players; i++)
            {
                using World.Scope scope = match.WorldOf(i).Enter();
                components += match.WorldOf(i).FindComponents<Component>(includeInactive: true).Count;
                listeners += RelayNetworkExtension.Listeners.Count;
            }

            return new Traces(GC.GetTotalMemory(forceFullCollection: true), components, listeners);
        }

        /// <summary>Of whatever has grown most, as a share.</summary>
        public double Growth(Traces since) =>
            Math.Max((double)Bytes / since.Bytes, Math.Max((double)Components / since.Components, (double)Listeners / since.Listeners)) - 1;

        public override string ToString() => $"{Bytes / 1e6:0.0} MB, {Components:#,0} components, {Listeners:#,0} listeners";
    }
}
