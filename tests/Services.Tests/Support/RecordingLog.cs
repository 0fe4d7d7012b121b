/*
 * Collects warnings and worse as single lines in a concurrent queue, so client threads can log
 * while a test reads.
 */
using System.Collections.Concurrent;
using Microsoft.Extensions.Logging;

namespace Quorvane.Services.Tests.Support;

/// <summary>Keeps what is logged from <see cref="LogLevel.Warning"/> on.</summary>
public sealed class RecordingLog : ILogger
{
    readonly ConcurrentQueue<string> lines = new();

    public IReadOnlyCollection<string> Lines => lines;

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Warning;

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        // The level is checked again here because a caller may log without asking IsEnabled first.
        if (IsEnabled(logLevel))
            lines.Enqueue($"{formatter(state, exception)} {exception?.Message}");
    }
}
