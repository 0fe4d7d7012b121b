/*
 * Turns the options into a LevelTestOptions, registers a scene that builds the practice level from
 * it, and runs that scene in a visible window. Players meet through a relay on this machine, which
 * the first process hosts and later ones find already running. The order counts: the relay is up
 * before the client is installed, and the client is installed in the entered world before the
 * scene is loaded.
 */
using Microsoft.Extensions.Logging;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.TestLevel;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Opens a level to run about in, without account or match. Everybody who starts it meets in one room.</summary>
static class TestLevelCommand
{
    public static readonly Command Command = new(
        "test-level",
        "test-level [--level NAME] [--players N] [--team Ct|Tr] [--view FPS|TPS] [--watch] [--relay-port N] [--size 1280x720] " + WeaponOptions.Usage + " [--verbose]",
        "runs about in a level, with simulated players; a second window joins the first; F1 to F4 show figures; --watch follows the others",
        Run);

    static Task<int> Run(Options options)
    {
        string level = options.Text("level", "square");
        if (!LevelObjects.Names.Contains(level))
            throw new UsageException($"There is no level \"{level}\". There are: {string.Join(", ", LevelObjects.Names)}.");
        Team team = options.Choice("team", Team.None);
        ViewMode view = options.Choice("view", ViewMode.FPS);
        int port = options.Port("relay-port", RelayServerOptions.DefaultPort);
        var test = new LevelTestOptions
        {
            Level = level,
            Version = $"level-test-{level}",
            RelayPort = port,
            Team = team,
            ViewMode = view,
            IsInspector = options.Has("watch"),
            Weapons = WeaponOptions.ReadWeapons(options),
        };

        GameScenes.Register();
        // The scene is only described here. Its builder, and with it the reading of --players,
        // runs when the scene is loaded.
        Scenes.Register("Test level", _ => PracticeScene.Build(test, options.Whole("players", 0)));
        // Things declared with using are disposed in reverse order: world, window, relay, log. So
        // the relay outlasts the world that talks through it, and the log outlasts them all.
        using var log = new ApplicationLog(Device.UserFolder("Zandrove"), options.Has("verbose"));
        using UdpRelay? relay = StartRelayUnlessRunning(port, log.CreateLogger("relay"));
        var (width, height) = ShotCommand.ParseSize(options.Text("size", "1280x720"));
        using var window = new GameWindow($"Zandrove: {level}", width, height);
        using var world = new World(new WorldOptions
        {
            RealTime = TimeProvider.System,
            Seed = (ulong)TimeProvider.System.GetTimestamp(),
            Log = log.CreateLogger("game"),
        });
        using (world.Enter())
        {
            SettingsBootstrap.EnsureInitialized();
            WeaponOptions.PutOnSkins(options);
            // The seed comes from the system's timestamp, so windows opened one after another get
            // different user ids.
            RelayNetwork.Install(new RelayClient(new UdpTransport(world.Clock), world.Clock, log.CreateLogger("relay")) { UserId = $"tester-{world.Options.Seed}" });
        }

        world.Scenes.LoadNow("Test level");
        window.Run(world);
        return Task.FromResult(0);
    }

    /// <summary>The relay of the first window serves all that are opened later.</summary>
    static UdpRelay? StartRelayUnlessRunning(int port, ILogger log)
    {
        // Starting is tried first, and a failure is looked into only afterwards. If something
        // answers the ping on that port, with a time of 0 or more, the relay counts as running and
        // null is returned. Otherwise the filter doesn't match and the exception goes on to the
        // caller.
        try
        {
            return new UdpRelay(new RelayServerOptions { Port = port, LoopbackOnly = true }, log);
        }
        catch (RelayStartException) when (new RelayPing("127.0.0.1", port, TimeProvider.System).MeasureAsync().GetAwaiter().GetResult() >= 0)
        {
            return null;
        }
    }
}
