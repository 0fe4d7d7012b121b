using Microsoft.Extensions.Logging;
using Quorvane.Backend;

namespace Quorvane.Zandrove.App.Server;

/// <summary>The server that all windows share, while it starts: the game opens its window and builds its menu meanwhile.</summary>
/// <param name="claim">See <see cref="OwnPorts.Choose"/>.</param>
sealed class StartingServer(LocalServerOptions options, IDisposable? claim, ILogger log) : IDisposable
{
    Task<SharedServer> start = Begin(options, claim, log);

    /// <summary>Fails as <see cref="SharedServer.StartAsync"/> does.</summary>
    public Task Start => start;

    /// <summary>Why it didn't start. Null when it did, and before that is known.</summary>
    public Exception? Failure => start.Exception?.InnerException;

    /// <summary>The same, if that is the reason.</summary>
    public DamagedStoreException? Damage => Failure?.InnerException as DamagedStoreException;

    /// <inheritdoc cref="SharedServer.IsOfAnother"/>
    public bool IsOfAnother => start.IsCompletedSuccessfully && start.Result.IsOfAnother;

    /// <summary>After a failure. Ports that the player has named are theirs without a claim.</summary>
    public void Retry() => start = Begin(options, claim == null ? null : OwnPorts.Claim(options), log);

    /// <inheritdoc cref="SharedServer.RenewLogIn"/>
    public async Task<bool> RenewLogIn(string name, string secret) => await (await start).RenewLogIn(name, secret);

    public void Dispose()
    {
        ((IAsyncResult)start).AsyncWaitHandle.WaitOne();
        if (start.IsCompletedSuccessfully)
            start.Result.Dispose();
    }

    static Task<SharedServer> Begin(LocalServerOptions options, IDisposable? claim, ILogger log) => Task.Run(async () =>
    {
        using (claim)
            return await SharedServer.StartAsync(options, log);
    });
}
