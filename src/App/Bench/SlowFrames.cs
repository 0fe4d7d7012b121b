namespace Quorvane.Zandrove.App.Bench;

/// <summary>How long the frames of a played game took, and of the slowest ones, what they were spent on.</summary>
sealed class SlowFrames
{
    const int Remembered = 12;

    /// <summary>Milliseconds. Whoever aims notices a longer one.</summary>
    const double MostForFrame = 30;

    readonly List<double> all = [];
    readonly List<SlowFrame> slowest = [];
    double least;

    /// <summary>The slowest first.</summary>
    public SlowFrame[] Slowest => [.. slowest.OrderByDescending(static frame => frame.Own)];

    /// <summary>So large a share of the frames took no longer. By the clock, in ms.</summary>
    public double Clock(double share) => all.Count == 0 ? 0 : all.Order().ElementAt((int)(share * (all.Count - 1)));

    /// <summary>The one that took the most work, however long it waited for processors.</summary>
    public SlowFrame? Heaviest { get; private set; }

    public int Count => all.Count;

    public int LongOnes => all.Count(static frame => frame > MostForFrame);

    /// <returns>Whether the frame is one of the slowest, to be remembered.</returns>
    public bool Add(double milliseconds, double work)
    {
        all.Add(milliseconds);
        return milliseconds > least || work > Heaviest?.Work;
    }

    /// <summary>In place of the least slow one. What counts is its own time: others may have disturbed it.</summary>
    public void Remember(SlowFrame frame)
    {
        if (Heaviest == null || frame.Work > Heaviest.Work)
            Heaviest = frame;
        slowest.Add(frame);
        if (slowest.Count <= Remembered)
            return;
        slowest.Remove(slowest.MinBy(static frame => frame.Own)!);
        least = slowest.Min(static frame => frame.Own);
    }

    public void Print(FigureReport report)
    {
        report.Note("the median frame", Clock(0.5), "ms");
        report.Note("99 of 100 frames take less than", Clock(0.99), "ms");
        report.Note("the slowest frame by the clock", Clock(1), "ms");
        Print(report, Slowest, Heaviest);
    }

    public static void Print(FigureReport report, SlowFrame[] slowest, SlowFrame? heaviest)
    {
        if (heaviest != null)
        {
            report.Note("the most work in a frame", heaviest.Work, "ms");
            report.Note("  " + heaviest.Course, heaviest.Milliseconds, "ms");
        }

        report.AtMost("without waiting for other programs", slowest.Length == 0 ? 0 : slowest[0].Own, "ms", MostForFrame);
        foreach (SlowFrame frame in slowest)
            report.Note("  " + frame.Course, frame.Milliseconds, "ms");
    }
}
