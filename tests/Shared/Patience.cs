namespace Quorvane.Engine.Tests;

/// <summary>For what other threads bring about in their own time.</summary>
static class Patience
{
    static readonly TimeSpan Limit = TimeSpan.FromSeconds(30);

    /// <summary>Longer between two looks means that this program was halted, or the machine asleep: nobody has waited then.</summary>
    static readonly TimeSpan LongestLook = TimeSpan.FromSeconds(0.5);

    /// <returns>False if the condition doesn't hold after half a minute.</returns>
    public static bool Until(Func<bool> condition)
    {
        for (TimeSpan waited = default; waited < Limit;)
        {
            long start = TimeProvider.System.GetTimestamp();
            if (condition())
                return true;
            Thread.Sleep(1);
            TimeSpan passed = TimeProvider.System.GetElapsedTime(start);
            waited += passed < LongestLook ? passed : LongestLook;
        }

        return false;
    }
}
