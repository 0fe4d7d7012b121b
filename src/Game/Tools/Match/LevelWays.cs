using System.Collections.Concurrent;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Spawning;

namespace Quorvane.Zandrove.Tools;

/// <summary>The walk maps of whole levels, found once for all worlds of the process.</summary>
static class LevelWays
{
    [SharedByWorlds("Levels never change, so their ways don't either.")]
    static readonly ConcurrentDictionary<string, Lazy<WalkMap>> Found = new();

    /// <param name="world">Has the level loaded.</param>
    public static WalkMap Of(string level, World world)
    {
        Vector3 start = world.FindComponents<SpawnZone>()[0].Transform.Position;
        return Found.GetOrAdd(level, _ => new Lazy<WalkMap>(() => new WalkMap(world, start))).Value;
    }
}
