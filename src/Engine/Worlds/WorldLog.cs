using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>
/// A world's log. What fails in one frame mostly fails in the next one too, so a warning or error is written in full once, and then
/// only counted: a short line tells of the 10th, 100th, 1000th … time.
/// </summary>
sealed class WorldLog(ILogger log) : ILogger
{
    /// <summary>Texts with a number in them may be new each time.</summary>
    const int MostKnown = 1000;

    readonly Dictionary<string, int> counts = [];

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => log.BeginScope(state);

    public bool IsEnabled(LogLevel logLevel) => log.IsEnabled(logLevel);

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        if (logLevel < LogLevel.Warning)
        {
            log.Log(logLevel, eventId, state, exception, formatter);
            return;
        }

        string text = formatter(state, exception);
        int count = Count(exception == null ? text : $"{text} {exception.GetType()} {exception.StackTrace}");
        if (count == 1)
            log.Log(logLevel, eventId, state, exception, formatter);
        else if (IsPowerOfTen(count))
            log.Log(logLevel, eventId, "{Text} ({Reason}): {Count} times by now", text, exception?.Message ?? "again", count);
    }

    int Count(string what)
    {
        lock (counts)
        {
            if (counts.Count >= MostKnown)
                counts.Clear();
            int count = counts.GetValueOrDefault(what) + 1;
            counts[what] = count;
            return count;
        }
    }

    static bool IsPowerOfTen(int number)
    {
        while (number % 10 == 0)
            number /= 10;
        return number == 1;
    }
}
