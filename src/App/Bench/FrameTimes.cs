using System.Diagnostics;
using System.Globalization;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>How long frames took by the clock, and what they cost: on a busy machine, only the second can be compared.</summary>
sealed class FrameTimes
{
    readonly List<double> clock = [];
    double mainThread;
    double processor;

    /// <summary>Average in ms.</summary>
    public double MainThread => mainThread / clock.Count;

    /// <summary>Of all threads together, average in ms.</summary>
    public double Processor => processor / clock.Count;

    /// <summary>The time in ms that so large a share of the frames kept to.</summary>
    public double Clock(double share) => clock.Order().ElementAt((int)(share * (clock.Count - 1)));

    public void Measure(Action frame, bool isCounted)
    {
        double thread = SecondsOfThisThread();
        TimeSpan process = Environment.CpuUsage.TotalTime;
        long start = Stopwatch.GetTimestamp();
        frame();
        if (!isCounted)
            return;
        clock.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        processor += (Environment.CpuUsage.TotalTime - process).TotalMilliseconds;
        mainThread += (SecondsOfThisThread() - thread) * 1000;
    }

    /// <summary>What this thread really computed.</summary>
    public static double SecondsOfThisThread() => File.Exists("/proc/thread-self/schedstat")
        ? double.Parse(File.ReadAllText("/proc/thread-self/schedstat").Split(' ')[0], CultureInfo.InvariantCulture) / 1e9
        : 0;
}
