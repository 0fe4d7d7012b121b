using System.Runtime.InteropServices;
using Microsoft.Extensions.Logging;
using Quorvane.Backend.Rpc;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Vorn;
using Quorvane.Zandrove.App.Bench.Evening;
using Quorvane.Zandrove.App.Bench.Menu;
using Quorvane.Zandrove.App.PlayedMatch;
using Quorvane.Zandrove.App.Server;
using Quorvane.Zandrove.App.TestLevel;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Settings.Video;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Opens the window and plays.</summary>
static class PlayCommand
{
    public static readonly Command Command = new(
        "",
        $"[--mode {string.Join('|', GameModeNames.All)}] [--level NAME] [--players N] [--scene SCENE] [--autoplay [Ct|Tr]] [--data FOLDER] [--server HOST] [--relay-port N] [--services-port N] [--platform KIND] "
        + WeaponOptions.Usage + " [--verbose]",
        "opens the menu; a mode, a level or a number of players leads straight into a match with bots",
        Run)
    {
        // From a notice that the player clicked, and from who measures the start; and a sound of the assets in place of the microphone.
        UnlistedOptions = $"--friend-requests --join-lobby --open-chat --microphone --{StartWatch.Option} --{EveningWatch.Option}",
    };

    /// <summary>So many run about with whoever practises.</summary>
    const int SimulatedPlayers = 7;

    /// <summary>
    /// Log-ins at the server of this machine are kept under its usual address. Its accounts lie in the data folder, so whoever has to take
    /// another port is still the same player.
    /// </summary>
    const string OwnServer = "localhost:2222";

    static readonly TimeSpan LongestGoodbye = TimeSpan.FromSeconds(0.5);

    static Task<int> Run(Options options)
    {
        string dataFolder = options.Text("data", Device.UserFolder("Zandrove"));
        using var log = new ApplicationLog(dataFolder, options.Has("verbose"));
        ILogger game = log.CreateLogger("game");
        AppDomain.CurrentDomain.UnhandledException += (_, fault) => game.LogCritical(fault.ExceptionObject as Exception, "A thread has ended the game");
        try
        {
            return Play(options, dataFolder, log);
        }
        catch (Exception e) when (e is not UsageException)
        {
            game.LogCritical(e, "The game has ended");
            throw;
        }
    }

