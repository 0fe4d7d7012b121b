using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.TestLevel;

/// <summary>
/// Other players for a level that is tested: each is a whole client in a world of its own, without a picture, that joins
/// the same room and walks about. All take their frames with this component's world.
/// </summary>
sealed class SimulatedPlayers : Component
{
    readonly List<World> worlds = [];

    public required int Count { get; init; }

    public required LevelTestOptions Options { get; init; }

    /// <summary>Makes each player's line to the relay.</summary>
    public required Func<World, ITransport> CreateLine { get; init; }

    /// <summary>Makes each player's mind.</summary>
    public Func<Component> CreateMind { get; init; } = static () => new RandomWalker();

    /// <summary>Builds the ground in each world, if it is no level.</summary>
    public Action? BuildGround { get; init; }

    public IReadOnlyList<World> Worlds => worlds;

    public override void OnCreated()
    {
        for (int i = 0; i < Count; i++)
            worlds.Add(CreatePlayer(i));
    }

    public override void Update(float seconds)
    {
        foreach (World world in worlds)
            world.Step(seconds);
    }

    public override void OnDestroyed()
    {
        foreach (World world in worlds)
            world.Dispose();
    }

    World CreatePlayer(int number)
    {
        var world = new World(World.Options with { Name = $"player {number + 1}", Seed = World.Options.Seed + (ulong)number + 1, DataFolder = null });
        using World.Scope scope = world.Enter();
        RelayNetwork.Install(new RelayClient(CreateLine(world), world.Clock, world.Log) { UserId = $"simulated-{World.Options.Seed}-{number}", PlayerName = $"Player {number + 1}" });
        if (BuildGround != null)
            BuildGround();
        else
            LevelObjects.Build(Options.Level, visible: false);
        new SceneObject("LevelTest")
            .With(new LevelTesting { Options = Options with { ViewMode = ViewMode.TPS, IsInspector = false } })
            .Add(CreateMind());
        return world;
    }
}
