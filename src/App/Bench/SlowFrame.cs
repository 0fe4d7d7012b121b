namespace Quorvane.Zandrove.App.Bench;

/// <summary>One frame that took long.</summary>
/// <param name="Milliseconds">By the clock.</param>
/// <param name="Waited">For so many of them a thread that draws stood ready, while other programs had all processors.</param>
/// <param name="Work">See <see cref="ThreadTimes.Work"/>.</param>
/// <param name="Course">When it was, and what it was spent on.</param>
sealed record SlowFrame(double Milliseconds, double Waited, double Work, string Course)
{
    /// <summary>What the frame would have taken on a machine that does nothing else.</summary>
    public double Own => Milliseconds - Waited;
}
