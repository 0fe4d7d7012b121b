/*
 * Measures the menu's social side in two ways. Lobby, friends and talk each get a world of their
 * own in one shared hidden window, with invented services that answer and push messages inside
 * this process. Delivery instead starts a real server process and logs two worlds in to it, which
 * run without a window. OpenMenu prepares a world for the first kind and LogIn for the second;
 * MeasureNews compares frames with and without a change. The main scene has to be registered
 * before Measure is called.
 */
using System.Diagnostics;
using System.Globalization;
using Quorvane.Backend.Simulation;
using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Bench.Menu;

/// <summary>A full lobby, long lists and long talks, and how fast a message is with a friend.</summary>
static class PeopleBench
{
    const float FrameTime = 1f / 60;
    const int Friends = 2000;
    const int Lines = 5000;
    const int Rounds = 100;
    const string PartnerId = "10000004";

    /// <summary>
    /// Counted from the start of one message to the start of the next, so 100 rounds take at least
    /// 50 seconds.
    /// </summary>
    static readonly TimeSpan Pause = TimeSpan.FromSeconds(0.5);

    public static async Task Measure(FigureReport report)
    {
        using (var window = new GameWindow("Zandrove", 1280, 720, visible: false))
        {
            MeasureLobby(report, window);
            MeasureFriends(report, window);
            MeasureTalk(report, window);
        }

        await MeasureDelivery(report);
    }

    static void MeasureLobby(FigureReport report, GameWindow window)
    {
        using World world = OpenMenu(window, PeoplePages.WithLobby(joinable: true, "Felix"), out _);
        var times = new FrameTimes();
        // 400 frames, of which the first 100 are not counted.
        for (int frame = 0; frame < 4 * Rounds; frame++)
            times.Measure(() => window.Step(world, FrameTime), frame >= Rounds);
        report.AtMost("a frame of a full lobby, median", times.Clock(0.5), "ms", 10);
    }

    static void MeasureFriends(FigureReport report, GameWindow window)
    {
        FoxieMessage profile = InventedProfile.Make();
        profile[ProfileKeys.Friends] = Enumerable.Range(0, Friends).Select(i => FriendOf(i, OnlineStatus.StateOffline)).ToArray();
        using World world = OpenMenu(window, profile, out InventedServices server);
        using (world.Enter())
        {
            MainController.Instance!.Open(FriendsController.Instance!).Forget();
            FriendsController.Instance!.ShowFriendsTab();
        }

        // Rounds 0 to 99 touch friends 0, 7, 14 and so on up to 693, so each round turns another
        // friend from offline to online. The highest index has to stay below Friends, or the news
        // would be of somebody who isn't in the list.
        report.AtMost($"one of {Friends} friends changes, on the main thread", MeasureNews(window, world, i => server.Push(new FoxieMessage(FoxieTypes.FriendUpdate)
        {
            ["player"] = FriendOf(i * 7, OnlineStatus.StateOnline),
        })), "ms", 5);
    }

    static void MeasureTalk(FigureReport report, GameWindow window)
    {
        using World world = OpenMenu(window, InventedProfile.Make(), out InventedServices server);
        PlayerText partner = InventedProfile.Player("Greta");
        long now = In(world, DateText.NowUnixMillis);
        server.Answers[FoxieTypes.GetConversations] = _ => new FoxieMessage { ["list"] = new[] { new ConversationText(partner, 0, "", now).Write() } };
        // Ids run from 5000 down to 1. A request with "before" asks for older lines and gets none,
        // so the first answer is the whole talk.
        server.Answers[FoxieTypes.GetMessages] = request => new FoxieMessage
        {
            ["list"] = request.FindText("before") != null ? [] : Enumerable.Range(0, Lines).Select(i => LineOf(Lines - i)).ToArray(),
        };
        using (world.Enter())
            MessagesController.Instance!.OpenConversationWithId(PartnerId);
        // New lines get the ids from 5001 on, so none repeats one that the talk already has.
        report.AtMost($"one more line in a talk of {Lines}, on the main thread", MeasureNews(window, world, i => server.Push(new FoxieMessage(FoxieTypes.ChatMessage)
        {
            ["message"] = LineOf(Lines + 1 + i),
        })), "ms", 1);

        string LineOf(int id) => new ChatMessageText(partner, $"line {id} of a talk that has gone on for years", now, id).Write();
    }

    /// <returns>By how many ms a frame with news takes longer than one without, on the average.</returns>
    static double MeasureNews(GameWindow window, World world, Action<int> tell)
    {
        // Quiet and changed frames alternate, so that a slow spell of the machine falls on both.
        // News is pushed between the two timed frames: the push itself isn't timed, only what the
        // next frame does with it. Noise can make the difference negative.
        var quiet = new FrameTimes();
        var changed = new FrameTimes();
        for (int frame = 0; frame < 2 * Rounds; frame++)
            window.Step(world, FrameTime);
        for (int round = 0; round < Rounds; round++)
        {
            quiet.Measure(() => window.Step(world, FrameTime), isCounted: true);
            tell(round);
            changed.Measure(() => window.Step(world, FrameTime), isCounted: true);

            // What is scrolled or faded in by it isn't part of either.
            for (int frame = 0; frame < 20; frame++)
                window.Step(world, FrameTime);
        }

        return changed.MainThread - quiet.MainThread;
    }

