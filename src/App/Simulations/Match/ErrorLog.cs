using Microsoft.Extensions.Logging;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>Keeps the errors of one world: a component that fails stops neither the frame nor the run.</summary>
sealed class ErrorLog(bool keepsAll) : ILogger
{
    readonly List<string> lines = [];

    public IReadOnlyList<string> Errors => lines;

    /// <summary>Everything, for a run that is looked into.</summary>
    public List<string> All { get; } = [];

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => keepsAll || logLevel >= LogLevel.Error;

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        if (!IsEnabled(logLevel))
            return;
        string line = $"{logLevel}: {formatter(state, exception)}{Describe(exception)}";
        if (keepsAll)
            All.Add(line);
        if (logLevel >= LogLevel.Error)
            lines.Add(line);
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
