using Microsoft.Extensions.Logging;
using Quorvane.Relay;
using Quorvane.RelayServer;

namespace Quorvane.Zandrove.App.Server;

/// <summary>The servers that a game needs, inside this process. They end with it, or when they are disposed of.</summary>
public sealed class LocalServer : IDisposable
{
    readonly UdpRelay relay;

    /// <exception cref="RelayStartException">The relay's port is taken.</exception>
    public LocalServer(RelayServerOptions relayOptions, ILogger log) => relay = new UdpRelay(relayOptions, log);

    public int RelayPort => relay.Port;

    /// <summary>
    /// Starts a server that only this machine reaches, or finds the one that runs already: a second window meets the first.
    /// </summary>
    /// <returns>None when another process serves.</returns>
    public static async Task<LocalServer?> StartUnlessRunningAsync(int relayPort, ILogger log)
    {
        try
        {
            return new LocalServer(new RelayServerOptions { Port = relayPort, LoopbackOnly = true }, log);
        }
        catch (RelayStartException)
        {
            var ping = new RelayPing("127.0.0.1", relayPort, TimeProvider.System);
            if (await ping.MeasureAsync() < 0)
                throw;
            log.LogInformation("Using the server that runs on port {Port} already.", relayPort);
            return null;
        }
    }

    public void Dispose() => relay.Dispose();
}
