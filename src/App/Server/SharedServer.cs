using System.Net.NetworkInformation;
using Microsoft.Extensions.Logging;
using Quorvane.Backend;
using Quorvane.RelayServer;

namespace Quorvane.Zandrove.App.Server;

/// <summary>
/// The server that all windows of a player share. It runs inside the first one. When that one is closed, another takes over, so that
/// nobody is left before a dead connection. A guest on the server of somebody else waits for that one: theirs knows nothing of what the
/// two have there, and whoever came back would meet an empty account.
/// </summary>
public sealed class SharedServer : IDisposable
{
    static readonly TimeSpan TimeBetweenLooks = TimeSpan.FromSeconds(1);

    readonly CancellationTokenSource ended = new();
    readonly LocalServerOptions options;
    readonly ILogger log;
    readonly Task watch;
    LocalServer? own;

    SharedServer(LocalServer? own, LocalServerOptions options, ILogger log)
    {
        this.own = own;
        this.options = options with { LoopbackOnly = true };
        this.log = log;
        IsOfAnother = own == null && !Store.IsInUse(options.DataFolder);
        watch = own == null && !IsOfAnother ? TakeOverWhenFree() : Task.CompletedTask;
    }

    /// <summary>It belongs to another user of this machine, who keeps its data.</summary>
    public bool IsOfAnother { get; }

    /// <exception cref="RelayStartException">The relay's port is taken by something else.</exception>
    /// <exception cref="ServerStartException">The services' port or the data folder is taken.</exception>
    public static async Task<SharedServer> StartAsync(LocalServerOptions options, ILogger log) =>
        new(await LocalServer.StartUnlessRunningAsync(options, log), options, log);

    /// <inheritdoc cref="LocalServer.RenewLogIn"/>
    /// <returns>False also while another window serves.</returns>
    public Task<bool> RenewLogIn(string name, string secret) => own?.RenewLogIn(name, secret) ?? Task.FromResult(false);

    public void Dispose()
    {
        ended.Cancel();
        watch.Wait();
        own?.Dispose();
        ended.Dispose();
    }

    async Task TakeOverWhenFree()
    {
        string? lastReason = null;
        while (own == null)
        {
            await Task.Delay(TimeBetweenLooks, ended.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (ended.IsCancellationRequested)
                return;
            if (IsServed())
                continue;
            try
            {
                own = new LocalServer(options, log);
                log.LogInformation("The server of another window has ended; this one serves now.");
            }
            catch (RelayStartException)
            {
                // A third window was faster.
            }
            catch (ServerStartException error)
            {
                if (error.Message != lastReason)   // it is tried every second
                    log.LogWarning(error, "The server of another window has ended, but this one can't serve yet.");
                lastReason = error.Message;
            }
        }
    }

    /// <summary>Asks the system, since a relay that finds its port taken leaves a socket behind each time until memory is collected.</summary>
    bool IsServed() => Array.Exists(IPGlobalProperties.GetIPGlobalProperties().GetActiveUdpListeners(), socket => socket.Port == options.RelayPort);
}
