namespace Quorvane.Services.Tests.Support;

public static class Until
{
    static readonly TimeSpan limit = TimeSpan.FromSeconds(20);

    /// <summary>Waits for something that other threads bring about.</summary>
    public static async Task True(Func<bool> condition, string what)
    {
        long start = TimeProvider.System.GetTimestamp();
        while (!condition())
        {
            if (TimeProvider.System.GetElapsedTime(start) > limit)
                throw new TimeoutException($"Not within {limit.TotalSeconds} s: {what}");
            await Task.Delay(2);
        }
    }

    public static Task<T> Done<T>(Task<T> task) => task.WaitAsync(limit);

    public static Task Done(Task task) => task.WaitAsync(limit);
}
