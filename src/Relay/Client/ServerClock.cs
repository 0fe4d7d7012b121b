namespace Quorvane.Relay;

/// <summary>
/// The relay's time on this client. Every answer to a time request is one estimate, wrong by at most half of its round trip; the quickest
/// of the last ones counts. The clock glides to a new estimate, and never runs backwards.
/// </summary>
sealed class ServerClock(TimeProvider time)
{
    const int Kept = 16;

    /// <summary>
    /// The answers of the first second. Over a lossy line the very first may be late and its estimate far off: the clock follows the better
    /// ones at once, while nothing has begun that a jump would disturb.
    /// </summary>
    const int First = 9;

    /// <summary>Larger errors are mended in one step forwards.</summary>
    const double GlideSeconds = 0.25;

    /// <summary>No relay is so far behind its own earlier answers.</summary>
    const double OtherClockSeconds = 1;

    /// <summary>How much of a passing second may go into mending the clock.</summary>
    const double GlideRate = 0.05;

    readonly (double RoundTrip, double Offset)[] estimates = new (double, double)[Kept];
    int count;
    double offset;
    double target;
    double lastLocal;
    double lastShown;

    /// <summary>Milliseconds there and back, at the last answer.</summary>
    public int RoundTripMilliseconds { get; private set; }

    /// <summary>Seconds.</summary>
    public double Now
    {
        get
        {
            double local = Local;
            double step = Math.Clamp(target - offset, -GlideRate * (local - lastLocal), GlideRate * (local - lastLocal));
            offset = count <= First || Math.Abs(target - offset) > GlideSeconds ? target : offset + step;
            lastLocal = local;
            return lastShown = Math.Max(lastShown, local + offset);
        }
    }

    double Local => Seconds(time.GetTimestamp());

    /// <summary>Another relay has another clock, and so has one that was started anew.</summary>
    public void Reset()
    {
        count = 0;
        lastShown = 0;
    }

    /// <summary>The answer comes from a relay that was started after the one which this clock has followed.</summary>
    public bool IsOfOtherClock(long sentAt, double serverTime, long arrivedAt) =>
        Seconds(arrivedAt) + offset - (serverTime + Seconds(arrivedAt) - Seconds(sentAt)) > OtherClockSeconds;

    /// <param name="sentAt">Local timestamp of the request.</param>
    /// <param name="arrivedAt">Local timestamp of the answer.</param>
    public void Add(long sentAt, double serverTime, long arrivedAt)
    {
        double roundTrip = Math.Max(0, Seconds(arrivedAt) - Seconds(sentAt));
        RoundTripMilliseconds = (int)Math.Round(roundTrip * 1000);
        estimates[count % Kept] = (roundTrip, serverTime + roundTrip / 2 - Seconds(arrivedAt));
        count++;

        var best = estimates[0];
        for (int i = 1; i < Math.Min(count, Kept); i++)
        {
            if (estimates[i].RoundTrip < best.RoundTrip)
                best = estimates[i];
        }

        target = best.Offset;
        if (count > 1)
            return;
        offset = target;
        lastLocal = Local;
    }

    double Seconds(long timestamp) => (double)timestamp / time.TimestampFrequency;
}
