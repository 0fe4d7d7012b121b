/*
 * Collects for each level the points from which a player, alive or dead, might look, and hands
 * them to SightBaker, which writes the result for that level. FindEyes builds the level in a world
 * of its own, lets WalkMap find the places that can be reached from a spawn zone, and tries a grid
 * of points around each.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Looks around everywhere in levels, so that the game need not draw what is behind walls.</summary>
static class SightCommand
{
    /// <summary>Above the ground, from somebody who lies dead to somebody who jumps.</summary>
    const float LowestEye = 0.1f, HighestEye = 3;

    /// <summary>Eyes get so far past the places where one stands: over the edge of a wall, or round a corner.</summary>
    const float Around = 1;

    public static readonly Command Command = new(
        "sight",
        "sight [LEVEL...]",
        "finds out what can be seen from where, after levels were built anew",
        Run);

    static Task<int> Run(Options options)
    {
        foreach (string level in options.Plain.Count > 0 ? options.Plain : [.. LevelObjects.Names])
        {
            if (!LevelObjects.Names.Contains(level))
                throw new UsageException($"There is no level \"{level}\"; the levels are {string.Join(", ", LevelObjects.Names)}.");
            long start = TimeProvider.System.GetTimestamp();
            List<Vector3> eyes = FindEyes(level);
            long length = SightBaker.Bake($"levels/{level}/level.json", eyes);
            Console.WriteLine($"{level}: {eyes.Count} eyes, {length / 1000} kB, {TimeProvider.System.GetElapsedTime(start).TotalSeconds:0} s");
        }

        return Task.FromResult(0);
    }

    static List<Vector3> FindEyes(string level)
    {
        using var world = new World();
        using World.Scope scope = world.Enter();
        LevelObjects.Build(level, visible: false);
        world.Step(1 / 60f);
        SpawnZone start = world.FindComponent<SpawnZone>()!;
        // The walk begins at the foot of the zone, half its height below the centre: 1.5 lower for
        // a zone 3 high.
        var map = new WalkMap(world, start.Transform.Position - new Vector3(0, start.Transform.Scale.Y / 2, 0), mostDrop: 4);
        // Grids of neighbouring places overlap, so the same eye turns up repeatedly; the set keeps
        // it once.
        var eyes = new HashSet<Vector3>();
        foreach (Vector3 place in map.Places)
        {
            Vector3 head = place + new Vector3(0, 1.6f, 0);
            // Five steps each in x and z, and six heights from 0.1 to 2.6, make 150 points for a
            // place.
            for (float x = -Around; x <= Around; x += 0.5f)
            {
                for (float z = -Around; z <= Around; z += 0.5f)
                {
                    for (float y = LowestEye; y <= HighestEye; y += 0.5f)
                    {
                        Vector3 eye = SightBaker.EyeAt(place + new Vector3(x, y, z));
                        // An eye counts only if nothing solid lies between it and the head, or
                        // points inside or behind walls would get in. One refused from here may
                        // still be added from another place. The set is asked first, as that
                        // spares the cast.
                        if (!eyes.Contains(eye) && !world.Physics.CastLine(head, eye, out _, (int)Layers.SolidMask))
                            eyes.Add(eye);
                    }
                }
            }
        }

        return [.. eyes];
    }
}
