using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// Where work for the main thread runs. Both schedulers stand in front of the world's own queue, which the frame drains twice: before the
/// components' steps and after their late steps.
/// </summary>
public static class SchedulerHost
{
    static readonly Slot<int> ThreadId = new(static () => Environment.CurrentManagedThreadId);
    static readonly Slot<MainThreadTaskScheduler> Frame = new(static () => new MainThreadTaskScheduler("Frame"));
    static readonly Slot<MainThreadTaskScheduler> LateFrame = new(static () => new MainThreadTaskScheduler("Late frame"));

    /// <summary>The thread that ran <see cref="Initialize"/>, or that asked first: a world is current on its main thread alone.</summary>
    public static int MainThreadId => ThreadId.Value;

    public static MainThreadTaskScheduler FrameScheduler => Frame.Value!;

    public static MainThreadTaskScheduler LateFrameScheduler => LateFrame.Value!;

    public static TaskScheduler ThreadPoolScheduler => TaskScheduler.Default;

    /// <summary>Called once at start-up, on the main thread. The world's synchronization context is in place already.</summary>
    public static void Initialize() => ThreadId.Value = Environment.CurrentManagedThreadId;
}
