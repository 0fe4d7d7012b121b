/*
 * Plays simulated deathmatches between bots and prints one line of figures, or a fault, for each
 * level. RunAsync gives each level an instance of its own and runs the levels in parallel, while
 * the seeds of one level follow each other and add to the same figures. Play steps a match and
 * enters the clients' worlds in turn, because the observers look at whichever world is current.
 * Describe comes after the last seed and puts the totals and the observers' own texts together.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>How bots play a deathmatch of ten, as figures for each level: whether they meet, hit, and run against walls.</summary>
sealed class BotFigures
{
    const int Players = 10;

    readonly string level;
    readonly BotViews views = new();
    readonly DeathViews ownDeaths = new();
    readonly CloseMeetings meetings = new();
    readonly Hesitations hesitations = new();
    readonly Answers answers = new();
    readonly Deaths deaths = new();
    readonly LostChances chances = new();
    readonly Beginnings beginnings = new();
    readonly List<PlayerStatsCollector> collectors = [];

    /// <summary>Whom each client's bot fights, and for how long already.</summary>
    readonly Dictionary<World, (PlayerController? Enemy, double Seconds)> fights = [];

    /// <summary>From an answer to an enemy's sight to their death.</summary>
    readonly List<double> victories = [];
    double seconds;

    BotFigures(string level) => this.level = level;

    public static Task<int> RunAsync(Options options)
    {
        string[] levels = options.Text("level") is { } name ? [name] : [.. LevelObjects.Names];
        int first = options.Whole("seed", 1);
        int runs = options.Count("runs", 1);
        bool hasFailed = false;
        // The threads share only hasFailed, which is never set back to false, so the order in
        // which levels end does not matter.
        Parallel.ForEach(levels, new ParallelOptions { MaxDegreeOfParallelism = options.Count("threads", 4) }, level =>
        {
            var figures = new BotFigures(level);
            string? fault = null;
            // Seed 5 with three runs plays 5, 6 and 7. The first fault skips the remaining seeds,
            // and is printed in place of the level's figures.
            for (int seed = first; seed < first + runs && fault == null; seed++)
                fault = figures.Play(seed);
            Console.WriteLine(fault == null ? figures.Describe() : $"{level}: {fault}");
            if (fault != null)
                hasFailed = true;   // several matches end at the same time
        });
        return Task.FromResult(hasFailed ? 1 : 0);
    }

    string? Play(int seed)
    {
        SimulatedMode deathmatch = SimulatedMode.Find(GameModeNames.Deathmatch);
        GameMode mode = deathmatch.Mode with { CreateController = CreateController };
        using var match = new SimulatedMatch(mode, seed, [.. Enumerable.Range(0, Players).Select(ClientPlan.Calm)], level: level);
        // A match that takes twice its planned time counts as stuck and ends in the fault below
        // the loop.
        for (int frame = 0; match.Seconds < 2 * deathmatch.Seconds; frame++)
        {
            if (match.Step() is { } fault)
                return fault;
            // Own deaths are watched in each frame, the other observers only look in one frame of
            // six.
            for (int i = 0; i < Players; i++)
            {
                using World.Scope scope = match.WorldOf(i).Enter();
                if (GameController.Instance is { CurrentStateId: GameStateId.Running })
                    ownDeaths.Look();
            }

            if (frame % BotViews.FramesBetweenLooks != 0)
                continue;
            for (int i = 0; i < Players; i++)
            {
                using World.Scope scope = match.WorldOf(i).Enter();
                if (GameController.Instance is not { CurrentStateId: GameStateId.Running } game)
                    continue;
                // Time is counted through the first client alone, 6 / 60 = 0.1 s a look. Counted
                // for all ten, it would run ten times too fast and spoil the kills per minute.
                if (i == 0)
                    seconds += BotViews.FramesBetweenLooks / 60.0;
                if (game.LocalPlayer is { Health: > 0 } player)
                {
                    views.Look(player);
                    meetings.Look(player);
                    answers.Look(player);
                    chances.Look(player);
                    beginnings.Look(player);
                    if (PlayerControls.Instance?.Simulator is MatchBot { Enemy: null })
                        hesitations.Look(player);
                }

                // Stands outside the test for health, so a dead player's entry is kept up to date
                // too.
                Follow(match.WorldOf(i));
            }

            // Reached only in frames with a look, so a match may run up to five frames past its
            // end.
            if (match.HasEnded)
                return null;
        }

        return "the match did not end.";

        GameController CreateController(ModeSettings rules)
        {
            // Must come from deathmatch.Mode: the CreateController of mode is this very function,
            // and would call itself without end.
            GameController game = deathmatch.Mode.CreateController(rules);
            // The indexer throws without an entry. Follow makes one at the client's first look in
            // the running state.
            game.PlayerKilled.AddListener(_ => victories.Add(fights[game.World].Seconds));
            deaths.ListenTo(game);
            chances.ListenTo(game);
            // Collectors of earlier seeds stay in the list, which is how Describe sums over all
            // runs.
            collectors.Add(new SceneObject("Statistics").Add(new PlayerStatsCollector { Game = game }));
            return game;
        }
    }

    void Follow(World client)
    {
        PlayerController? enemy = (PlayerControls.Instance?.Simulator as MatchBot)?.Enemy;
        var last = fights.GetValueOrDefault(client);
        // Losing sight of an enemy stops the time but keeps both values, so the same one coming
        // back goes on with the old fight. Three looks at A give 0, 0.1 and 0.2 s, two without
        // anybody leave 0.2, A again makes it 0.3, and B starts at 0.
        if (enemy == null || enemy != last.Enemy)
            fights[client] = (enemy ?? last.Enemy, enemy == null ? last.Seconds : 0);
        else
            fights[client] = (enemy, last.Seconds + (BotViews.FramesBetweenLooks / 60.0));
    }

    string Describe()
    {
        // A shell's pellets hit one by one.
        GunStats[] guns = [.. collectors.SelectMany(static player => player.Guns).Where(static gun => gun.Key.GunTypeOf() != GunType.Shotgun).Select(static gun => gun.Value)];
        int shots = guns.Sum(static gun => gun.Shots);
        int kills = collectors.Sum(static player => player.Deaths);
        // The median below is read by position and needs the order: of five victories it takes the
        // third, and of none it gives 0.
        victories.Sort();
        // 45 kills in 180 s are 15.0 a minute, and 30 hits of 120 shots are 25.0 %. Without a shot
        // the divisor is 1, which gives 0 %.
        return $"{level}: {kills * 60 / seconds:0.0} kills a minute, each after {victories.ElementAtOrDefault(victories.Count / 2):0.0} s, {100.0 * guns.Sum(static gun => gun.Hits) / Math.Max(shots, 1):0.0} % of {shots} shots hit, "
            + $"{deaths.Describe()}, {chances.Describe()}, {beginnings.Describe()}, {meetings.Describe()}, {answers.Describe()}, "
            + $"{hesitations.Describe()}, {views.Describe()}, {views.StaresPerMinute(BotViews.FramesBetweenLooks / 60.0):0.0} times a minute staring at one, {ownDeaths.Describe()}";
    }
}
