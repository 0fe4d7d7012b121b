using System.Runtime.InteropServices;
using Microsoft.Extensions.Logging;
using Xunit;

namespace Quorvane.Engine.Tests;

/// <summary>
/// Keeps what worlds log. A component that throws stops neither the frame nor the test that steps it, so every fixture asks at its
/// end for errors that nobody expected.
/// </summary>
sealed class ListLogger : ILogger
{
    readonly List<string> errors = [];

    public List<string> Lines { get; } = [];

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => true;

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        string text = formatter(state, exception);
        lock (Lines)
        {
            Lines.Add($"{logLevel}: {text}{(exception == null ? "" : $" [{exception.Message}]")}");
            if (logLevel >= LogLevel.Error)
                errors.Add($"{text}\n{exception}");
        }
    }

    /// <summary>Says that a test brought these errors about.</summary>
    /// <returns>How many there were since it asked last.</returns>
    public int TakeErrors(string part)
    {
        lock (Lines)
            return errors.RemoveAll(e => e.Contains(part, StringComparison.Ordinal));
    }

    /// <summary>Fails the test that ends here when errors are left.</summary>
    public void FailOnErrors()
    {
        string text;
        lock (Lines)
        {
            if (errors.Count == 0)
                return;
            text = $"{errors.Count} errors were logged that the test did not expect:\n{string.Join('\n', errors.Take(5))}";
            errors.Clear();
        }

        // What a "using" throws replaces the failure that ended its block. Both matter, so the log is only shown then.
        if (Marshal.GetExceptionPointers() == 0)
            Assert.Fail(text);
        TestContext.Current.TestOutputHelper?.WriteLine(text);
    }
}
