namespace Quorvane.Backend.Rpc;

/// <summary>
/// Lets a burst through at once and then so many requests a second. Long ones and those that keep the server busy count as several. For one
/// reader.
/// </summary>
sealed class RequestRate(int perSecond, int burst, TimeProvider time)
{
    /// <summary>So many bytes that a client sends count as a request of their own; answers cost the server less.</summary>
    const int BytesOfRequest = 2 << 10;
    const int BytesOfAnswer = 16 << 10;

    static readonly TimeSpan workOfRequest = TimeSpan.FromMilliseconds(0.5);

    double left = burst;
    long lastTime = time.GetTimestamp();

    /// <summary>Waits until the request may be carried out.</summary>
    public async ValueTask Take(int bytes, CancellationToken cancellation)
    {
        long now = time.GetTimestamp();
        double refilled = time.GetElapsedTime(lastTime, now).TotalSeconds * perSecond;
        lastTime = now;
        double before = Volatile.Read(ref left);
        Charge(Math.Min(refilled, burst - before) - 1 - ((double)bytes / BytesOfRequest));
        if (Volatile.Read(ref left) is < 0 and var debt)
            await Task.Delay(TimeSpan.FromSeconds(-debt / perSecond), time, cancellation);
    }

    /// <summary>What a request turned out to cost. The next ones wait for it. Any thread may say so.</summary>
    public void AddCost(int answerBytes, TimeSpan work) => Charge(-((double)answerBytes / BytesOfAnswer) - (work / workOfRequest));

    void Charge(double change)
    {
        double before;
        do
            before = Volatile.Read(ref left);
        while (Interlocked.CompareExchange(ref left, before + change, before) != before);
    }
}
