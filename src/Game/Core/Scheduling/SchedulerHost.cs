using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// Where work for the main thread runs. The scheduler stands in front of the world's own queue, which the frame drains twice: before
/// the components' steps and after their late steps.
/// </summary>
public static class SchedulerHost
{
    static readonly Slot<int> ThreadId = new(static () => Environment.CurrentManagedThreadId);
    static readonly Slot<MainThreadTaskScheduler> Frame = new(static () => new MainThreadTaskScheduler("Frame"));

    /// <summary>The thread that ran <see cref="Initialize"/>, or that asked first: a world is current on its main thread alone.</summary>
    public static int MainThreadId => ThreadId.Value;

    public static MainThreadTaskScheduler FrameScheduler => Frame.Value!;

    /// <summary>Called once at start-up, on the main thread. The world's synchronization context is in place already.</summary>
    public static void Initialize() => ThreadId.Value = Environment.CurrentManagedThreadId;
}
