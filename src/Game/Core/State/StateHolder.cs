using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// The phase that something is in. Its owner looks at <see cref="Changed"/> each frame, clears it, and runs what belongs
/// to entering the phase.
/// </summary>
public sealed class StateHolder<T>
    where T : struct, Enum
{
    public StateHolder()
    {
    }

    public StateHolder(T initial) => Current = initial;

    public T Current { get; set; }

    /// <summary>The phase before the last change.</summary>
    public T Previous { get; set; }

    /// <summary>When the phase was entered, in seconds of the clock that the setter used.</summary>
    public float ChangeTime { get; set; }

    public bool Changed { get; set; }

    /// <summary>Enters a phase, also one that is current already: it then begins anew.</summary>
    public void SetState(T state, float time)
    {
        Previous = Current;
        Current = state;
        ChangeTime = time;
        Changed = true;
    }

    /// <summary>Enters a phase at the time of the engine's frame.</summary>
    public static void SetStateNow(T state, StateHolder<T> holder) => holder.SetState(state, (float)World.Current.Clock.Time);
}
