using System.Collections.Concurrent;
using Microsoft.Extensions.Logging;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>Keeps the errors of a world or a server: a component that fails stops neither the frame nor the run.</summary>
sealed class ErrorLog : ILogger
{
    readonly ConcurrentQueue<string> lines = [];

    public IReadOnlyCollection<string> Errors => lines;

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Error;

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        if (IsEnabled(logLevel))
            lines.Enqueue($"{logLevel}: {formatter(state, exception)}{Describe(exception)}");
    }

    /// <summary>The first cause, and where it happened.</summary>
    static string Describe(Exception? exception)
    {
        if (exception == null)
            return "";
        Exception cause = exception.GetBaseException();
        IEnumerable<string> places = (cause.StackTrace ?? "").Split('\n').Take(5);
        return $"\n{cause.GetType().Name}: {cause.Message}\n{string.Join('\n', places)}";
    }
}