    static Task<int> Play(Options options, string dataFolder, ApplicationLog log)
    {
        PlatformKind platform = options.Choice("platform", PlatformKind.Desktop);
        Team side = options.Choice("autoplay", Team.None);
        LocalServerOptions serving = ChoosePorts(options, out IDisposable? claim);
        MatchWish wish = ReadWish(options);
        RegisterScenes(options, wish, serving.RelayPort);
        string scene = ChooseScene(options);
        log.CreateLogger("game").LogInformation("Started on {System}; data in {Folder}", Environment.OSVersion, dataFolder);
        using StartingServer? server = options.Has("server") ? null : new StartingServer(serving, claim, log.CreateLogger("server"));

        // Beside the window, which must belong to this thread.
        Task reading = scene == MatchScene.Name ? MatchFiles.ReadAtStart() : Task.CompletedTask;
        using var window = new GameWindow("Zandrove");
        GameWindow.SetIcon(Assets.Load<Picture>("pictures/icon.png"));
        using var world = new World(new WorldOptions
        {
            RealTime = TimeProvider.System,
            Seed = (ulong)TimeProvider.System.GetTimestamp(),
            Log = log.CreateLogger("game"),
            DataFolder = dataFolder,
            KeyFolder = Device.UserKeyFolder("Zandrove"),
            Platform = platform,
        });
        using (world.Enter())
        {
            SchedulerHost.Initialize();
            reading.Forget();
            Localization.Follow(SystemLanguage.Find());
            UseServer(options, serving);
            SettingsBootstrap.EnsureInitialized();
            FullScreenKey.Install();
            WeaponOptions.PutOnSkins(options);
            if (options.Text("microphone") is { } sound)
                world.Audio.Microphone = new ClipMicrophone(SoundClip.Load(sound), world.Clock);
            VornEngineApi.SetLaunchParams(LaunchIntentParams.FromCommandLine(Environment.GetCommandLineArgs()));
            if (!GalleryPages.Has(scene))
                scene = Connect(scene, log, server);
            PrepareMatches(scene, log.CreateLogger("rehearsal")).Forget();
            if (options.Has(EveningWatch.Option))
                EveningWatch.Install(options.Whole(EveningWatch.Option, 1));
            // Only a server on this machine lets bots in: they have no accounts.
            if (server != null)
                Opponents.Install(wish.Players);
            if (options.Has(StartWatch.Option))
                StartWatch.Install();
        }

        if (options.Has("autoplay"))
            PlayByItself(world, side);
        SceneFailureDialog.Watch(world);
        if (scene is not (SceneNames.Main or SceneNames.Welcome) && server != null)
        {
            // Whoever names a scene reads the console. The menu and the sign-in have something to do meanwhile, and tell what went wrong.
            Task.WaitAny(server.Start);
            if (server.Damage == null)
                server.Start.GetAwaiter().GetResult();
        }

        world.Scenes.Load(scene);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, OnSignal);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, OnSignal);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, OnSignal);   // the console was closed
        window.Run(world);
        log.SayFarewell();
        End(world);

        // A server that couldn't start may be why the player has left: they have read the reason.
        return Task.FromResult(server is { Start.IsFaulted: true } ? 1 : 0);

        void OnSignal(PosixSignalContext context)
        {
            log.SayFarewell();   // at once: the frame that notices may take long
            // Whoever asks twice need not wait for a frame that takes long.
            context.Cancel = !world.HasEnded;
            world.End();
        }
    }

    static void RegisterScenes(Options options, MatchWish wish, int relayPort)
    {
        AppScenes.Register(relayPort);
        MatchScene.Register(wish);
        var practice = new LevelTestOptions { Level = "square", Version = "practice", RelayPort = relayPort, Weapons = WeaponOptions.ReadWeapons(options) };
        Scenes.Register("Practice", _ => PracticeScene.Build(practice, SimulatedPlayers));
    }

    /// <summary>Gives the world its lines to relay and services. The gallery's pages bring their own, with invented players.</summary>
    /// <returns>What to begin with: the sign-in for players who have signed out.</returns>
    static string Connect(string scene, ApplicationLog log, StartingServer? server)
    {
        WorldClock clock = World.Current.Clock;
        RelayNetwork.Install(new RelayClient(new UdpTransport(clock), clock, log.CreateLogger("relay")));
        FoxieVorn services = FoxieVorn.InstallFor(VornSettings.Instance, log.Window, server == null ? null : OwnServer, SceneNames.Welcome);
        bool isSignedOut = services.IsSignedOut && (server == null || !services.NeedsOnlyRenewal);
        LogIn(services, server, isSignedOut).Forget();
        return isSignedOut && scene is SceneNames.Main or MatchScene.Name ? SceneNames.Welcome : scene;
    }

    /// <summary>A game whose server can't start ends, once the player has read why.</summary>
    /// <param name="waits">For the player's own sign-in.</param>
    static async Task LogIn(FoxieVorn services, StartingServer? server, bool waits)
    {
        World world = World.Current;
        if (server != null)
            await Settle(server);
        while (server is { Failure: { } failure })
        {
            world.Log.LogError(failure, "The game's own server can't start");
            if (!await ServerFailureDialog.Ask(server))
                break;
            server.Retry();
            await Settle(server);
        }

        if (server is { Failure: not null })
        {
            world.End();
            return;
        }

        if (server is { IsOfAnother: true })
            WelcomeGuest().Forget();

        // The data came from another machine, or the key to the passwords is gone. The account lies in the same folder, so it is still the player's.
        if (server != null && services.HasLostMadeUp && !await services.Renew(server.RenewLogIn) && !waits)
            world.Scenes.Load(SceneNames.Welcome);
        else if (!waits)
            services.Connect();

        static async Task Settle(StartingServer server) =>
            await server.Start.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
    }

    /// <summary>Who doesn't find their things shall not think that they are lost.</summary>
    static async Task WelcomeGuest()
    {
        await MainController.WhenReady();
        Dialogs.ShowAlert(LocalizedTerms.Account.GuestTitle, LocalizedTerms.Account.GuestText);
    }

    /// <summary>So that matches begin quickly and without long frames. It takes the processor, so the menu comes first.</summary>
    static async Task PrepareMatches(string scene, ILogger log)
    {
        if (scene == SceneNames.Main)
            await MainController.WhenReady();
        Task.WhenAll(MatchFiles.ReadAtStart(), Task.Run(() => FightRehearsal.Run(log))).Forget();
    }

    /// <summary>A closed window is no lost line: the others would wait for this player, and a new window would not find back to them.</summary>
    static void LeaveRoom()
    {
        RelayClient relay = RelayNetwork.Client;
        long start = TimeProvider.System.GetTimestamp();
        if (!relay.LeaveRoom())
            return;
        while (relay.InRoom && TimeProvider.System.GetElapsedTime(start) < LongestGoodbye)
        {
            relay.Send();
            Thread.Sleep(1);
            relay.Receive();
        }
    }

    /// <summary>What the player did in the match goes out with the world, and the server may end with this program.</summary>
    static void End(World world)
    {
        using World.Scope scope = world.Enter();
        if (RelayNetwork.IsInstalled)
            LeaveRoom();
        FoxieVorn? services = FoxieVorn.Instance;
        world.Dispose();
        Task.WaitAny([services?.Goodbye ?? Task.CompletedTask], LongestGoodbye);
    }

    static void PlayByItself(World world, Team side)
    {
        using World.Scope scope = world.Enter();
        var seat = new SceneObject(nameof(AutoPlay));
        seat.SurviveSceneChange();
        seat.Add(new AutoPlay { Side = side });
    }

    /// <summary>Whoever names weapons wants to try them in peace, and whoever names a match wants to be in it.</summary>
    static string ChooseScene(Options options)
    {
        string scene = options.Text(
            "scene",
            options.Has("weapons") || options.Has("skins") ? "Practice"
            : options.Has("mode") || options.Has("level") || options.Has("players") || options.Has("autoplay") ? MatchScene.Name
            : SceneNames.Main);
        return Scenes.IsRegistered(scene) ? scene : throw new UsageException($"There is no scene \"{scene}\". There are: {string.Join(", ", Scenes.Names)}.");
    }

    static MatchWish ReadWish(Options options)
    {
        string mode = options.Text("mode", GameModeNames.Deathmatch);
        mode = GameModeNames.All.FirstOrDefault(known => known.Equals(mode, StringComparison.OrdinalIgnoreCase))
            ?? throw new UsageException($"There is no mode \"{mode}\". There are: {string.Join(", ", GameModeNames.All)}.");
        string? level = options.Text("level");
        LevelDefinition[] levels = level == null ? [] : LevelCatalog.ForMode(mode);
        if (level != null && !Array.Exists(levels, known => known.Name == level))
            throw new UsageException($"There is no level \"{level}\" for this mode. There are: {string.Join(", ", levels.Select(static known => known.Name))}.");
        int players = options.Whole("players", 10);
        if (players is < 1 or > 10)
            throw new UsageException($"--players takes a number from 1 to 10, not {players}.");
        return new MatchWish
        {
            Scene = MatchScene.Name,
            Mode = mode,
            Level = Array.Find(levels, known => known.Name == level),
            Players = options.Has("server") ? 1 : players,
        };
    }

    /// <summary>Whoever names ports meets the server that listens there, whose ever it is.</summary>
    static LocalServerOptions ChoosePorts(Options options, out IDisposable? claim)
    {
        claim = null;
        LocalServerOptions named = ServerCommand.ReadOptions(options);
        if (options.Has("server"))
            return named;
        if (!options.Has("relay-port") && !options.Has("services-port"))
            return OwnPorts.Choose(named, out claim);
        OwnPorts.Note(named);
        return named;
    }

    /// <summary>One server in the place of those in the data files: another machine's, or this one's at other ports.</summary>
    static void UseServer(Options options, LocalServerOptions ports)
    {
        if (!options.Has("server") && (ports.RelayPort, ports.ServicesPort) == (RelayServerOptions.DefaultPort, RpcDoorSettings.DefaultPort))
            return;
        string host = options.Text("server", "127.0.0.1");
        RegionCatalog.UseServer(host, ports.RelayPort);
        VornSettings.UseServer(host, ports.ServicesPort);
    }
}
