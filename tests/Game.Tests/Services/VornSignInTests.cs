/*
 * Runs the online services, their RPC door and a UDP relay in the test process and lets a game
 * world sign in to them over local connections. The constructor starts the servers first and
 * points the game at the ports they got. The tests then wait with Finish and StepUntil, which step
 * the game's frames, because its tasks need them to get ahead. Dispose takes everything down from
 * the game to the data folder.
 */
using Quorvane.Backend;
using Quorvane.Backend.Rpc;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Vorn;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Services;

/// <summary>The game's way to the services and, with their ticket, to a relay that lets nobody else in.</summary>
public sealed class VornSignInTests : IDisposable
{
    /// <summary>
    /// The services and the relay get the same bytes, so that the relay can accept the tickets the
    /// services give out.
    /// </summary>
    static readonly byte[] RelayKey = [1, 2, 3, 4];

    readonly ListLogger serverLog = new();
    readonly string folder = Directory.CreateTempSubdirectory("sign-in").FullName;
    readonly OnlineServices services;
    readonly RpcDoor door;
    readonly UdpRelay relay;
    readonly TestWorld game;

    public VornSignInTests()
    {
        services = new OnlineServices(new OnlineServicesOptions { DataFolder = folder, HasTestAccounts = true, RelayKey = RelayKey }, serverLog);
        door = new RpcDoor(new RpcDoorSettings { Port = 0 }, serverLog);
        // The services are attached to the door before it starts. Port 0 lets the system pick a
        // free one, so the real number is read from door.Port afterwards.
        _ = new RpcServices(services, door);
        door.Start();
        relay = new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true, TicketKey = RelayKey }, serverLog);

        // Last: from here on this thread is the game's.
        game = new TestWorld(new WorldOptions { RealTime = TimeProvider.System });
        VornSettings.UseServer("localhost", door.Port);
        RelayNetwork.Install(new RelayClient(new UdpTransport(game.World.Clock), game.World.Clock, game.Log));
    }

    public void Dispose()
    {
        // The game goes first, while its servers still answer. The folder goes last, once the
        // services that keep their data there are closed.
        game.Dispose();
        door.DisposeAsync().AsTask().Wait();
        relay.Dispose();
        services.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Who_is_signed_in_may_enter_the_relay()
    {
        Assert.False(VornClient.IsInitialized);
        // Without credentials signing in fails, and the calls below show that this failure does
        // not stand in the way of a later attempt.
        Assert.Throws<VornException>(() => Finish(VornSignIn.EnsureOnline()));
        VornSignIn.Credentials = new TokenCredentials("anna");

        // Two parts of the game need it at the same time.
        Task<VornClient> first = VornSignIn.EnsureOnline(), second = VornSignIn.EnsureOnline();
        // Both calls were made before any frame ran, and still they must end in one client.
        Assert.Same(Finish(first), Finish(second));
        Assert.Same(VornClient.Instance.FriendsService, Vorn.Friends.FriendsService.Instance);
        VornPlayer anna = PlayerService.Instance.Player!;
        Assert.True(anna.IsLocalPlayer());

        // The ticket belongs to anna, so a different user id is turned away. The same relay client
        // must then get in with the right id.
        Assert.Equal(ConnectionState.Disconnected, Enter("10000002"));
        Assert.Equal(ConnectionState.Connected, Enter(anna.Id));
    }

    [Fact]
    public void Who_has_watched_a_video_gets_coins()
    {
        VornSignIn.Credentials = new TokenCredentials("anna");
        InventoryService things = Finish(VornSignIn.EnsureOnline()).InventoryService;
        // A player who has no coins yet may have no entry, which counts as 0.
        int before = things.GetQuantities().GetValueOrDefault((int)CurrencyType.Coins);
        Task reward = InventoryManager.GiveAdReward();
        // The finished task and the 20 new coins are both waited for, since the quantities may
        // change in another frame than the one that ends the task.
        StepUntil(() => reward.IsCompleted && things.GetQuantities().GetValueOrDefault((int)CurrencyType.Coins) == before + 20);
        Assert.True(reward.IsCompletedSuccessfully);
    }

    [Fact]
    public void A_second_start_leaves_the_running_services_alone()
    {
        VornEngineApi.Init();
        VornClient running = VornClient.Instance;

        // Neither a second Init nor the loading of another scene may replace the client.
        Assert.Throws<VornException>(VornEngineApi.Init);
        Scenes.Register(nameof(VornSignInTests), static _ => { });
        game.World.Scenes.LoadNow(nameof(VornSignInTests));

        Assert.Same(running, VornClient.Instance);
        // The client lives as long as its world. After that, a reference kept from before has to
        // refuse calls.
        game.World.Dispose();
        Assert.False(VornClient.IsInitialized);
        Assert.Throws<ObjectDisposedException>(() => running.Logout().GetAwaiter().GetResult());
    }

    [Fact]
    public void What_the_game_was_started_for_is_done_once()
    {
        VornEngineApi.SetLaunchParams(LaunchIntentParams.FromCommandLine(["--join-lobby", "17"]));

        // Asking whether there are parameters leaves them in place. Taking them hands them out and
        // clears them, so the second take gives null.
        Assert.True(VornEngineApi.HasLaunchParams);
        Assert.Equal("17", VornEngineApi.TakeLaunchParams()?.LobbyId);
        Assert.Null(VornEngineApi.TakeLaunchParams());
    }

    /// <summary>
    /// Tries to enter the relay and returns the state in which the attempt ended, so Disconnected
    /// means it was refused. Connect has to leave Disconnected at once, since the wait would
    /// otherwise end before the attempt.
    /// </summary>
    ConnectionState Enter(string userId)
    {
        RelayClient client = RelayNetwork.Client;
        client.UserId = userId;
        client.Connect("127.0.0.1", relay.Port, "game", "1");
        StepUntil(() => client.ConnectionState is ConnectionState.Connected or ConnectionState.Disconnected);
        return client.ConnectionState;
    }

    /// <summary>
    /// Blocking on the task would hold up the thread whose frames carry it forward. GetResult then
    /// throws the original exception, which Assert.Throws needs to see its exact type.
    /// </summary>
    T Finish<T>(Task<T> task)
    {
        StepUntil(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Measured in real time, because the servers answer from other threads and sockets. The short
    /// sleep leaves them time, and after 60 seconds the test fails with the game's log as its
    /// message.
    /// </summary>
    void StepUntil(Func<bool> condition)
    {
        long start = TimeProvider.System.GetTimestamp();
        while (!condition())
        {
            Assert.True(TimeProvider.System.GetElapsedTime(start) < TimeSpan.FromSeconds(60), string.Join('\n', game.Log.Lines));
            game.Step();
            Thread.Sleep(5);
        }
    }
}
