namespace Quorvane.Services.Tests.Support;

public static class Until
{
    static readonly TimeSpan limit = TimeSpan.FromSeconds(20);

    /// <summary>Longer between two looks means that this program was halted, or the machine asleep: nobody has waited then.</summary>
    static readonly TimeSpan longestLook = TimeSpan.FromSeconds(0.5);

    /// <summary>Waits for something that other threads bring about.</summary>
    public static async Task True(Func<bool> condition, string what)
    {
        TimeSpan waited = default;
        while (!condition())
        {
            if (waited > limit)
                throw new TimeoutException($"Not within {limit.TotalSeconds} s: {what}");
            long start = TimeProvider.System.GetTimestamp();
            await Task.Delay(2);
            TimeSpan passed = TimeProvider.System.GetElapsedTime(start);
            waited += passed < longestLook ? passed : longestLook;
        }
    }

    public static async Task<T> Done<T>(Task<T> task)
    {
        await Done((Task)task);
        return await task;
    }

    public static async Task Done(Task task)
    {
        await True(() => task.IsCompleted, "an answer");
        await task;
    }
}
