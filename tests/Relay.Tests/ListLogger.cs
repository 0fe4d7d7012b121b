/*
 * Appends each formatted log message to the list it was given; level, event id and scope are
 * dropped, and nothing is filtered.
 */
using Microsoft.Extensions.Logging;

namespace Quorvane.Relay.Tests;

sealed class ListLogger(List<string> lines) : ILogger
{
    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => true;

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
        lines.Add(formatter(state, exception));
}
