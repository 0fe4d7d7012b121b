using Microsoft.Extensions.Logging;

namespace Quorvane.Engine.Tests;

/// <summary>One world that a test steps by hand; it stays current until disposed of. Failures that the world logs are kept.</summary>
sealed class TestWorld : IDisposable
{
    readonly World.Scope scope;

    public TestWorld(WorldOptions? options = null)
    {
        Log = new ListLogger();
        World = new World((options ?? new WorldOptions()) with { Log = Log });
        scope = World.Enter();
    }

    public World World { get; }

    public ListLogger Log { get; }

    public void Step(int frames = 1, float seconds = 1f / 60f)
    {
        for (int i = 0; i < frames; i++)
            World.Step(seconds);
    }

    public void Dispose()
    {
        World.Dispose();
        scope.Dispose();
    }
}

sealed class ListLogger : ILogger
{
    public List<string> Lines { get; } = [];

    public IDisposable? BeginScope<TState>(TState state)
        where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => true;

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        lock (Lines)
            Lines.Add($"{logLevel}: {formatter(state, exception)}{(exception == null ? "" : $" [{exception.Message}]")}");
    }
}
