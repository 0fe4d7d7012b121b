namespace Quorvane.Engine;

/// <summary>
/// The time of one world. As a <see cref="TimeProvider"/> it serves every awaited delay, time-out and timer; its
/// properties tell the frame's times.
/// </summary>
public sealed class WorldClock : TimeProvider
{
    /// <summary>After a stall the game goes on as if the frame had taken this long, in seconds.</summary>
    public const float LongestFrame = 1f / 3f;

    /// <summary>A frame is never shorter than this, in seconds: many rules divide by the frame time.</summary>
    public const float ShortestFrame = 1e-5f;

    readonly TimeProvider? realTime;
    readonly long realStart;
    readonly DateTimeOffset startDate;
    readonly Lock gate = new();
    readonly List<ManualTimer> timers = [];
    readonly List<ManualTimer> due = [];
    long ticks;
    long timerCount;

    internal WorldClock(WorldOptions options)
    {
        realTime = options.RealTime;
        realStart = realTime?.GetTimestamp() ?? 0;
        startDate = options.StartDate;
    }

    /// <summary>Number of the running frame; the first is 1.</summary>
    public int Frame { get; private set; }

    /// <summary>Game seconds at the start of the frame.</summary>
    public double Time { get; private set; }

    /// <summary>Game seconds that this frame covers.</summary>
    public float FrameTime { get; private set; }

    /// <summary>The same without <see cref="Scale"/>.</summary>
    public float RealFrameTime { get; private set; }

    /// <summary>Real seconds since the world began, read now and not at the start of the frame.</summary>
    public double RealSeconds => realTime != null
        ? realTime.GetElapsedTime(realStart).TotalSeconds
        : Interlocked.Read(ref ticks) / (double)TimeSpan.TicksPerSecond;

    /// <summary>How fast game time runs: 1 is real time, 0 stands still.</summary>
    public float Scale { get; set; } = 1;

    internal void BeginFrame(float seconds)
    {
        Frame++;
        Time += FrameTime;
        RealFrameTime = Math.Clamp(seconds, ShortestFrame, LongestFrame);
        FrameTime = RealFrameTime * Scale;
        if (realTime == null)
            Advance(TimeSpan.FromSeconds(seconds));
    }

    public override long TimestampFrequency => realTime?.TimestampFrequency ?? TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => realTime?.GetTimestamp() ?? Interlocked.Read(ref ticks);

    public override DateTimeOffset GetUtcNow() => realTime?.GetUtcNow() ?? startDate.AddTicks(Interlocked.Read(ref ticks));

    public override TimeZoneInfo LocalTimeZone => realTime?.LocalTimeZone ?? TimeZoneInfo.Utc;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        if (realTime != null)
            return realTime.CreateTimer(callback, state, dueTime, period);

        var timer = new ManualTimer(this, callback, state, Interlocked.Increment(ref timerCount));
        timer.Change(dueTime, period);
        return timer;
    }

    void Advance(TimeSpan time)
    {
        long now = Interlocked.Add(ref ticks, time.Ticks);
        lock (gate)
        {
            foreach (ManualTimer timer in timers)
            {
                if (timer.DueTicks <= now)
                    due.Add(timer);
            }
        }

        if (due.Count == 0)
            return;

        due.Sort(static (a, b) => a.DueTicks != b.DueTicks ? a.DueTicks.CompareTo(b.DueTicks) : a.Number.CompareTo(b.Number));
        foreach (ManualTimer timer in due)
            timer.Fire(now);
        due.Clear();
    }

    sealed class ManualTimer(WorldClock clock, TimerCallback callback, object? state, long number) : ITimer
    {
        long period;

        public long Number => number;

        public long DueTicks { get; private set; }

        public bool Change(TimeSpan dueTime, TimeSpan newPeriod)
        {
            lock (clock.gate)
            {
                clock.timers.Remove(this);
                period = newPeriod <= TimeSpan.Zero ? 0 : newPeriod.Ticks;
                if (dueTime != Timeout.InfiniteTimeSpan)
                {
                    DueTicks = Interlocked.Read(ref clock.ticks) + dueTime.Ticks;
                    clock.timers.Add(this);
                }
            }

            return true;
        }

        public void Fire(long now)
        {
            lock (clock.gate)
            {
                if (!clock.timers.Contains(this) || DueTicks > now)
                    return;   // stopped by a timer that fired just before
                if (period > 0)
                    DueTicks = now + period;
                else
                    clock.timers.Remove(this);
            }

            callback(state);
        }

        public void Dispose()
        {
            lock (clock.gate)
                clock.timers.Remove(this);
        }

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
