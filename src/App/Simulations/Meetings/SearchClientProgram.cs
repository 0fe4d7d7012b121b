using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.App.Simulations.Meetings;

/// <summary>A player who says when they are ready, looks for a match on the next line of input, and tells which room it became.</summary>
static class SearchClientProgram
{
    public static readonly Command Command = new("search-client", "search-client --port N", "", RunAsync);

    const float FrameTime = 1 / 60f;

    static Task<int> RunAsync(Options options)
    {
        GameScenes.Register();
        using var world = new World(new WorldOptions { RealTime = TimeProvider.System, Seed = (ulong)TimeProvider.System.GetTimestamp(), Log = new ConsoleLog() });
        Task<MatchmakingResult> search;
        using (world.Enter())
        {
            RelayNetwork.Install(new RelayClient(new UdpTransport(world.Clock), world.Clock, world.Log));
            RegionCatalog.UseServer("127.0.0.1", options.Port("port", 0));
            var wanted = new SearchGameOptions(GameModeResources.Load(GameModeNames.Deathmatch)) { Levels = [LevelCatalog.Get("square")], SkipPlayerWait = true };
            Console.WriteLine("ready");
            Console.ReadLine();
            search = Matchmaker.Search(RegionCatalog.Regions[0].Code, wanted, null, default);
        }

        while (!search.IsCompleted)
        {
            world.Step(FrameTime);
            Thread.Sleep(TimeSpan.FromSeconds(FrameTime));
        }

        Console.WriteLine(search.GetAwaiter().GetResult().RoomName);

        // The other one may still be on the way into this room, so it must not end here.
        while (true)
        {
            world.Step(FrameTime);
            Thread.Sleep(TimeSpan.FromSeconds(FrameTime));
        }
    }
}
