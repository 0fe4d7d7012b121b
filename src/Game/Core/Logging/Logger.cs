using Microsoft.Extensions.Logging;
using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// The log lines of one class. Errors always reach the log of the current world. Warnings and debug lines do when that log
/// wants them, which is off by default. Informational lines are never written; ask <see cref="IsInfoEnabled"/> before
/// building one.
/// </summary>
public sealed class Logger
{
    readonly string name;

    Logger(string name) => this.name = name;

    public bool IsInfoEnabled => false;

    /// <summary>A logger named after a class.</summary>
    public static Logger Create(Type type) => new(type.Name);

    public static Logger Create(string tag) => new(tag);

    public void Info(object? message)
    {
    }

    public void InfoFormat(string format, params object?[] arguments)
    {
    }

    public void InfoFormat(string format, SceneObject context, params object?[] arguments)
    {
    }

    public void Debug(string message) => Write(LogLevel.Debug, message, null);

    public void Warning(string message) => Write(LogLevel.Warning, message, null);

    /// <summary>Writes a text, or an exception with its stack.</summary>
    public void Error(object? message) => Write(LogLevel.Error, message, null);

    public void Error(object? message, SceneObject context) => Write(LogLevel.Error, message, context);

    void Write(LogLevel level, object? message, SceneObject? context)
    {
        // A thread without a world can still say what went wrong.
        ILogger? log = World.TryCurrent?.Log;
        string place = context == null ? name : $"{name} ({context.Path})";
        var exception = message as Exception;
        if (log != null)
            log.Log(level, exception, "{Name}: {Message}", place, exception?.Message ?? message);
        else if (level >= LogLevel.Error)
            Console.Error.WriteLine($"{place}: {message}");
    }
}
