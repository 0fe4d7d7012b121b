using System.Globalization;
using Quorvane.Engine;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>Follows one frame after the other of a world, and tells what the last one was spent on.</summary>
sealed class FrameCourse
{
    static readonly string[] Parts = ["messages", "game", "late steps", "sending", "picture"];

    readonly long[] times = new long[Parts.Length + 1];
    readonly ThreadTimes threads = new();
    double paused;

    public FrameCourse(World world)
    {
        FrameStage[] ends = [FrameStage.Receive, FrameStage.Animate, FrameStage.BeforeDraw, FrameStage.Send];
        for (int i = 0; i < ends.Length; i++)
        {
            int part = i + 1;
            world.AddTurn(ends[i], _ => times[part] = TimeProvider.System.GetTimestamp());
        }
    }

    /// <summary>See <see cref="ThreadTimes.Work"/>; of the frame that has just ended.</summary>
    public double Work => threads.Work;

    public void Begin()
    {
        threads.Begin();
        paused = GC.GetTotalPauseDuration().TotalMilliseconds;
        times[0] = TimeProvider.System.GetTimestamp();
    }

    /// <returns>How many milliseconds the frame took.</returns>
    public double End()
    {
        times[^1] = TimeProvider.System.GetTimestamp();
        threads.End();
        return MillisecondsBetween(0, Parts.Length);
    }

    /// <summary>For the frame that has just ended.</summary>
    /// <param name="when">What went on, or at which second it was.</param>
    public SlowFrame Describe(string when)
    {
        paused = GC.GetTotalPauseDuration().TotalMilliseconds - paused;
        GCMemoryInfo last = GC.GetGCMemoryInfo();
        string memory = paused < 1 ? "" : string.Create(CultureInfo.InvariantCulture, $", memory {paused:0} (generation {last.Generation}, {last.PromotedBytes / 1e6:0} MB stay)");
        string course = string.Join(", ", Parts.Select((part, i) => string.Create(CultureInfo.InvariantCulture, $"{part} {MillisecondsBetween(i, i + 1):0}")));
        return new SlowFrame(MillisecondsBetween(0, Parts.Length), threads.Waited, threads.Work, string.Create(CultureInfo.InvariantCulture, $"{when}: {course}; {threads}{memory}"));
    }

    double MillisecondsBetween(int from, int to) => TimeProvider.System.GetElapsedTime(times[from], times[to]).TotalMilliseconds;
}
