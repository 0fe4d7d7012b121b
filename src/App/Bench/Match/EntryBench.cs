/*
 * Times the way from a search for a match to the first picture of the match that waits for
 * players, against a relay on this machine. Measure installs the relay client, loads the start
 * scene, enters a match, leaves it and enters another, all in one world. Enter starts Search
 * without awaiting it, and StepUntil drives the world until the wanted state is reached.
 */
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings.Game;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Bench.Match;

/// <summary>How long a player waits from the start button to the first picture of a match that waits for others.</summary>
static class EntryBench
{
    /// <summary>
    /// Holds for each wait on its own, not for the whole bench.
    /// </summary>
    const double Limit = 60;
    const double SecondsToFindTheButton = 2;

    public static void Measure(FigureReport report)
    {
        GameScenes.Register();
        using var relay = new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
        using var window = new GameWindow("Zandrove", 1280, 720, visible: false);
        using var world = new World(new WorldOptions { RealTime = TimeProvider.System });
        using (world.Enter())
        {
            RelayNetwork.Install(new RelayClient(new UdpTransport(world.Clock), world.Clock, world.Log));
            RegionCatalog.UseServer("127.0.0.1", relay.Port);
            GameSettingsStore.Instance.Current.RegionCode = RegionCatalog.Regions[0].Code;
        }

        world.Scenes.LoadNow(StartScene.Name);
        // Lets the start scene run first, so its loading stays out of the figure.
        StepUntil(window, world, () => world.Clock.RealSeconds > SecondsToFindTheButton);
        report.AtMost("from the start button to the waiting match", Enter(window, world), "s", 2.5);
        using (world.Enter())
            GameManager.Instance.Leave(finished: false);
        // Otherwise the match being left could still meet the condition in Enter.
        StepUntil(window, world, static () => !GameManager.HasInstance);
        report.Note("the same for the next match", Enter(window, world), "s");
    }

    static double Enter(GameWindow window, World world)
    {
        long start = TimeProvider.System.GetTimestamp();
        // Not awaited, because the world has to be stepped while the search goes on.
        using (world.Enter())
            Search().Forget();
        StepUntil(window, world, static () => GameController.Instance is { CurrentStateId: GameStateId.WaitingForPlayers });
        // The state alone shows nothing yet; this step draws the picture and still counts.
        window.Step(world, 1 / 60f);
        return TimeProvider.System.GetElapsedTime(start).TotalSeconds;
    }

    static async Task Search()
    {
        var wanted = new SearchGameOptions(GameModeResources.Load(GameModeNames.Deathmatch)) { Levels = [LevelCatalog.Get("square")], SkipPlayerWait = true };
        await World.Current.FindComponents<MatchmakingHelper>()[0].Search(wanted);
        GameManager.LoadMatch(PlayerIdentity.CreateRandom(simulated: false), static (_, _, _) => World.Current.Scenes.Load(StartScene.Name));
    }

    static void StepUntil(GameWindow window, World world, Func<bool> condition)
    {
        long start = TimeProvider.System.GetTimestamp();
        double last = 0;
        while (!IsMet())
        {
            double now = TimeProvider.System.GetElapsedTime(start).TotalSeconds;
            if (now > Limit)
                throw new TimeoutException($"No match within {Limit} s.");
            // Steps by the time that really passed, so after a frame of 0.2 s the world moves on
            // by 0.2 s.
            window.Step(world, (float)(now - last));
            last = now;
        }

        bool IsMet()
        {
            using World.Scope scope = world.Enter();
            return condition();
        }
    }
}