    /// <summary>Two players on one server: from the moment in which one sends, until the other one's screen shows it.</summary>
    static async Task MeasureDelivery(FigureReport report)
    {
        // The process id keeps benches that run at the same time out of each other's folders. The
        // worlds and the server are disposed when the try block is left, in that order, so the
        // server has ended before its folder is deleted.
        string folder = Path.Combine(Device.UserFolder("Zandrove"), $"bench people {Environment.ProcessId}");
        try
        {
            using ServerProcess server = await ServerProcess.StartAsync(typeof(PeopleBench).Assembly.Location, folder);
            using World first = LogIn(server.ServicesPort, 1), second = LogIn(server.ServicesPort, 2);
            World[] both = [first, second];
            // The rounds below read each player's id without checking for null, so both have to be
            // known first.
            Run(both, () => both.All(static world => In(world, static () => FoxieVorn.Instance!.GetOwnPlayer() != null)));
            int heard = 0;
            // One counter for both worlds. It works as long as a message raises the event once in
            // the two together, at the receiver.
            foreach (World world in both)
                In(world, () => FoxieVorn.Instance!).ChatMessageReceived.Add(_ => heard++);
            var times = new List<double>();
            for (int i = 0; i < Rounds; i++)
            {
                // In turns, and with pauses: who writes faster is refused.
                long start = Stopwatch.GetTimestamp();
                string partnerId = In(both[(i + 1) % 2], static () => FoxieVorn.Instance!.GetOwnPlayer()!.Id);
                Task sent = In(both[i % 2], () => FoxieVorn.Instance!.SendPrivateMessage(partnerId, "hello"));
                // Before round i, i messages have been heard, so a count above i means that this
                // one has arrived. A failed send ends the wait too, and the await below then
                // throws its exception.
                Run(both, () => heard > i || sent.IsFaulted);
                times.Add(Stopwatch.GetElapsedTime(start).TotalSeconds);
                Run(both, () => sent.IsCompleted && Stopwatch.GetElapsedTime(start) > Pause);
                await sent;
            }

            times.Sort();
            report.Note("from Enter to the friend's screen, median", times[times.Count / 2], "s");
            // With 100 times the index is 98, the second slowest: a single outlier doesn't decide.
            report.AtMost("from Enter to the friend's screen, p99", times[(int)(times.Count * 0.99) - 1], "s", 0.4);
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>
    /// The number tells the two log-ins apart, as both use the same name. The connection is
    /// installed while the world is entered, so each world has its own, and the caller disposes the
    /// world.
    /// </summary>
    static World LogIn(int port, int window)
    {
        var world = new World(new WorldOptions { RealTime = TimeProvider.System });
        using World.Scope scope = world.Enter();
        FoxieVorn.Install(() => new ServicesSocket("127.0.0.1", port, (_, _, _, _) => false), new ServicesLogIn("bench", window)).Connect();
        return world;
    }

    /// <summary>As fast as the game runs.</summary>
    static void Run(World[] worlds, Func<bool> isDone)
    {
        // The condition is only looked at between rounds of steps, so a measured delivery includes
        // the sleep of about 17 ms that ends each round.
        while (!isDone())
        {
            foreach (World world in worlds)
                world.Step(FrameTime);
            Thread.Sleep(TimeSpan.FromSeconds(FrameTime));
        }
    }

    /// <summary>
    /// FoxieVorn.Instance is that of the entered world, so whatever reads it from outside goes
    /// through here.
    /// </summary>
    static T In<T>(World world, Func<T> read)
    {
        using (world.Enter())
            return read();
    }

    /// <summary>
    /// The services are put in place before the scene loads, so that the menu finds them when it
    /// starts. The world is left again on return; the caller disposes it and enters it when needed.
    /// </summary>
    static World OpenMenu(GameWindow window, FoxieMessage profile, out InventedServices server)
    {
        var world = new World(new WorldOptions { RealTime = TimeProvider.System });
        using World.Scope scope = world.Enter();
        server = InventedServices.For(profile);
        world.Scenes.Load(SceneNames.Main);
        while (!MainController.WhenReady().IsCompleted || MenuWorld.Instance is not { IsSeen: true })
            window.Step(world, FrameTime);
        return world;
    }

    static string FriendOf(int i, OnlineStatus status)
    {
        // The same i gives the same id, 14 for example 20000014, which is how an update meets its
        // entry in the list.
        string id = (20_000_000 + i).ToString(CultureInfo.InvariantCulture);
        return new PlayerText(status, id, $"Friend {id}", "", "", "").Write();
    }
}
