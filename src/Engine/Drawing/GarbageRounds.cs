using System.Diagnostics;

namespace Quorvane.Engine;

/// <summary>
/// Has memory cleared up often, and little each time. The runtime waits until 3 MB were taken. What is still in use of them is then looked at and
/// moved while all threads stand, which took 10 to 30 ms of a fight's frame every few seconds.
/// </summary>
sealed class GarbageRounds
{
    /// <summary>Taken since memory was cleared up last, by all threads. A fight takes as much in a second, and a round 1 to 5 ms.</summary>
    const long BytesBetween = 512 << 10;

    /// <summary>Whoever loads takes so much in every frame, and leaves it to the runtime.</summary>
    static readonly TimeSpan LeastBetween = TimeSpan.FromSeconds(0.25);

    long lastRound;
    long takenBefore;
    int countBefore;

    /// <summary>To be called in every frame, when the picture has been handed over: other processors still fill its last pixels then.</summary>
    public void Step()
    {
        long taken = GC.GetTotalAllocatedBytes();
        int count = GC.CollectionCount(0);
        if (count != countBefore)
            (takenBefore, countBefore) = (taken, count);   // the runtime was first
        if (taken - takenBefore < BytesBetween || Stopwatch.GetElapsedTime(lastRound) < LeastBetween)
            return;
        GC.Collect(1, GCCollectionMode.Forced, blocking: true);
        lastRound = Stopwatch.GetTimestamp();
        (takenBefore, countBefore) = (taken, GC.CollectionCount(0));
    }
}
