namespace Quorvane.Engine.Tests;

/// <summary>
/// One world that a test steps by hand; it stays current until disposed of. Then errors that the world has logged make the test
/// fail, but for those that it took out of <see cref="Log"/>.
/// </summary>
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
        Log.FailOnErrors();
    }
}
