using Microsoft.Extensions.Logging;

namespace Quorvane.Zandrove;

/// <summary>Puts a tag before each line, for whatever shares a log with others.</summary>
/// <param name="least">What matters less is left out.</param>
public sealed class TaggedLog(string tag, ILogger log, LogLevel least = LogLevel.Trace) : ILogger
{
    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => log.BeginScope(state);

    public bool IsEnabled(LogLevel logLevel) => logLevel >= least && log.IsEnabled(logLevel);

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        if (IsEnabled(logLevel))
            log.Log(logLevel, eventId, state, exception, (s, e) => $"{tag}: {formatter(s, e)}");
    }
}
