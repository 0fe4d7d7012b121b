using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Lets a task await a routine: <c>await CoroutineAwaiter.AwaitRoutine(Steps());</c></summary>
public static class CoroutineAwaiter
{
    static readonly SharedComponent<Helper> Shared = new();

    /// <summary>
    /// Starts the routine on a host that outlives scenes, so that no object's end stops it. Whoever awaits goes on when it
    /// has ended, on the main thread; its failure is passed on.
    /// </summary>
    public static CoroutineAsyncBridge AwaitRoutine(IEnumerator<Wait> routine)
    {
        var bridge = new CoroutineAsyncBridge();
        Helper host = Shared.Current ?? MakeHost();
        host.StartRoutine(Run(routine, bridge, host));
        return bridge;
    }

    static Helper MakeHost()
    {
        Helper host = Shared.GetOrMake(static () => new Helper());
        host.Owner.SurviveSceneChange();
        return host;
    }

    static IEnumerator<Wait> Run(IEnumerator<Wait> steps, CoroutineAsyncBridge bridge, Helper host)
    {
        Routine routine = host.StartRoutine(steps);
        if (!routine.IsDone)
            yield return Wait.For(routine);
        bridge.Complete(routine.Failure);
    }

    sealed class Helper : Component
    {
        public override void OnDestroyed() => Shared.Forget(this);
    }
}
