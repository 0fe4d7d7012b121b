using System.Diagnostics;

namespace Quorvane.Zandrove.App.Bench.Relay;

/// <summary>Counts how long messages took, in steps of a tenth of a millisecond. Several threads may add.</summary>
sealed class LatencyRecord
{
    const double StepMilliseconds = 0.1;

    readonly int[] counts = new int[50_000];
    int total;

    public int Count => total;

    /// <param name="sentAt">Timestamp of <see cref="Stopwatch"/>.</param>
    public void Add(long sentAt)
    {
        int step = (int)(Stopwatch.GetElapsedTime(sentAt).TotalMilliseconds / StepMilliseconds);
        Interlocked.Increment(ref counts[Math.Clamp(step, 0, counts.Length - 1)]);
        Interlocked.Increment(ref total);
    }

    public void Clear()
    {
        Array.Clear(counts);
        total = 0;
    }

    /// <returns>Milliseconds that this share of the messages did not exceed.</returns>
    public double Percentile(double share)
    {
        long left = (long)(total * share);
        for (int i = 0; i < counts.Length; i++)
        {
            left -= counts[i];
            if (left < 0)
                return (i + 1) * StepMilliseconds;
        }

        return double.NaN;
    }
}
