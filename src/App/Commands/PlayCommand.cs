using Quorvane.Engine;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Opens the window and plays.</summary>
static class PlayCommand
{
    public static Task<int> Run(Options options)
    {
        GameScenes.Register();
        using var window = new GameWindow("Zandrove");
        using var world = new World(new WorldOptions
        {
            RealTime = TimeProvider.System,
            Seed = (ulong)TimeProvider.System.GetTimestamp(),
            Log = new ConsoleLog(),
        });
        world.Scenes.LoadNow(options.Text("scene", "Stage"));
        window.Run(world);
        return Task.FromResult(0);
    }
}
