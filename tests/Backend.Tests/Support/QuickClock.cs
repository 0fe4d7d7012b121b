namespace Quorvane.Backend.Tests.Support;

/// <summary>Real time, but faster: what waits for ten seconds waits for one.</summary>
sealed class QuickClock(int speed) : TimeProvider
{
    readonly long start = System.GetTimestamp();

    public override long GetTimestamp() => start + ((System.GetTimestamp() - start) * speed);

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
        System.CreateTimer(callback, state, Shorten(dueTime), Shorten(period));

    TimeSpan Shorten(TimeSpan time) => time > TimeSpan.Zero ? time / speed : time;
}
