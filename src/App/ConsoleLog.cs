using Microsoft.Extensions.Logging;

namespace Quorvane.Zandrove.App;

/// <summary>Writes warnings and errors to the console's error stream, for tools that a person runs.</summary>
sealed class ConsoleLog : ILogger
{
    /// <summary>Errors so far, so that a tool can end with a failure.</summary>
    public int Errors { get; private set; }

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Warning;

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        if (!IsEnabled(logLevel))
            return;
        if (logLevel >= LogLevel.Error)
            Errors++;
        Console.Error.WriteLine(exception == null ? formatter(state, null) : $"{formatter(state, exception)}: {exception}");
    }
}
