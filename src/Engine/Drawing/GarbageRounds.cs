using System.Runtime;

namespace Quorvane.Engine;

/// <summary>
/// Has memory cleared up before much was taken. The runtime waits until 3 MB were, and then leaves it to a later round to look at what has stayed
/// of several such times. All threads stand meanwhile, which took 16 to 30 ms of a frame in every second match.
/// </summary>
sealed class GarbageRounds
{
    /// <summary>
    /// Taken since memory was cleared up last, by all threads. A fight with nine bots takes as much in four seconds or more, and a round 4 to 7 ms:
    /// one of 250 frames has it. With a quarter of it rounds took 1 to 5 ms, but in two of a hundred frames.
    /// </summary>
    const long BytesBetween = 2 << 20;

    /// <summary>Whoever loads takes so much in every frame, and leaves it to the runtime.</summary>
    static readonly TimeSpan LeastBetween = TimeSpan.FromSeconds(0.25);

    /// <summary>
    /// More than when all of memory was looked through last. Loading a match with bots brings three times as much, after it has been shown. Then the
    /// runtime may turn a round into the whole, for which a fight's first seconds had a frame of 35 to 42 ms.
    /// </summary>
    const long MuchMore = 32 << 20;

    /// <summary>
    /// After 20 seconds without work, the thread that looks through all of memory beside the game ends itself. The round that then misses it halts
    /// the game instead, for 40 ms: that was the only long frame left in most matches.
    /// </summary>
    static readonly TimeSpan MostBetweenWholes = TimeSpan.FromSeconds(15);

    readonly TimeProvider time;
    long lastRound;
    long lastWhole;
    long takenBefore;
    int countBefore;

    /// <summary>
    /// From now on, all of memory is looked through beside the game, also where much of it lies in pieces: for that, the runtime halted all threads for
    /// 40 ms, once in five matches.
    /// </summary>
    public GarbageRounds(TimeProvider time)
    {
        this.time = time;
        lastWhole = time.GetTimestamp();
        GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;
    }

    /// <summary>To be called in every frame, when the picture has been handed over: other processors still fill its last pixels then.</summary>
    public void Step()
    {
        long taken = GC.GetTotalAllocatedBytes();
        int count = GC.CollectionCount(0);
        if (count != countBefore)
            (takenBefore, countBefore) = (taken, count);   // the runtime was first
        bool isThreadNeeded = time.GetElapsedTime(lastWhole) > MostBetweenWholes;
        if (!isThreadNeeded && (taken - takenBefore < BytesBetween || time.GetElapsedTime(lastRound) < LeastBetween))
            return;

        // The young part takes some milliseconds all the same. But if the whole is being looked through just then, "blocking" would wait for its end.
        bool isWhole = isThreadNeeded || IsWholeDue();
        GC.Collect(isWhole ? GC.MaxGeneration : 1, GCCollectionMode.Forced, blocking: false);
        lastRound = time.GetTimestamp();
        if (isWhole)
            lastWhole = lastRound;
        (takenBefore, countBefore) = (taken, GC.CollectionCount(0));
    }

    static bool IsWholeDue()
    {
        GCMemoryInfo waitedFor = GC.GetGCMemoryInfo(GCKind.FullBlocking), beside = GC.GetGCMemoryInfo(GCKind.Background);
        GCMemoryInfo last = waitedFor.Index > beside.Index ? waitedFor : beside;
        return GC.GetTotalMemory(forceFullCollection: false) - (last.HeapSizeBytes - last.FragmentedBytes) > MuchMore;
    }
}
