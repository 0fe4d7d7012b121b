using System.Collections.Concurrent;
using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn;

/// <summary>
/// Reports what happens in the game, in small batches. Logging never waits and never fails; events logged while
/// signed out are dropped, and so is a batch that can't be sent.
/// </summary>
public sealed class AnalyticsService(VornClient client, AnalyticsRemoteService remote) : VornServiceBase
{
    /// <summary>A batch is closed once it holds more than this, so the longest has one more.</summary>
    const int MaxBatch = 20;

    static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(200);

    readonly ConcurrentQueue<AnalyticsEvent> queue = new();
    readonly Lock starting = new();
    volatile CancellationTokenSource? sending;

    public int QueuedCount => queue.Count;

    public void LogEvent(string eventName, string detail, int value) => Add(new(eventName, detail, value, Flag: true));

    public void LogUnflaggedEvent(string eventName, string detail, int value) =>
        Add(new(eventName, detail, value, Flag: false));

    /// <summary>Starts sending; only one loop runs, however often the player signs in.</summary>
    public override Task Load()
    {
        lock (starting)
        {
            if (sending is null)
            {
                sending = new CancellationTokenSource();
                CancellationToken stopped = sending.Token;
                _ = Task.Run(() => SendLoop(stopped));
            }
        }

        return Task.CompletedTask;
    }

    /// <summary>Stops sending. What is queued waits for the next sign-in.</summary>
    public override void ResetState()
    {
        lock (starting)
        {
            sending?.Cancel();
            sending = null;
        }
    }

    public override void Release() => ResetState();

    void Add(AnalyticsEvent logged)
    {
        if (sending is not null)
            queue.Enqueue(logged);
    }

    async Task SendLoop(CancellationToken stopped)
    {
        while (!stopped.IsCancellationRequested)
        {
            await Task.Delay(Pause, stopped).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (!stopped.IsCancellationRequested && client.IsOnline)
                await SendBatch(stopped);
        }
    }

    async Task SendBatch(CancellationToken stopped)
    {
        var batch = new List<AnalyticsEvent>();
        while (batch.Count <= MaxBatch && queue.TryDequeue(out AnalyticsEvent? logged))
            batch.Add(logged);
        if (batch.Count == 0)
            return;

        try
        {
            await remote.Event([.. batch.Select(MessageOf)], stopped);
            client.Log.LogDebug("{Count} analytics events were sent.", batch.Count);
        }
        catch (Exception error)
        {
            client.Log.LogDebug("{Count} analytics events are lost: {Reason}", batch.Count, error.Message);
        }
    }

    static Protobuf.UserEvent MessageOf(AnalyticsEvent logged) => new()
    {
        EventName = logged.EventName,
        Detail = logged.Detail,
        Value = logged.Value,
        Flag = logged.Flag,
    };
}
