using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Backend;
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Web;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Tests.Services;

/// <summary>The services in this process, with a clock that can be moved on: a match that took no time counts for nothing.</summary>
sealed class QuickServices : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("services").FullName;
    readonly MovableClock clock = new();
    readonly OnlineServices services;
    readonly RpcDoor door;

    public QuickServices()
    {
        services = new OnlineServices(
            new OnlineServicesOptions { DataFolder = folder, HasTestAccounts = true, HasNoLimitOfAccounts = true, Time = clock }, NullLogger.Instance);
        door = new RpcDoor(new RpcDoorSettings { Port = 0 }, NullLogger.Instance);
        _ = new RpcServices(services, door);
        _ = new WebServices(services, new WebDoor(door, NullLogger.Instance));
        door.Start();
    }

    /// <summary>Lets a player be in a match for some minutes, and then sends what the game sends at its end.</summary>
    /// <returns>What is stored of the player then.</returns>
    public IReadOnlyDictionary<string, long> Keep(int window, FoxieMessage statistics)
    {
        using var player = new PlayingWindow(Path.Join(folder, "game"), window, door.Port);
        player.Wait(() => player.Services.IsConnected, "log-in");
        string id = player.Services.GetOwnPlayer()!.Id;
        player.Services.Send(new FoxieMessage(FoxieTypes.RoomNotice) { ["room"] = RoomText.Of("eu", "match") });
        player.Wait(() => services.Players.PresenceOf(id).Room != null, "place in the room");
        clock.Ahead += TimeSpan.FromMinutes(5);
        player.Services.Send(statistics);
        player.Wait(() => services.Matches.CountersOf(id)["matches"] == 1, "statistics");
        return services.Matches.CountersOf(id);
    }

    public void Dispose()
    {
        door.DisposeAsync().AsTask().Wait();
        services.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    sealed class MovableClock : TimeProvider
    {
        public TimeSpan Ahead { get; set; }

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Ahead;
    }
}
