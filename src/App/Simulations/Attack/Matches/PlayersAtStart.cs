/*
 * Simulates players from the search for a match until they play it, without real time passing.
 * Each player has a World with its own relay client, and all of them share one in-memory relay.
 * Search and EnterMatch start work in a player's world, and time moves only in RunUntil, which
 * Await uses to bring a task to its end. Callers read Seconds before and after to measure a wait.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Simulations.Attack.Matches;

/// <summary>Players who press the start button, and their relay, on one clock.</summary>
sealed class PlayersAtStart : IDisposable
{
    const float FrameTime = 1 / 60f;

    static readonly LineQuality Quality = new(0.02, 0.06, 0.02);

    readonly World[] worlds;
    readonly MemoryRelay relay;
    readonly bool[] hasLeft;

    static PlayersAtStart() => GameScenes.Register();

    public PlayersAtStart(int count)
    {
        hasLeft = new bool[count];
        worlds = [.. Enumerable.Range(0, count).Select(static i => new World(new WorldOptions { Name = $"player {i}", Seed = (ulong)i + 1, Log = new ErrorLog() }))];
        relay = new MemoryRelay(new RelayServerOptions(), worlds[0].Clock, 1, Quality, worlds[0].Log);
        for (int i = 0; i < count; i++)
        {
            using World.Scope scope = worlds[i].Enter();
            // Has to happen inside the player's scope, so that the client is installed for this
            // world and not for another.
            RelayNetwork.Install(new RelayClient(relay.CreateLine(), worlds[i].Clock, worlds[i].Log) { UserId = $"user{i}" });
        }
    }

    public double Seconds { get; private set; }

    public bool HasLeft(int player) => hasLeft[player];

    public bool Plays(int player) => In(player, static () => GameController.Instance is { IsStateMachineRunning: true });

    /// <summary>Ends in a room, found or made.</summary>
    public Task Search(int player) => In(player, static () => (Task)Matchmaker.Search(
        RegionCatalog.Regions[0].Code, new SearchGameOptions(GameModeResources.Load(GameModeNames.Deathmatch)) { Levels = [LevelCatalog.Get("square")], SkipPlayerWait = true }, null, default));

    /// <summary>Ends when the match is being loaded.</summary>
    public void EnterMatch(int player)
    {
        // Cleared before the search, so that HasLeft speaks of this entry and not of an earlier
        // one.
        hasLeft[player] = false;
        Await(player, () => Search(player));
        In(player, () =>
        {
            GameManager.LoadMatch(PlayerIdentity.CreateRandom(simulated: true), (_, _, _) =>
            {
                hasLeft[player] = true;
                worlds[player].Scenes.Load(StartScene.Name);
            });
            // The value means nothing; In needs a function that returns something.
            return true;
        });
    }

    public void Await(int player, Func<Task> work)
    {
        Task task = In(player, work);
        RunUntil(() => task.IsCompleted, 60);
        // Throws the task's own exception if it failed, so a failed search can't pass for a
        // finished one.
        task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Checks the condition before each frame, so one that holds already costs no time. Reaching
    /// the limit ends it silently, and the caller has to check the condition again where it
    /// matters.
    /// </summary>
    public void RunUntil(Func<bool> condition, double limit)
    {
        for (double end = Seconds + limit; Seconds < end && !condition(); Seconds += FrameTime)
        {
            // The worlds go first, because the relay runs on the clock of world 0 and needs it
            // moved on before its own step.
            foreach (World world in worlds)
                world.Step(FrameTime);
            relay.Step();
        }
    }

    public void Dispose()
    {
        foreach (World world in worlds)
            world.Dispose();
    }

    /// <summary>
    /// Statics such as RelayNetwork.Client and GameController.Instance mean those of the entered
    /// world, so whatever reads them for a player has to go through here.
    /// </summary>
    T In<T>(int player, Func<T> read)
    {
        using World.Scope scope = worlds[player].Enter();
        return read();
    }
}
