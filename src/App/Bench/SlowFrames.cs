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

    /// <summary>The time in ms that so large a share of the frames kept to.</summary>
    public double Clock(double share) => all.Count == 0 ? 0 : all.Order().ElementAt((int)(share * (all.Count - 1)));

    public int Count => all.Count;

    public int LongOnes => all.Count(static frame => frame > MostForFrame);

    /// <returns>Whether the frame is one of the slowest, to be remembered.</returns>
    public bool Add(double milliseconds)
    {
        all.Add(milliseconds);
        return milliseconds > least;
    }

    /// <summary>In place of the least slow one. What counts is its own time: others may have disturbed it.</summary>
    public void Remember(SlowFrame frame)
    {
        slowest.Add(frame);
        if (slowest.Count <= Remembered)
            return;
        slowest.Remove(slowest.MinBy(static frame => frame.Own)!);
        least = slowest.Min(static frame => frame.Own);
    }

    /// <summary>Prints the figures under a name for the place.</summary>
    public void Print(FigureReport report)
    {
        report.Note("the median frame", Clock(0.5), "ms");
        report.Note("99 of 100 frames take less than", Clock(0.99), "ms");
        report.Note("the slowest frame by the clock", Clock(1), "ms");
        Print(report, Slowest);
    }

    public static void Print(FigureReport report, SlowFrame[] slowest)
    {
        report.AtMost("without waiting for other programs", slowest.Length == 0 ? 0 : slowest[0].Own, "ms", MostForFrame);
        foreach (SlowFrame frame in slowest)
            report.Note("  " + frame.Course, frame.Milliseconds, "ms");
    }
}
