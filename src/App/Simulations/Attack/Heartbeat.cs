using System.Diagnostics;

namespace Quorvane.Zandrove.App.Simulations.Attack;

/// <summary>
/// A thread with nothing to do but to wake up. When it is late, the machine has held up the whole process, and a slow call is nobody's fault.
/// Collecting garbage doesn't count: an attack can make a process do that.
/// </summary>
sealed class Heartbeat
{
    /// <summary>
    /// A relay that stands still for so long loses datagrams, and a call needs several tries then. A slow call beside it proves nothing.
    /// </summary>
    public const long HarmfulMilliseconds = 50;

    const int BeatMilliseconds = 5;

    double longest;

    public Heartbeat() => new Thread(Beat) { IsBackground = true, Name = "heartbeat" }.Start();

    /// <summary>The longest pause since the last call, in milliseconds.</summary>
    public long TakeLongest() => (long)Interlocked.Exchange(ref longest, 0);

    void Beat()
    {
        while (true)
        {
            long before = Stopwatch.GetTimestamp();
            TimeSpan collectedBefore = GC.GetTotalPauseDuration();
            Thread.Sleep(BeatMilliseconds);
            TimeSpan heldUp = Stopwatch.GetElapsedTime(before) - (GC.GetTotalPauseDuration() - collectedBefore);
            longest = Math.Max(longest, heldUp.TotalMilliseconds);
        }
    }
}
