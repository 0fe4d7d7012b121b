using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Runs tasks on a world's main thread, in the order in which they were started.</summary>
public sealed class MainThreadTaskScheduler(string name) : TaskScheduler
{
    readonly LinkedList<Task> queue = new();

    public string Name => name;

    /// <summary>What awaits on the main thread return to.</summary>
    public MainThread SyncContext { get; } = World.Current.MainThread;

    protected override void QueueTask(Task task)
    {
        lock (queue)
            queue.AddLast(task);
        SyncContext.Post(static scheduler => ((MainThreadTaskScheduler)scheduler!).RunNext(), this);
    }

    /// <summary>Allowed only on the main thread, where the task would run anyway.</summary>
    protected override bool TryExecuteTaskInline(Task task, bool taskWasPreviouslyQueued)
    {
        if (!SyncContext.IsHere)
            return false;
        if (taskWasPreviouslyQueued)
        {
            lock (queue)
                queue.Remove(task);
        }

        return TryExecuteTask(task);
    }

    protected override IEnumerable<Task> GetScheduledTasks()
    {
        lock (queue)
            return [.. queue];
    }

    void RunNext()
    {
        Task task;
        lock (queue)
        {
            if (queue.First == null)
                return;   // it ran inline meanwhile
            task = queue.First.Value;
            queue.RemoveFirst();
        }

        TryExecuteTask(task);
    }
}
