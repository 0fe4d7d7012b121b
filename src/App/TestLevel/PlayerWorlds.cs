using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.TestLevel;

/// <summary>Several clients in one room of the square, each with a player who walks about, on one clock.</summary>
sealed class PlayerWorlds : IDisposable
{
    const float FrameTime = 1 / 60f;

    readonly World[] worlds;
    readonly MemoryRelay relay;

    /// <param name="onlyRun">Nobody stops, jumps or crouches.</param>
    public PlayerWorlds(int count, LineQuality line, int seed = 1, bool onlyRun = true)
    {
        worlds = [.. Enumerable.Range(0, count).Select(i => new World(new WorldOptions { Name = $"player {i}", Seed = (ulong)(seed * 100 + i) }))];
        relay = new MemoryRelay(new RelayServerOptions(), worlds[0].Clock, seed, line, worlds[0].Log);
        for (int i = 0; i < count; i++)
        {
            using World.Scope scope = worlds[i].Enter();
            RelayNetwork.Install(new RelayClient(relay.CreateLine(), worlds[i].Clock, worlds[i].Log) { UserId = $"player{i}" });
            LevelObjects.Build("square", visible: false);
            new SceneObject("LevelTest")
                .With(new LevelTesting { Options = new LevelTestOptions { ViewMode = i == 0 ? ViewMode.FPS : ViewMode.TPS } })
                .Add(new RandomWalker { OnlyRuns = onlyRun });
        }
    }

    public World this[int index] => worlds[index];

    public PlayerController LocalPlayer(int index)
    {
        using World.Scope scope = worlds[index].Enter();
        return PlayerManager.Instance.LocalPlayer ?? throw new InvalidOperationException($"Client {index} has no player yet.");
    }

    /// <summary>What one client sees of another one's player.</summary>
    public PlayerController Copy(int viewer, int player)
    {
        int actor = LocalPlayer(player).OwnerId;
        using World.Scope scope = worlds[viewer].Enter();
        return PlayerManager.Instance.GetPlayer(actor) ?? throw new InvalidOperationException($"Client {viewer} doesn't see player {player} yet.");
    }

    /// <param name="seconds">Game time.</param>
    /// <param name="afterFrame">Called after each frame of all clients.</param>
    /// <param name="stepFirst">Takes the first client's frame, if it is to be measured.</param>
    public void Run(double seconds, Action? afterFrame = null, Action<World, float>? stepFirst = null)
    {
        int frames = (int)Math.Round(seconds / FrameTime);
        for (int frame = 0; frame < frames; frame++)
        {
            if (stepFirst != null)
                stepFirst(worlds[0], FrameTime);
            else
                worlds[0].Step(FrameTime);
            for (int i = 1; i < worlds.Length; i++)
                worlds[i].Step(FrameTime);
            relay.Step();
            afterFrame?.Invoke();
        }
    }

    public void Dispose()
    {
        foreach (World world in worlds)
            world.Dispose();
    }
}
