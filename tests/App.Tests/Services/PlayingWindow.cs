/*
 * Joins a World and the services client of one player, so that a test can act as several windows.
 * The constructor installs the client and starts to connect; Do starts an action in the world, and
 * Wait steps the world until a condition holds or patience runs out. The class steps worlds in
 * Wait alone, so a window whose reaction is needed has to be passed among the others.
 */
using Quorvane.Engine;
using Quorvane.RpcSupport;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Services;

/// <summary>One window of the game as far as the services see it: its world runs in real time, whenever a test waits for something.</summary>
sealed class PlayingWindow : IDisposable
{
    static readonly TimeSpan patience = TimeSpan.FromSeconds(60);

    public PlayingWindow(string dataFolder, int window, int port)
    {
        World = new World(new WorldOptions { RealTime = TimeProvider.System, DataFolder = dataFolder, Seed = (ulong)window });
        using World.Scope scope = World.Enter();
        VornSettings.UseServer("localhost", port);
        Services = FoxieVorn.Install(
            () => new OverheardSocket(new ServicesSocket("localhost", port, new KnownServers(Path.Join(dataFolder, "known"), World.Log).CheckOf("localhost", port)), Heard),
            new ServicesLogIn($"localhost:{port}", window));
        Services.Connect();
    }

    public World World { get; }

    public FoxieVorn Services { get; }

    /// <summary>Everything that went over the line, in both directions.</summary>
    public List<string> Heard { get; } = [];

    public T Do<T>(Func<Task<T>> action, params PlayingWindow[] others)
    {
        Task<T> task;
        // The scope covers just the start of the action. Wait then makes the steps that its
        // continuations may need, so blocking on the task here could wait forever.
        using (World.Enter())
            task = action();
        Wait(() => task.IsCompleted, "an answer", others);
        // The task has ended, so this doesn't block; a failure comes out as the original
        // exception, not wrapped in an AggregateException.
        return task.GetAwaiter().GetResult();
    }

    public void Do(Func<Task> action, params PlayingWindow[] others) => Do(async () =>
    {
        await action();
        return true;
    }, others);

    /// <summary>Lets the window run until something is so.</summary>
    public void Wait(Func<bool> condition, string what, params PlayingWindow[] others)
    {
        long start = TimeProvider.System.GetTimestamp();
        // The condition is checked before the first step, so one that already holds costs no world
        // time.
        while (!IsSo(condition))
        {
            Assert.True(TimeProvider.System.GetElapsedTime(start) < patience, $"No {what}.");
            foreach (PlayingWindow window in others.Append(this))
                window.World.Step(0.01f);
            Thread.Sleep(5);
        }
    }

    public void Dispose() => World.Dispose();

    bool IsSo(Func<bool> condition)
    {
        using (World.Enter())
            return condition();
    }
}
