namespace Quorvane.Engine;

/// <summary>Steps of a component that go on over several frames. Await its <see cref="Task"/>, or wait for it in another routine.</summary>
public sealed class Routine : IOperation
{
    readonly List<IEnumerator<Wait>> steps = [];
    TaskCompletionSource? done;
    Wait wait;
    int waitsSinceFrame;
    double waitsUntil;
    bool isStepping;

    internal Routine(Component owner, IEnumerator<Wait> first)
    {
        Owner = owner;
        steps.Add(first);
    }

    public bool IsDone { get; private set; }

    /// <summary>The error that ended the routine, or null. It was logged already.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>Ends when the routine ends; fails as it fails; is cancelled when it was stopped.</summary>
    public Task Task
    {
        get
        {
            done ??= new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            if (IsDone)
                SettleTask(wasStopped: steps.Count > 0);
            return done.Task;
        }
    }

    internal Component Owner { get; }

    /// <summary>Ends the routine and what it waits for inside itself. A step that is running finishes first.</summary>
    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        if (!isStepping)
            Dispose();
        SettleTask(wasStopped: true);
    }

    internal bool IsDue(WorldClock clock) => waitsSinceFrame < clock.Frame && clock.Time >= waitsUntil && wait.IsOver;

    internal void Step(WorldClock clock)
    {
        isStepping = true;
        try
        {
            while (!IsDone)
            {
                IEnumerator<Wait> current = steps[^1];
                if (!current.MoveNext())
                {
                    steps.RemoveAt(steps.Count - 1);
                    current.Dispose();
                    if (steps.Count > 0)
                        continue;   // the outer steps go on at once
                    IsDone = true;
                    SettleTask(wasStopped: false);
                    break;
                }

                wait = current.Current;
                if (wait.Nested is { } nested)
                {
                    steps.Add(nested);
                    continue;
                }

                waitsSinceFrame = clock.Frame;
                waitsUntil = clock.Time + wait.Time;
                break;
            }
        }
        catch (Exception e)
        {
            Failure = e;
            IsDone = true;
            Owner.Report("A routine", e);
            SettleTask(wasStopped: false);
        }

        isStepping = false;
        if (IsDone)
            Dispose();
    }

    void Dispose()
    {
        // Blocks that tidy up run from the innermost steps outwards.
        for (int i = steps.Count - 1; i >= 0; i--)
        {
            try
            {
                steps[i].Dispose();
            }
            catch (Exception e)
            {
                Owner.Report("The end of a routine", e);
            }
        }
    }

    void SettleTask(bool wasStopped)
    {
        if (done == null)
            return;
        if (Failure != null)
        {
            done.TrySetException(Failure);
            _ = done.Task.Exception;   // logged already; whoever awaits still gets it
        }
        else if (wasStopped)
        {
            done.TrySetCanceled();
        }
        else
        {
            done.TrySetResult();
        }
    }
}
