using System.Data.Common;
using System.Net.Sockets;
using System.Security.Cryptography;
using Microsoft.Extensions.Logging;
using Quorvane.Backend;
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Web;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.RelayServer.Simulation;

namespace Quorvane.Zandrove.App.Server;

public sealed record LocalServerOptions
{
    /// <summary>Accounts, items and everything else that must last.</summary>
    public required string DataFolder { get; init; }

    /// <summary>0 takes any free one, here and below.</summary>
    public int RelayPort { get; init; } = RelayServerOptions.DefaultPort;

    public int ServicesPort { get; init; } = RpcDoorSettings.DefaultPort;

    /// <summary>
    /// Reachable from this machine only. Then everybody may enter the relay, and the test accounts exist. Otherwise the line is encrypted,
    /// and the relay asks for the ticket that players get from the services.
    /// </summary>
    public bool LoopbackOnly { get; init; }

    /// <summary>Players reach the relay over a line as bad as this, to try how the game plays then. Null for their own.</summary>
    public LineQuality? Line { get; init; }
}

/// <summary>The server can't start; the message says why, and what to do.</summary>
public sealed class ServerStartException(string message, Exception inner) : Exception(message, inner);

/// <summary>The servers that a game needs, inside this process: relay and online services. They end with it, or when they are disposed of.</summary>
public sealed class LocalServer : IDisposable
{
    const int MostUnanswered = 2;

    static readonly TimeSpan TimeOfOtherToStart = TimeSpan.FromSeconds(10);
    static readonly TimeSpan TimeToSayGoodbye = TimeSpan.FromSeconds(1);
    static readonly TimeSpan TimeBetweenTries = TimeSpan.FromSeconds(0.25);

    readonly UdpRelay relay;
    readonly UdpProxy? line;
    readonly OnlineServices services;
    readonly RpcDoor door;
    readonly WebDoor web;

    /// <exception cref="RelayStartException">The relay's port is taken.</exception>
    /// <exception cref="ServerStartException">The services' port or the data folder is taken.</exception>
    public LocalServer(LocalServerOptions options, ILogger log)
    {
        byte[] relayKey = RandomNumberGenerator.GetBytes(32);
        relay = new UdpRelay(
            new RelayServerOptions
            {
                Port = options.Line == null ? options.RelayPort : 0,
                LoopbackOnly = options.LoopbackOnly || options.Line != null,
                TicketKey = relayKey,
                AdmitsGuests = options.LoopbackOnly,
            },
            log);
        try
        {
            if (options.Line != null)
                line = new UdpProxy(relay.Port, options.Line, options.RelayPort, options.LoopbackOnly);
            services = new OnlineServices(
                new OnlineServicesOptions
                {
                    DataFolder = options.DataFolder,
                    HasTestAccounts = options.LoopbackOnly,
                    HasNoLimitOfAccounts = options.LoopbackOnly,
                    RelayKey = relayKey,
                    BelievesPlaces = options.LoopbackOnly,
                },
                log);
            door = new RpcDoor(
                new RpcDoorSettings
                {
                    Port = options.ServicesPort,
                    Certificate = options.LoopbackOnly ? null : ServerCertificate.LoadOrCreate(Path.Combine(options.DataFolder, "certificate.p12")),
                },
                log);
            _ = new RpcServices(services, door);
            web = new WebDoor(door, log);
            _ = new WebServices(services, web);
            door.Start();
        }
        catch (SocketException error)
        {
            Dispose();
            throw new ServerStartException(
                $"The services can't open TCP port {options.ServicesPort}. Another program uses it; choose another port or end that program.", error);
        }
        catch (Exception error) when (error is DamagedStoreException or InvalidDataException)
        {
            Dispose();
            throw new ServerStartException(error.Message, error);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or NotSupportedException or DbException)
        {
            Dispose();
            throw new ServerStartException(
                $"The services can't use {options.DataFolder}: {error.Message} If another server runs there, end it or name another folder.", error);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    public int RelayPort => line?.Port ?? relay.Port;

    public int ServicesPort => door.Port;

    /// <inheritdoc cref="LogIns.Renew"/>
    public Task<bool> RenewLogIn(string name, string secret) => services.LogIns.Renew(name, secret);

    /// <summary>
    /// Starts a server that only this machine reaches, or finds the one that runs already: a second window meets the first.
    /// </summary>
    /// <returns>None when another process serves.</returns>
    public static async Task<LocalServer?> StartUnlessRunningAsync(LocalServerOptions options, ILogger log)
    {
        var ping = new RelayPing("127.0.0.1", options.RelayPort, TimeProvider.System);
        long start = TimeProvider.System.GetTimestamp();
        int unanswered = 0;
        while (true)
        {
            Exception failure;
            try
            {
                return new LocalServer(options with { LoopbackOnly = true }, log);
            }
            catch (Exception error) when (error is RelayStartException or ServerStartException)
            {
                failure = error;
            }

            // While another one starts or ends, its relay runs alone. When it has ended, ports and files may need a moment to be free.
            bool hasRelay = failure is RelayStartException && await ping.MeasureAsync() >= 0;
            if (hasRelay && await HasServices(options.ServicesPort))
            {
                log.LogInformation("Using the server that runs on ports {Relay} and {Services} already.", options.RelayPort, options.ServicesPort);
                return null;
            }

            if (!hasRelay && ++unanswered == MostUnanswered)
                throw failure;
            if (hasRelay && TimeProvider.System.GetElapsedTime(start) > TimeOfOtherToStart)
            {
                throw new ServerStartException(
                    $"A relay runs on this machine, but no services on TCP port {options.ServicesPort}. End that server, or choose other ports.", failure);
            }

            await Task.Delay(TimeBetweenTries);
        }
    }

    /// <summary>Tells all players that the server ends. Not for one that another window goes on with: nobody notices that.</summary>
    public Task SayGoodbyeAsync()
    {
        web.AnnounceEnd();
        return Task.Delay(TimeToSayGoodbye);
    }

    /// <summary>Players' last requests are still carried out.</summary>
    public void Dispose()
    {
        door?.DisposeAsync().AsTask().Wait();
        services?.Dispose();
        line?.Dispose();
        relay.Dispose();
    }

    static async Task<bool> HasServices(int port)
    {
        try
        {
            using var socket = new TcpClient();
            await socket.ConnectAsync("127.0.0.1", port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
