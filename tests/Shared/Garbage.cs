namespace Quorvane.Engine.Tests;

/// <summary>What code leaves behind for the collector, where that must be nothing.</summary>
static class Garbage
{
    /// <summary>
    /// The least of several turns. A collection that another test causes counts the rest of this thread's buffer, up to 8 kB, as used; and
    /// lists grow once in a while. What comes with every call comes in each of the turns.
    /// </summary>
    /// <returns>Bytes.</returns>
    public static long Of(Action run)
    {
        long least = long.MaxValue;
        for (int turn = 0; turn < 4 && least > 0; turn++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            run();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }

        return least;
    }
}
