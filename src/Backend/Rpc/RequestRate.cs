namespace Quorvane.Backend.Rpc;

/// <summary>
/// Lets a burst through at once and then so many requests a second. Long ones and those that keep the server busy count as several.
/// </summary>
sealed class RequestRate(int perSecond, int burst, TimeProvider time)
{
    /// <summary>So many bytes that a client sends count as a request of their own; answers cost the server less.</summary>
    const int BytesOfRequest = 2 << 10;
    const int BytesOfAnswer = 16 << 10;

    static readonly TimeSpan WorkOfRequest = TimeSpan.FromMilliseconds(0.5);

    readonly Lock counting = new();
    double left = burst;
    long lastTime = time.GetTimestamp();

    /// <summary>Nothing was asked for lately, so a new one would be the same.</summary>
    public bool IsFull => Charge(0) >= burst;

    /// <summary>Waits until the request may be carried out.</summary>
    public async ValueTask Take(int bytes, CancellationToken cancellation)
    {
        double debt = -Charge(1 + ((double)bytes / BytesOfRequest));
        if (debt > 0)
            await Task.Delay(TimeSpan.FromSeconds(debt / perSecond), time, cancellation);
    }

    /// <summary>What a request turned out to cost. The next ones wait for it.</summary>
    public void AddCost(int answerBytes, TimeSpan work) => Charge(((double)answerBytes / BytesOfAnswer) + (work / WorkOfRequest));

    /// <returns>What is left; below 0 it is owed.</returns>
    double Charge(double requests)
    {
        lock (counting)
        {
            long now = time.GetTimestamp();
            left = Math.Min(burst, left + (time.GetElapsedTime(lastTime, now).TotalSeconds * perSecond)) - requests;
            lastTime = now;
            return left;
        }
    }
}
