using Quorvane.Engine;
using Quorvane.RelayServer;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>Plays many matches, one on each core, and stops at the first that goes wrong.</summary>
static class MatchSimulation
{
    const int Players = 10;

    /// <summary>With <c>--bad-lines</c>: a ping of 150 ms and more, and every twentieth datagram lost.</summary>
    static readonly LineQuality BadLines = new(0.075, 0.15, 0.05);

    const int MatchesPerLine = 50;

    /// <summary>Which client is a changed one with <c>--cheat</c>. Others are master before it.</summary>
    const int Cheat = 6;

    public static Task<int> RunAsync(Options options)
    {
        SimulatedMode mode = SimulatedMode.Find(options.Text("mode", GameModeNames.Deathmatch), options.Has("whole"));
        string level = options.Text("level", "square");

        // Players who come late and lines that are lost may take as much time again, and so may a side with one player left: it is seldom met.
        double limit = (3 * mode.Seconds) + 40;
        int first = options.Whole("seed", 1);
        int runs = options.Count("runs", 1);
        bool isCalm = options.Has("calm");
        bool hasCheat = options.Has("cheat");
        int players = options.Count("players", Players);
        LineQuality? lines = options.Has("bad-lines") ? BadLines : null;
        int threads = options.Count("threads", Environment.ProcessorCount);
        var faults = new SortedDictionary<int, string>();
        long comparisons = 0;
        int kills = 0;
        int done = 0;
        double seconds = 0;
        long start = TimeProvider.System.GetTimestamp();
        Parallel.For(first, first + runs, new ParallelOptions { MaxDegreeOfParallelism = threads }, (seed, loop) =>
        {
            var random = new WorldRandom((ulong)seed);
            bool stayAlone = seed % 4 == 0;   // others would hide how a fight without opponents ends
            ClientPlan[] plans = DrawPlans(players, random, mode.Seconds, isCalm, stayAlone);
            if (hasCheat)
                plans[Cheat] = ClientPlan.Calm(Cheat) with { IsHostile = true, IsWild = true };
            using var match = new SimulatedMatch(mode.Mode, seed, plans, level: level, frameRate: random.Chance(0.25f) ? 60 : 30, quality: lines);
            MasterFate? fate = match.MasterFate = isCalm || random.Chance(0.3f) ? null : MasterFate.Draw(random);
            string? fault = match.Run(limit);
            if (fault == null && !hasCheat && random.Chance(0.2f))
            {
                // What the first match has left behind would show now.
                plans = DrawPlans(players, random, mode.Seconds, isCalm, stayAlone);
                match.Begin(plans);
                fault = match.Run(limit);
            }

            if (fault != null)
                fault += $"\n  {string.Join("\n  ", plans.Select(static (plan, i) => $"player {i}: {plan}"))}\n  {fate}";
            lock (faults)
            {
                comparisons += match.Comparisons;
                kills += match.Kills;
                seconds += match.Seconds;
                if (fault != null)
                    faults.Add(seed, fault);
                else if (++done % MatchesPerLine == 0)
                    Console.WriteLine($"{done} of {runs} matches went well so far.");
            }

            if (fault != null)
                loop.Stop();
        });
        double took = TimeProvider.System.GetElapsedTime(start).TotalSeconds;
        foreach (var (seed, fault) in faults)
            Console.Error.WriteLine($"Seed {seed}: {fault}");
        Console.WriteLine($"{kills:#,0} kills and {comparisons:#,0} comparisons in {seconds / 60:0} minutes of play, simulated in {took:0} s.");
        if (faults.Count > 0)
            return Task.FromResult(1);
        Console.WriteLine($"{runs} matches of {players} players went well.");
        return Task.FromResult(0);
    }

    /// <param name="isCalm">Nobody comes late, leaves or loses the line.</param>
    static ClientPlan[] DrawPlans(int players, WorldRandom random, double length, bool isCalm, bool stayAlone) =>
        [.. Enumerable.Range(0, players).Select(i => (isCalm ? ClientPlan.Calm(i) : ClientPlan.Draw(i, random, length)) with { StaysAlone = stayAlone })];
}
