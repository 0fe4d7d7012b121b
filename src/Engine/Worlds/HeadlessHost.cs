using System.Runtime.CompilerServices;

namespace Quorvane.Engine;

/// <summary>
/// Steps one or many worlds by hand with a fixed frame time, without window, sound or real time: for tests, load and
/// simulated players. All worlds take a frame, one after the other, on the calling thread.
/// </summary>
public sealed class HeadlessHost(float frameTime = 1f / 60f) : IDisposable
{
    readonly List<World> worlds = [];

    public IReadOnlyList<World> Worlds => worlds;

    /// <summary>Seconds that were stepped so far.</summary>
    public double Seconds { get; private set; }

    public World Add(WorldOptions? options = null)
    {
        var world = new World(options);
        worlds.Add(world);
        return world;
    }

    public void Step()
    {
        for (int i = 0; i < worlds.Count; i++)
        {
            if (!worlds[i].HasEnded)
                worlds[i].Step(frameTime);
        }

        Seconds += frameTime;
    }

    public void Run(double seconds)
    {
        double end = Seconds + seconds - (frameTime / 2);
        while (Seconds < end)
            Step();
    }

    /// <summary>Steps until a condition holds. When it doesn't within the limit, the error tells which one, and where the run stood.</summary>
    /// <param name="awaited">The condition in words. Without them it is its code.</param>
    public void RunUntil(Func<bool> condition, double seconds, Func<string>? describe = null, [CallerArgumentExpression(nameof(condition))] string? awaited = null)
    {
        double end = Seconds + seconds;
        while (!condition())
        {
            if (Seconds >= end)
            {
                string seeds = string.Join(", ", worlds.Select(w => w.Options.Seed));
                throw new TimeoutException(
                    $"Not within {seconds} s: {awaited}. Now at {Seconds:0.00} s, seeds {seeds}{(describe == null ? "" : $", {describe()}")}.");
            }

            Step();
        }
    }

    public void Dispose()
    {
        foreach (World world in worlds)
            world.Dispose();
    }
}
