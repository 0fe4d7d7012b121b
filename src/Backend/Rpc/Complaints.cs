using Microsoft.Extensions.Logging;

namespace Quorvane.Backend.Rpc;

/// <summary>Logs what clients do wrong: some lines at once, then one at each interval, with the number of those left out. They could fill the disk.</summary>
sealed class Complaints(ILogger log, TimeProvider time)
{
    const int AtOnce = 20;

    static readonly TimeSpan Interval = TimeSpan.FromSeconds(10);

    readonly Lock counting = new();
    readonly long start = time.GetTimestamp();
    TimeSpan full;
    int leftOut;

    public void Add(string complaint)
    {
        int others;
        lock (counting)
        {
            TimeSpan now = time.GetElapsedTime(start);
            TimeSpan next = (full > now ? full : now) + Interval;
            if (next - now > Interval * AtOnce)
            {
                leftOut++;
                return;
            }

            full = next;
            others = leftOut;
            leftOut = 0;
        }

        if (others > 0)
            log.LogWarning("{Complaint} Before that, {Others} lines like this one were left out.", complaint, others);
        else
            log.LogWarning("{Complaint}", complaint);
    }
}
