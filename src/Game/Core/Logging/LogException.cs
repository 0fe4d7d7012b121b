using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;
using Microsoft.Extensions.Logging;
using Quorvane.Engine;
using Quorvane.Zandrove;

namespace Quorvane.Zandrove2;

/// <summary>
/// Takes exceptions from places that they must not leave, and raises them again on the main thread, one a frame, where
/// they surface as any other failure. None is lost with a scene.
/// </summary>
public sealed class LogException : Component
{
    /// <summary>What fails more often than there are frames would pile up.</summary>
    const int MostWaiting = 100;

    static readonly SharedComponent<LogException> Shared = new();
    static readonly Slot<ConcurrentQueue<Exception>> Waiting = new(static () => new ConcurrentQueue<Exception>());

    readonly ConcurrentQueue<Exception> pending = Waiting.Value!;

    /// <summary>Main thread only. The result may be used from any thread.</summary>
    public static LogException Instance => Shared.GetOrMake(static () => new LogException());

    /// <summary>Any thread.</summary>
    public void Enqueue(Exception exception) => pending.Enqueue(exception);

    public override void Update(float seconds)
    {
        LogAllBut(MostWaiting);
        if (pending.TryDequeue(out Exception? exception))
            ExceptionDispatchInfo.Throw(exception);
    }

    public override void OnDestroyed()
    {
        Shared.Forget(this);
        if (World.HasEnded)
            LogAllBut(0);   // no frame follows in which they could be raised
    }

    void LogAllBut(int count)
    {
        while (pending.Count > count && pending.TryDequeue(out Exception? exception))
            World.Log.LogError(exception, "A failure that had no frame left");
    }
}
