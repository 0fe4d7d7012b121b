namespace Quorvane.Zandrove.Player;

/// <summary>Works out the state between two others.</summary>
public abstract class Interpolator<T>
    where T : Snapshot
{
    /// <param name="from">The earlier state.</param>
    /// <param name="to">The later one, or the same.</param>
    /// <param name="progress">From 0 to 1.</param>
    /// <returns>The same object every time: playing back allocates nothing.</returns>
    public abstract T Interpolate(T from, T to, float progress);

    /// <summary>The state some seconds after the newest one that is known.</summary>
    public virtual T Continue(T newest, float seconds) => Interpolate(newest, newest, 1);
}
