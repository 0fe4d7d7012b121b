/*
 * Lets a task await a routine: the await leaves its continuation here, and Complete, called when
 * the routine has ended, stores the outcome and resumes the task.
 */
using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;

namespace Quorvane.Zandrove;

/// <summary>One wait of a task for a routine.</summary>
public sealed class CoroutineAsyncBridge : INotifyCompletion
{
    Action? continuation;
    Exception? failure;

    public bool IsCompleted { get; private set; }

    public CoroutineAsyncBridge GetAwaiter() => this;

    public void OnCompleted(Action continuation) => this.continuation = continuation;

    public void GetResult()
    {
        if (!IsCompleted)
            throw new InvalidOperationException("The routine has not ended yet.");
        if (failure != null)
            ExceptionDispatchInfo.Throw(failure);
    }

    internal void Complete(Exception? routineFailure)
    {
        // Set before the continuation runs, because the resumed await calls GetResult, which reads
        // both.
        failure = routineFailure;
        IsCompleted = true;
        continuation?.Invoke();
    }
}
