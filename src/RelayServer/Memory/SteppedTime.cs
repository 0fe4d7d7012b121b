/*
 * One tick count, moved only by Advance, feeds both the timestamp and the UTC date, so measured
 * spans and dates stay in step.
 */
namespace Quorvane.RelayServer;

/// <summary>A clock that stands still until somebody moves it.</summary>
public sealed class SteppedTime : TimeProvider
{
    static readonly DateTimeOffset Start = new(2030, 1, 1, 0, 0, 0, TimeSpan.Zero);

    long ticks;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => ticks;

    public override DateTimeOffset GetUtcNow() => Start.AddTicks(ticks);

    public void Advance(TimeSpan step) => ticks += step.Ticks;
}
