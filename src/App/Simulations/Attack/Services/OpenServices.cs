using Quorvane.Backend;
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Web;
using Quorvane.Zandrove.App.Simulations.Match;

namespace Quorvane.Zandrove.App.Simulations.Attack.Services;

/// <summary>The services with the game's door, on this machine only. Whatever they log as an error is a fault.</summary>
sealed class OpenServices : IAsyncDisposable
{
    readonly OnlineServices services;
    readonly RpcDoor door;

    public OpenServices(string folder)
    {
        services = new OnlineServices(new OnlineServicesOptions { DataFolder = folder, HasNoLimitOfAccounts = true, RelayKey = RelayKey }, Log);
        door = new RpcDoor(new RpcDoorSettings { Port = 0 }, Log);
        _ = new WebServices(services, new WebDoor(door, Log));
        door.Start();
    }

    public static byte[] RelayKey { get; } = [1, 2, 3];

    public ErrorLog Log { get; } = new();

    public int Port => door.Port;

    /// <summary>All lines break.</summary>
    public async ValueTask DisposeAsync()
    {
        await door.DisposeAsync();
        services.Dispose();
    }
}
