/*
 * Hosts several game worlds in one process and joins their relay clients through a relay in
 * memory. The relay takes its clock and log from world 0 and is stepped by a turn of that world,
 * so messages move only while frames are run. Tests reach a player's world through In, Client or
 * Await, which enter it first.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Tests;

/// <summary>Several worlds with a relay client each, and their relay, on one clock that the test moves. The seed repeats a run.</summary>
sealed class RelayWorlds : IDisposable
{
    readonly HeadlessHost host = new();
    readonly MemoryLine[] lines;

    public RelayWorlds(int count, int seed = 1, LineQuality? quality = null, RelayServerOptions? options = null)
    {
        // Worlds get consecutive seeds: seed 1 with three worlds gives 1, 2 and 3. They must exist
        // before the relay, which needs world 0.
        for (int i = 0; i < count; i++)
            host.Add(new WorldOptions { Name = $"player{i}", Seed = (ulong)(seed + i) });
        Relay = new MemoryRelay(options ?? new RelayServerOptions(), host.Worlds[0].Clock, seed, quality ?? new LineQuality(0.02, 0.05, 0.05), host.Worlds[0].Log);
        lines = new MemoryLine[count];
        for (int i = 0; i < count; i++)
        {
            // RelayNetwork.Install works on the world that is entered, so each client is installed
            // within its own scope. The scope ends with the pass of the loop.
            using var scope = host.Worlds[i].Enter();
            lines[i] = Relay.CreateLine();
            RelayNetwork.Install(new RelayClient(lines[i], host.Worlds[i].Clock, host.Worlds[i].Log) { UserId = $"user{i}", PlayerName = $"Player {i}" });
        }

        host.Worlds[0].AddTurn(FrameStage.BeforeDraw, _ => Relay.Step());
    }

    public MemoryRelay Relay { get; }

    public World this[int index] => host.Worlds[index];

    public MemoryLine Line(int index) => lines[index];

    /// <summary>Runs something in a player's world, and everybody's frames until it is done. Its failure is thrown.</summary>
    public void Await(int index, Func<Task> work, double seconds = 30)
    {
        Task task = In(index, work);
        host.RunUntil(() => task.IsCompleted, seconds);
        // GetResult throws the task's own exception, not one wrapped in an AggregateException.
        task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// The world is left as soon as read returns. If it returns a task, just the part before its
    /// first real wait is sure to run inside this scope.
    /// </summary>
    public T In<T>(int index, Func<T> read)
    {
        using var scope = host.Worlds[index].Enter();
        return read();
    }

    public RelayClient Client(int index) => In(index, static () => RelayNetwork.Client);

    public void RunUntil(Func<bool> condition, double seconds) => host.RunUntil(condition, seconds);

    public void Run(double seconds) => host.Run(seconds);

    public void Dispose() => host.Dispose();
}
