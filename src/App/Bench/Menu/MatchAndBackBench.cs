using System.Diagnostics;
using System.Globalization;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Bench.Menu;

/// <summary>The ways through the menu: from the program's start to Play, from place to place, into matches and back. What those leave behind shows after many.</summary>
static class MatchAndBackBench
{
    const float FrameTime = 1f / 60;
    const double Limit = 60;
    const int Starts = 3;
    const int Matches = 20;

    /// <summary>The first ones fill pools and caches.</summary>
    const int MatchesToSettle = 4;

    const double SecondsToRest = 1;

    public static void Measure(FigureReport report)
    {
        report.AtMost("from the program's start to a Play button that answers", Enumerable.Range(0, Starts).Min(static _ => MeasureStart()), "s", 2);
        GameScenes.Register();
        using var relay = new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
        using var window = new GameWindow("Zandrove", 1280, 720, visible: false);
        using var world = new World(new WorldOptions { RealTime = TimeProvider.System });
        using World.Scope scope = world.Enter();
        RelayNetwork.Install(new RelayClient(new UdpTransport(world.Clock), world.Clock, world.Log));
        RegionCatalog.UseServer("127.0.0.1", relay.Port);
        ChooseRegion().Forget();
        InventedServices services = InventedServices.For(InventedProfile.Make());
        services.Answers[FoxieTypes.CheckRoom] = static _ => new FoxieMessage { ["leave"] = 0 };
        InventedCatalogue.Fill();
        world.Scenes.Load(SceneNames.Main);
        Until(window, world, static () => MenuWorld.Instance is { IsSeen: true });
        report.AtMost("frames until another place is seen", CountFramesToPlace(window, world), "frames", 1);
        VisitMatches(report, window, world);
    }

    /// <summary>In a process of its own, with a server of its own and nothing kept from before.</summary>
    static double MeasureStart()
    {
        DirectoryInfo data = Directory.CreateTempSubdirectory("zandrove-start-");
        try
        {
            string[] words = [typeof(StartWatch).Assembly.Location, $"--{StartWatch.Option}", "--data", data.FullName, "--relay-port", "7955", "--services-port", "7922"];
            using Process game = Process.Start(new ProcessStartInfo("dotnet", words) { RedirectStandardOutput = true })!;
            string line = game.StandardOutput.ReadToEnd();
            game.WaitForExit();
            return double.Parse(line, CultureInfo.InvariantCulture);
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }

    /// <summary>Or the first match would ask for it.</summary>
    static async Task ChooseRegion() => await CoroutineAwaiter.AwaitRoutine(RegionCatalog.SaveSelectedRegion(RegionCatalog.Regions[0]));

    static int CountFramesToPlace(GameWindow window, World world)
    {
        MainController.Instance!.Open(FriendsController.Instance!).Forget();
        int frames = 0;
        do
        {
            window.Step(world, FrameTime);
            frames++;
        }
        while (!FriendsController.Instance!.IsOpen);
        return frames;
    }

    static void VisitMatches(FigureReport report, GameWindow window, World world)
    {
        var ways = new List<double>();
        Traces? settled = null;
        for (int match = 1; match <= Matches; match++)
        {
            EnterMatch().Forget();
            Until(window, world, static () => GameController.Instance is { CurrentStateId: GameStateId.WaitingForPlayers });
            double start = world.Clock.RealSeconds;
            GameManager.Instance.Leave(finished: false);
            Until(window, world, static () => MainController.Instance.Exists() && MainController.WhenReady().IsCompleted);
            ways.Add(world.Clock.RealSeconds - start);
            Until(window, world, static () => MenuWorld.Instance is { IsSeen: true });
            if (match == MatchesToSettle)
                settled = TakeTraces(window, world);
        }

        Traces last = TakeTraces(window, world);
        report.AtMost("back from a match, median", ways.Order().ElementAt(Matches / 2), "s", 1);
        report.AtMost($"memory after {Matches} matches, of that after {MatchesToSettle}", 100.0 * last.Bytes / settled!.Bytes, "%", 103);
        report.AtMost("  components in the menu", 100.0 * last.Components / settled.Components, "%", 100);
        report.AtMost("  listeners to the relay", 100.0 * last.Listeners / Math.Max(1, settled.Listeners), "%", 100);
    }

    /// <summary>A moment later, when no picture is on its way any more: one of the whole screen takes 8 MB until it is in graphics memory.</summary>
    static Traces TakeTraces(GameWindow window, World world)
    {
        double start = world.Clock.RealSeconds;
        Until(window, world, () => world.Clock.RealSeconds - start > SecondsToRest);
        return Traces.Take(world);
    }

    /// <summary>Always in the same level: each that is seen for the first time stays in memory.</summary>
    static async Task EnterMatch()
    {
        if (await MatchEntry.Find(MainController.Instance!.Matchmaking, MatchEntry.QuickMatch(GameModeNames.Deathmatch, LevelCatalog.Get("square"))))
            LobbyActions.EnterMatch();
    }

    static void Until(GameWindow window, World world, Func<bool> condition)
    {
        double start = world.Clock.RealSeconds, last = start;
        while (!condition())
        {
            double now = world.Clock.RealSeconds;
            if (now - start > Limit)
                throw new TimeoutException($"The menu or a match didn't come within {Limit} s.");
            window.Step(world, (float)(now - last));
            last = now;
        }
    }

    sealed record Traces(long Bytes, int Components, int Listeners)
    {
        public static Traces Take(World world) =>
            new(GC.GetTotalMemory(forceFullCollection: true), world.FindComponents<Component>(includeInactive: true).Count, RelayNetworkExtension.Listeners.Count);
    }
}
