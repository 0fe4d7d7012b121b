using Microsoft.Extensions.Logging;

namespace Quorvane.Zandrove;

/// <summary>Puts a tag before each line, for whatever shares a log with others.</summary>
public sealed class TaggedLog(string tag, ILogger log) : ILogger
{
    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => log.BeginScope(state);

    public bool IsEnabled(LogLevel logLevel) => log.IsEnabled(logLevel);

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
        log.Log(logLevel, eventId, state, exception, (s, e) => $"{tag}: {formatter(s, e)}");
}
