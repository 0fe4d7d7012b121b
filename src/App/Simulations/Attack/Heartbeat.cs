using System.Diagnostics;

namespace Quorvane.Zandrove.App.Simulations.Attack.Relay;

/// <summary>
/// A thread with nothing to do but to wake up. When it is late, the machine has held up the whole process, and a slow call is nobody's fault.
/// </summary>
sealed class Heartbeat
{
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
            Thread.Sleep(BeatMilliseconds);
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(before).TotalMilliseconds);
        }
    }
}
