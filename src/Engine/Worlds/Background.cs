namespace Quorvane.Engine;

/// <summary>
/// Work that need not run on the main thread. In a played game it runs on the thread pool; in a world without real time
/// it runs on the spot, so that its result always lands in the same frame. The work finds no current world there and is
/// handed what it needs.
/// </summary>
public sealed class Background
{
    internal Background(bool isOnTheSpot) => IsOnTheSpot = isOnTheSpot;

    /// <summary>Everything is done at once, so that a simulation takes the same course each time.</summary>
    public bool IsOnTheSpot { get; set; }

    public Task<T> Run<T>(Func<T> work)
    {
        if (!IsOnTheSpot)
            return Task.Run(work);
        try
        {
            using (World.EnterNone())
                return Task.FromResult(work());
        }
        catch (Exception e)
        {
            return Task.FromException<T>(e);
        }
    }

    public Task Run(Action work) => Run(() =>
    {
        work();
        return true;
    });
}
