/*
 * Replaces system time in tests with a counter that moves only in Advance. CreateTimer hands out
 * alarms that enter themselves in a shared list with an absolute due time. Advance takes the
 * earliest alarm due up to its target, sets the time to that moment, fires it and looks again. One
 * lock guards the time and the list, but callbacks run outside it, on the thread that called
 * Advance.
 */
namespace Quorvane.Services.Tests.Support;

/// <summary>A clock that stands still until the test moves it; timers fire on the way.</summary>
public sealed class ManualClock : TimeProvider
{
    readonly Lock changing = new();
    readonly List<Alarm> alarms = [];
    TimeSpan now;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp()
    {
        lock (changing)
            return now.Ticks;
    }

    /// <summary>How wrong the machine's date is. Whoever sets it moves no timestamp.</summary>
    public TimeSpan DateError { get; set; }

    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch + TimeSpan.FromTicks(GetTimestamp()) + DateError;

    public void Advance(TimeSpan time)
    {
        TimeSpan end = TimeSpan.FromTicks(GetTimestamp()) + time;
        while (true)
        {
            Alarm? next;
            lock (changing)
            {
                // The search starts afresh each round because a callback may add, change or remove
                // timers. Advancing 10 s over a timer that repeats every 4 s fires at 4 and 8,
                // then finds nothing and stops at 10.
                next = alarms.Where(alarm => alarm.Due <= end).MinBy(alarm => alarm.Due);
                now = next?.Due ?? end;
                // Rearming comes before firing, so a callback that calls Change on its own timer
                // has the last word.
                next?.Rearm();
            }

            if (next is null)
                return;
            next.Fire();
        }
    }

    /// <summary>Somebody waits for a moment that is no farther away.</summary>
    public bool IsAwaited(TimeSpan within)
    {
        lock (changing)
            return alarms.Exists(alarm => alarm.Due <= now + within);
    }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var alarm = new Alarm(this, () => callback(state));
        alarm.Change(dueTime, period);
        return alarm;
    }

    sealed class Alarm(ManualClock clock, Action fire) : ITimer
    {
        TimeSpan period;

        public TimeSpan Due { get; private set; } = TimeSpan.MaxValue;

        public void Fire() => fire();

        public void Rearm() => Due = period > TimeSpan.Zero ? Due + period : TimeSpan.MaxValue;

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            lock (clock.changing)
            {
                this.period = period;
                // A negative due time, such as Timeout.InfiniteTimeSpan, parks the alarm at a
                // moment that is not reached. Zero means due now, yet it fires only in the next
                // Advance.
                Due = dueTime < TimeSpan.Zero ? TimeSpan.MaxValue : clock.now + dueTime;
                if (!clock.alarms.Contains(this))
                    clock.alarms.Add(this);
            }

            return true;
        }

        public void Dispose()
        {
            lock (clock.changing)
                clock.alarms.Remove(this);
        }

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
