using Microsoft.Extensions.Logging;

namespace Quorvane.Zandrove.App.Server;

/// <summary>The server that all windows share, while it starts: the game opens its window and builds its menu meanwhile.</summary>
sealed class StartingServer(LocalServerOptions options, ILogger log) : IDisposable
{
    readonly Task<SharedServer> start = Task.Run(() => SharedServer.StartAsync(options, log));

    /// <summary>Fails as <see cref="SharedServer.StartAsync"/> does.</summary>
    public Task Start => start;

    public void Dispose()
    {
        ((IAsyncResult)start).AsyncWaitHandle.WaitOne();
        if (start.IsCompletedSuccessfully)
            start.Result.Dispose();
    }
}
