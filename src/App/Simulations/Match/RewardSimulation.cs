/*
 * Plays short matches of four simulated clients, cuts their lines to the match and to the services
 * at drawn moments, and checks that the services end up with the experience the scoreboard showed.
 * RunAsync spreads the seeds over threads; a seed fixes the mode and the cuts of its match. Play
 * steps one match until everybody has reached the vote and some seconds more, then compares. Every
 * client has a world of its own, and static instances such as GameController.Instance belong to
 * the world entered, so reads go through In.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>
/// Short public matches that lose lines in their last half minute. For everybody who has come back, the services must keep what the scoreboard
/// showed. <c>./run simulate rewards</c> plays many.
/// </summary>
static class RewardSimulation
{
    /// <summary>
    /// Also the MaxPlayers of each short mode, so these clients fill the room.
    /// </summary>
    const int Players = 4;

    /// <summary>With the lost lines, from the first player to the vote.</summary>
    const double LongestMatch = 200;

    /// <summary>After the vote has begun, for reports that have waited for a line.</summary>
    const double SecondsToReport = 8;

    /// <summary>
    /// Returns 0 if no match had a fault, otherwise 1. The seeds run from first to first + runs -
    /// 1, so a faulty one can be played again alone with the same mode option.
    /// </summary>
    public static Task<int> RunAsync(Options options)
    {
        string[] modes = options.Text("mode") is { } name ? [name] : [.. GameModeNames.All];
        int first = options.Whole("seed", 1), runs = options.Count("runs", 30);
        var faults = new SortedDictionary<int, string>();
        int compared = 0;
        Parallel.For(first, first + runs, new ParallelOptions { MaxDegreeOfParallelism = options.Count("threads", Environment.ProcessorCount) }, seed =>
        {
            // With three names, seeds 1, 2 and 3 take the indexes 1, 2 and 0.
            GameMode mode = ShortMatch(modes[seed % modes.Length]);
            var random = new WorldRandom((ulong)seed);
            // The query is lazy, so each player's chance and cut are drawn in turn from the one
            // random. Another order of draws would change what a seed stands for.
            LineCut[] cuts = [.. Enumerable.Range(0, Players).Where(_ => random.Chance(0.6f)).Select(player => LineCut.Draw(player, mode, random))];
            string? fault = Play(mode, seed, cuts);
            // Guards compared as well as faults, since matches end on several threads.
            lock (faults)
            {
                compared += Players;
                if (fault != null)
                    faults.Add(seed, $"{mode.Name}: {fault}\n  {string.Join("\n  ", cuts.AsEnumerable())}");
            }
        });
        foreach (var (seed, fault) in faults)
            Console.Error.WriteLine($"Seed {seed}: {fault}");
        Console.WriteLine(faults.Count == 0
            ? $"In {runs} matches, the services kept for all {compared} players what the scoreboard showed."
            : $"{faults.Count} of {runs} matches went wrong.");
        return Task.FromResult(faults.Count == 0 ? 0 : 1);
    }

    /// <summary>One round, one weapon, or half a minute.</summary>
    public static GameMode ShortMatch(string name)
    {
        GameMode mode = SimulatedMode.Find(name).Mode;
        // A mode other than the two named ones is taken to have DeathmatchSettings.
        return mode.Name switch
        {
            GameModeNames.Defuse => mode.With(static (DefuseSettings rules) => rules with
            {
                MaxPlayers = Players, WarmupTime = 4, StartingTime = 1, RoundStartingTime = 2, RoundRunningTime = 25, RoundsCount = 1,
            }),
            GameModeNames.ArmsRace => mode.With(static (ArmsRaceSettings rules) => rules with
            {
                MaxPlayers = Players, WarmupDuration = 4, StartingDuration = 1, Weapons = [.. Enumerable.Repeat(new ArmsRaceWeapon { Id = WeaponId.M4, Score = 1 }, 3)],
            }),
            _ => mode.With(static (DeathmatchSettings rules) => rules with { MaxPlayers = Players, WarmupDuration = 4, StartingDuration = 1, DeathMatchDuration = 25 }),
        };
    }

    /// <summary>Until the vote for the next level, which everybody sees.</summary>
    /// <returns>The first fault, or null.</returns>
    public static string? Play(GameMode mode, int seed, IReadOnlyList<LineCut> cuts)
    {
        ClientPlan[] plans = [.. Enumerable.Range(0, Players).Select(static i => ClientPlan.Calm(i) with { Enters = i * 0.5 })];   // the first makes the room
        using var match = new SimulatedMatch(mode, seed, plans, frameRate: 30) { Access = RoomAccess.Public };
        // The services go by the clock of player 0's world, which advances with the steps of the
        // match and not with real time.
        using var services = new SimulatedServices(match.WorldOf(0).Clock, Players, secondsAtLeast: 10);
        for (int i = 0; i < Players; i++)
        {
            // The lambda needs a copy: the loop has a single i, which would be 4 for a line opened
            // after it.
            int player = i;
            In(match, i, () => FoxieVorn.Install(() => services.Open(player), new ServicesLogIn("simulation", 1)).Connect());
        }

        var waiting = new List<LineCut>(cuts);
        var begun = new Dictionary<byte, double>();
        // The zeros in mended mean that no services line is cut yet; shown stays null until a
        // player's table has been read.
        var (mended, shown, hasVoted) = (new double[Players], new int?[Players], new bool[Players]);
        // Infinity keeps the loop going until everybody has reached the vote. If that is at 70 s,
        // the loop ends at 78 s.
        double voted = double.PositiveInfinity;
        while (match.Seconds < voted + SecondsToReport)
        {
            if (match.Seconds > LongestMatch)
                return $"the players are in the states {string.Join(", ", Enumerable.Range(0, Players).Select(player => StateOf(match, player)))}.";
            // Whichever of two players shows a state first sets its time, so a cut line of one
            // need not hold up the cuts that wait for that state.
            begun.TryAdd(StateOf(match, 0), match.Seconds);
            begun.TryAdd(StateOf(match, 1), match.Seconds);
            // With a delay of 3 s in a state begun at 40 s, the cut comes in the first frame from
            // 43 s on. ToArray allows removal from waiting inside the loop.
            foreach (LineCut cut in waiting.Where(cut => begun.TryGetValue(cut.State, out double start) && match.Seconds >= start + cut.Delay).ToArray())
            {
                waiting.Remove(cut);
                if (cut.Lines.HasFlag(Lines.Match))
                    match.CutLineOf(cut.Player, cut.Seconds);
                if (cut.Lines.HasFlag(Lines.Services))
                    mended[cut.Player] = match.Seconds + cut.Seconds;
            }

            // Set anew before each step, so a services line mends by itself once Seconds reaches
            // its time.
            for (int i = 0; i < Players; i++)
                services.SetCut(i, match.Seconds < mended[i]);
            if (match.Step() is { } fault)
                return fault;
            for (int i = 0; i < Players; i++)
            {
                // Once there is a value the table is not read again, so the next match cannot
                // replace it.
                shown[i] ??= In(match, i, ReadScoreboard);
                // Kept once true, because players reach the vote in different frames and the state
                // may fall back when the next match begins.
                hasVoted[i] |= StateOf(match, i) >= GameStateId.NextLevelVote;
            }

            if (voted == double.PositiveInfinity && Array.TrueForAll(hasVoted, static has => has))
                voted = match.Seconds;
        }

        for (int i = 0; i < Players; i++)
        {
            // A table that was never read left null here, which differs from any number and so is
            // a fault too.
            if (services.ExperienceOf(i) != shown[i])
                return $"the scoreboard showed player {i} points for {shown[i]} experience, and the services keep {services.ExperienceOf(i)}.";
        }

        return null;
    }

    static byte StateOf(SimulatedMatch match, int player) => In(match, player, static () => GameController.Instance?.CurrentStateId ?? 0);

    /// <summary>What the player's points in the final table are worth. Null before it is shown.</summary>
    static int? ReadScoreboard()
    {
        if (GameController.Instance is not { CurrentStateId: >= GameStateId.LevelUp, IsStateMachineRunning: true } game || RelayNetwork.Client.Room is not { } room)
            return null;
        RelayPlayer row = room.GetRoster().First(static player => player.ActorNumber == GameController.LocalRoomPlayer.ActorNumber);
        // The cast drops the fraction and a negative result counts as none: 7 points at 1.5 give
        // 10, and -3 points give 0.
        return Math.Max(0, (int)(game.ScoreOf(row) * game.Settings.LevelUpXpMultiplier));
    }

    /// <summary>
    /// The scope ends with the call, so read must take what it needs from the static instances
    /// before it returns.
    /// </summary>
    static T In<T>(SimulatedMatch match, int player, Func<T> read)
    {
        using World.Scope scope = match.WorldOf(player).Enter();
        return read();
    }

    static void In(SimulatedMatch match, int player, Action action) => In(match, player, () =>
    {
        action();
        return true;
    });
}
