namespace Quorvane.Engine;

/// <summary>
/// Work that need not run on the main thread. In a played game it runs on the thread pool; in a world without real time
/// it runs on the spot, so that its result always lands in the same frame. The work finds no current world there and is
/// handed what it needs.
/// </summary>
public sealed class Background
{
    readonly bool onTheSpot;

    internal Background(bool onTheSpot) => this.onTheSpot = onTheSpot;

    public Task<T> Run<T>(Func<T> work)
    {
        if (!onTheSpot)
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
