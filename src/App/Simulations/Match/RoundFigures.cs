/*
 * Plays whole matches of the bomb mode with ten bots and gathers, for each level, how the rounds
 * ended. RunAsync makes one RoundFigures per level and runs the matches of all seeds in parallel,
 * so several threads may add to the same one. Play steps a match, follows its states through
 * player 0's world and calls Note when a round ends, while LookAt samples the bots at intervals.
 * Describe comes last, after all matches, and turns the sums into one line.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>How rounds of the bomb mode end when ten bots play them: for each level, which side wins, by what, and after how long.</summary>
sealed class RoundFigures
{
    const int Players = 10;

    /// <summary>Seconds for a match: as many rounds as there may be, each to its last moment.</summary>
    const double LongestMatch = 2000;

    /// <summary>Half as many as players see take little more than half the time, and rounds are decided by many.</summary>
    const int FrameRate = 30;

    /// <summary>Metres from which a defender can begin at once.</summary>
    const float AtBomb = 2;

    /// <summary>With the mode's own clocks, but for those that only let people wait.</summary>
    static readonly GameMode hurried = SimulatedMode.Find(GameModeNames.Defuse, isWhole: true).Mode.With(static (DefuseSettings rules) => rules with
    {
        WarmupTime = 3, StartingTime = 1, RoundStartingTime = 3, RoundEndingTime = 1, StatisticsTime = 1,
    });

    readonly string level;
    /// <summary>
    /// The lock on this also guards lengths and the three counters below.
    /// </summary>
    readonly Dictionary<RoundEnd, int> ends = [];
    readonly List<double> lengths = [];
    /// <summary>
    /// The lock on this also guards beginnings.
    /// </summary>
    readonly BotViews views = new();
    readonly Beginnings beginnings = new();
    readonly LostChances chances = new();
    int plants;

    /// <summary>Bombs to which a defender came while there was still time to defuse them.</summary>
    int reachedPlants;
    /// <summary>
    /// Rounds that left the winning side two players or fewer, none included.
    /// </summary>
    int closeRounds;

    RoundFigures(string level) => this.level = level;

    /// <summary>
    /// Describe prints the shares in this order. The first two name the side that was eliminated,
    /// so AttackersFell is a win for the defenders.
    /// </summary>
    enum RoundEnd
    {
        AttackersFell,
        DefendersFell,
        Exploded,
        Defused,
        TimeOver,
    }

    public static Task<int> RunAsync(Options options)
    {
        // A level named twice makes ToDictionary below throw.
        string[] levels = options.Text("level") is { } name ? name.Split(',') : [.. LevelCatalog.ForMode(GameModeNames.Defuse).Select(static level => level.Name)];
        int first = options.Whole("seed", 1);
        int runs = options.Count("runs", 1);
        var all = levels.ToDictionary(static level => level, static level => new RoundFigures(level));
        bool hasFailed = false;
        // All levels of one seed come before the next seed: for levels a and b and seeds 1 and 2,
        // the order is a1, b1, a2, b2.
        var matches = Enumerable.Range(first, runs).SelectMany(seed => levels.Select(level => (level, seed)));
        Parallel.ForEach(matches, new ParallelOptions { MaxDegreeOfParallelism = options.Count("threads", 4) }, match =>
        {
            // Rounds noted before a fault stay in the level's figures.
            string? fault = all[match.level].Play(match.seed);
            if (fault != null)
                hasFailed = true;   // several matches end at the same time
            Console.WriteLine($"{match.level}, seed {match.seed}: {fault ?? "well"}");
        });
        // Parallel.ForEach has returned, so no match still adds figures and Describe can read them
        // without a lock.
        foreach (RoundFigures figures in all.Values)
            Console.WriteLine(figures.Describe());
        return Task.FromResult(hasFailed ? 1 : 0);
    }

    string? Play(int seed)
    {
        using var match = new SimulatedMatch(hurried with { CreateController = CreateController }, seed, [.. Enumerable.Range(0, Players).Select(ClientPlan.Calm)], level, FrameRate);
        byte last = GameStateId.NoState;
        // When the round began to run. BombPlanted does not reset it: running from 50 s, planted
        // at 110 s and ending at 145 s makes a round of 95 s.
        double since = 0;
        bool isReached = false;
        for (int frame = 0; !match.HasEnded; frame++)
        {
            if (match.Step() is { } fault)
                return fault;
            if (match.Seconds > LongestMatch)
                return "the match did not end.";
            if (frame % BotViews.FramesBetweenLooks == 0)
                LookAt(match);
            using World.Scope scope = match.WorldOf(0).Enter();
            if (GameController.Instance is not { } game)
                continue;
            // Asked in each frame and kept for the round, since a defender may come to the bomb
            // and die or leave again. It stands before the check for a new state, so the first
            // frame after the plant counts too.
            isReached |= game.CurrentStateId == GameStateId.BombPlanted && IsBombReached(BombManager.Instance);
            if (game.CurrentStateId == last)
                continue;
            last = game.CurrentStateId;
            // Clears what the last round left, before a bomb can be planted in this one.
            if (last == GameStateId.RoundRunning)
                (since, isReached) = (match.Seconds, false);
            else if (last == GameStateId.RoundEnding)
                Note(match.Seconds - since, ((DefuseSettings)hurried.Settings).RoundRunningTime, isReached);
        }

        return null;

        GameController CreateController(ModeSettings rules)
        {
            // Calls the delegate of hurried itself, not of the copy that holds this function, so
            // it does not recurse. The static hurried stays as it is for the other matches.
            GameController game = hurried.CreateController(rules);
            chances.ListenTo(game);
            return game;
        }
    }

    void LookAt(SimulatedMatch match)
    {
        for (int i = 0; i < Players; i++)
        {
            using World.Scope scope = match.WorldOf(i).Enter();
            // Each world is asked only for its own local player, so a living bot is looked at once
            // per pass and a dead one not at all.
            if (GameController.Instance is not { CurrentStateId: GameStateId.RoundRunning or GameStateId.BombPlanted, LocalPlayer: { Health: > 0 } player })
                continue;
            chances.Look(player);
            lock (views)   // several matches run at once
            {
                views.Look(player);
                beginnings.Look(player);
            }
        }
    }

    static bool IsBombReached(BombManager bomb)
    {
        // A bomb with less fuse left than LastChance no longer counts as reached: if that were 5
        // s, a defender arriving at 4.9 s would be too late.
        if (bomb is not { IsPlanted: true, IsDone: false } || bomb.FuseLeft < bomb.LastChance)
            return false;
        // The local player is asked separately from the remote ones, or a defender played by
        // client 0 would be missed.
        return PlayerManager.Instance.RemotePlayers.Any(IsThere) || (PlayerManager.Instance.LocalPlayer is { } own && IsThere(own));

        bool IsThere(PlayerController player) => player is { Team: Team.Ct, Health: > 0 } && Vector3.Distance(player.Transform.Position, bomb.BombPosition) < AtBomb;
    }

    /// <summary>
    /// Must run inside the scope of a world, which Play has entered, because the room and the bomb
    /// are read from static instances.
    /// </summary>
    void Note(double length, double limit, bool isReached)
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        BombManager bomb = BombManager.Instance;
        bool hasDefendersLeft = !room.Players.IsTeamEliminated(Team.Ct);
        bool hasAttackersLeft = !room.Players.IsTeamEliminated(Team.Tr);
        // What became of the bomb goes before who is left. A bomb defused after the last attacker
        // died is Defused, not AttackersFell, and TimeOver is what remains when no other case
        // fits.
        RoundEnd end = bomb.IsDefused ? RoundEnd.Defused
            : bomb.IsExploded ? RoundEnd.Exploded
            : !hasDefendersLeft ? RoundEnd.DefendersFell
            : !hasAttackersLeft ? RoundEnd.AttackersFell
            : RoundEnd.TimeOver;
        Team winner = room.GetRoundWinner().Team;
        int survivors = room.Players.PlayersOfTeam(winner).Count(static player => !player.IsDead());
        Console.WriteLine($"{level}, round {room.GetRoundNumber()}: {winner} wins, {end}, after {length:0} s, {survivors} left{(!bomb.IsPlanted ? "" : $", bomb planted {RelayNetwork.Client.ServerTime - bomb.PlantTime:0} s before, {(isReached ? "" : "not ")}reached in time")}");
        lock (ends)
        {
            ends[end] = ends.GetValueOrDefault(end) + 1;
            // Cut off at a minute over the limit: with a limit of 120 s, a round of 200 s is kept
            // as 180, though the line above prints 200.
            lengths.Add(Math.Min(length, limit + 60));
            plants += bomb.IsPlanted ? 1 : 0;
            reachedPlants += isReached ? 1 : 0;
            closeRounds += survivors <= 2 ? 1 : 0;
        }
    }

    string Describe()
    {
        // Length picks by position and needs this order.
        lengths.Sort();
        int attackers = ends.GetValueOrDefault(RoundEnd.DefendersFell) + ends.GetValueOrDefault(RoundEnd.Exploded);
        string ways = string.Join(", ", Enum.GetValues<RoundEnd>().Select(end => $"{end} {Percent(ends.GetValueOrDefault(end))}"));
        // The share of reached bombs is taken of the plants, the other percentages of this class
        // of all rounds. Max avoids a division by zero when nothing was planted.
        return $"{level}: {lengths.Count} rounds, attackers win {Percent(attackers)}; {ways}; planted {Percent(plants)}, and {100.0 * reachedPlants / Math.Max(plants, 1):0} % of these bombs reached in time; "
            + $"two or fewer winners left {Percent(closeRounds)}; a round takes {Length(0.1):0}, {Length(0.5):0}, {Length(0.9):0} s; "
            + $"{chances.Describe()}; {beginnings.Describe()}; {views.Describe()}, {views.StaresPerMinute((double)BotViews.FramesBetweenLooks / FrameRate):0.0} times a minute staring at one";
    }

    /// <summary>
    /// The value at a share of the sorted lengths, with the index rounded down: of ten lengths,
    /// 0.1, 0.5 and 0.9 take the indexes 0, 4 and 8.
    /// </summary>
    double Length(double share) => lengths.Count == 0 ? 0 : lengths[(int)(share * (lengths.Count - 1))];

    /// <summary>
    /// Note adds one length per round, so their count is the number of rounds; 3 of 12 give 25 %,
    /// and without rounds the result is 0 %.
    /// </summary>
    string Percent(int part) => $"{100.0 * part / Math.Max(lengths.Count, 1):0} %";
}
