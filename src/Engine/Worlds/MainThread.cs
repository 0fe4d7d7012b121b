using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>
/// Work for a world's main thread, from any thread. The world drains it twice a frame; one drain runs only what was
/// queued when it began, so that a loop of awaits never holds the frame.
/// </summary>
public sealed class MainThread : SynchronizationContext
{
    readonly World world;
    readonly Lock gate = new();
    (SendOrPostCallback Work, object? State)[] queue = new (SendOrPostCallback, object?)[64];
    (SendOrPostCallback Work, object? State)[] running = new (SendOrPostCallback, object?)[64];
    int queued;
    bool draining;

    internal MainThread(World world) => this.world = world;

    /// <summary>True where this world is current: its game code may run here.</summary>
    public bool IsHere => World.TryCurrent == world;

    /// <summary>Runs the work at the next drain, in the order in which it was posted.</summary>
    public override void Post(SendOrPostCallback d, object? state)
    {
        lock (gate)
        {
            if (queued == queue.Length)
                Array.Resize(ref queue, queued * 2);
            queue[queued++] = (d, state);
        }
    }

    public void Post(Action work) => Post(static state => ((Action)state!)(), work);

    /// <summary>Runs the work and returns when it has ended: at once on the main thread, at the next drain from another.</summary>
    public override void Send(SendOrPostCallback d, object? state)
    {
        if (IsHere)
        {
            d(state);
            return;
        }

        var done = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        Post(
            _ =>
            {
                try
                {
                    d(state);
                    done.SetResult();
                }
                catch (Exception e)
                {
                    done.SetException(e);
                }
            },
            null);
        done.Task.GetAwaiter().GetResult();
    }

    public override SynchronizationContext CreateCopy() => this;

    internal void Drain()
    {
        if (draining)
            return;

        int count;
        lock (gate)
        {
            (queue, running) = (running, queue);
            count = queued;
            queued = 0;
        }

        draining = true;
        for (int i = 0; i < count; i++)
        {
            var (work, state) = running[i];
            running[i] = default;
            try
            {
                work(state);
            }
            catch (Exception e)
            {
                world.Log.LogError(e, "Work on the main thread failed");
            }
        }

        draining = false;
    }
}
