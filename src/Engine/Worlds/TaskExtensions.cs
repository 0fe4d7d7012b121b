using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

public static class TaskExtensions
{
    /// <summary>Lets a task run that nobody awaits. Its failure reaches the log; a cancellation is no failure.</summary>
    public static void Forget(this Task task)
    {
        ILogger log = World.Current.Log;
        if (task.IsCompletedSuccessfully)
            return;
        task.ContinueWith(
            t => log.LogError(t.Exception!.GetBaseException(), "A task that nobody awaits failed"),
            CancellationToken.None,
            TaskContinuationOptions.OnlyOnFaulted | TaskContinuationOptions.ExecuteSynchronously,
            TaskScheduler.Default);
    }
}
