namespace Quorvane.Backend.Rpc;

/// <summary>Lets a burst through at once and then so many requests a second. For one reader.</summary>
sealed class RequestRate(int perSecond, int burst, TimeProvider time)
{
    double left = burst;
    long lastTime = time.GetTimestamp();

    public async ValueTask Take(CancellationToken cancellation)
    {
        long now = time.GetTimestamp();
        left = Math.Min(burst, left + (time.GetElapsedTime(lastTime, now).TotalSeconds * perSecond)) - 1;
        lastTime = now;
        if (left < 0)
            await Task.Delay(TimeSpan.FromSeconds(-left / perSecond), time, cancellation);
    }
}
