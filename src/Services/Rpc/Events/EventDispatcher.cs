using System.Collections.Concurrent;
using System.Threading.Channels;
using Microsoft.Extensions.Logging;

namespace Quorvane.RpcSupport;

/// <summary>
/// Hands the events of one connection to the registered listeners: one event at a time, in the order they came.
/// While it is paused they wait.
/// </summary>
public sealed class EventDispatcher(ILogger log)
{
    const int MostWaiting = 100_000;

    readonly Channel<Func<Task>> queue = Channel.CreateBounded<Func<Task>>(new BoundedChannelOptions(MostWaiting) { SingleReader = true });
    readonly TaskCompletionSource ended = new(TaskCreationOptions.RunContinuationsAsynchronously);
    readonly ConcurrentDictionary<object, EventHandlerBinding> bindings = new(ReferenceEqualityComparer.Instance);
    volatile TaskCompletionSource? paused;

    public bool Paused
    {
        get => paused is not null;
        set
        {
            if (value)
                Interlocked.CompareExchange(ref paused, new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously), null);
            else
                Interlocked.Exchange(ref paused, null)?.SetResult();
        }
    }

    /// <exception cref="InvalidDataException">The server sends events faster than anybody could handle them.</exception>
    public void Enqueue(Protobuf.EventResponse message)
    {
        if (!queue.Writer.TryWrite(() => Deliver(message)))
            throw new InvalidDataException($"More than {MostWaiting} events are waiting.");
    }

    /// <summary>Completes when all events that came before are handled, or when no more will be.</summary>
    public Task CatchUp()
    {
        var reached = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        bool waits = queue.Writer.TryWrite(() =>
        {
            reached.SetResult();
            return Task.CompletedTask;
        });
        return waits ? Task.WhenAny(reached.Task, ended.Task) : Task.CompletedTask;
    }

    public void Register(object listener)
    {
        if (!bindings.TryAdd(listener, new EventHandlerBinding(listener, log)))
            log.LogError("{Listener} is registered already; it is not added a second time.", listener.GetType().Name);
    }

    public void Unregister(object listener) => bindings.TryRemove(listener, out _);

    /// <summary>Delivers until it is cancelled. An event handler that runs then is finished first.</summary>
    public async Task Run(CancellationToken cancellation)
    {
        try
        {
            while (await queue.Reader.WaitToReadAsync(cancellation))
            {
                // One event for each look at the pause: whatever came after it began stays in the queue.
                if (paused is { } pause)
                    await pause.Task.WaitAsync(cancellation);
                else if (queue.Reader.TryRead(out Func<Task>? next))
                    await next();
            }
        }
        finally
        {
            ended.SetResult();
        }
    }

    async Task Deliver(Protobuf.EventResponse message)
    {
        foreach (EventHandlerBinding binding in bindings.Values)
            await binding.Deliver(message);
    }
}
