/*
 * Compares the time slices that Linux gives to two threads. The first shortens its own turn and
 * starts the second, whose turn must be longer. Run gives the work a thread of its own, so the one
 * that runs the test keeps its turn.
 */
using System.Globalization;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

public sealed class ThreadTurnsTests
{
    [Fact]
    public void A_thread_that_reads_pictures_has_longer_turns_than_the_one_that_started_it()
    {
        // Windows has a high enough version too, but there the file is missing, so the turn is
        // null and the test is skipped.
        Assert.SkipUnless(Environment.OSVersion.Version >= new Version(6, 12) && TurnOfThisThread() != null, "Only newer Linux systems have turns of several lengths.");
        long? own = null, started = null;
        Run(() =>
        {
            ThreadTurns.Shorten();
            own = TurnOfThisThread();
            Run(() => started = TurnOfThisThread());
        });

        // A comparison with null is false, so a missing reading fails as well.
        Assert.True(own < started, $"{own} ns, and {started} ns");
    }

    static void Run(ThreadStart work)
    {
        var thread = new Thread(work);
        thread.Start();
        thread.Join();
    }

    /// <summary>In nanoseconds.</summary>
    static long? TurnOfThisThread()
    {
        const string file = "/proc/thread-self/sched";
        string? line = File.Exists(file) ? File.ReadLines(file).FirstOrDefault(static l => l.StartsWith("se.slice", StringComparison.Ordinal)) : null;
        // The number stands after the colon, and long.Parse allows the blanks around it.
        return line == null ? null : long.Parse(line.Split(':')[1], CultureInfo.InvariantCulture);
    }
}
