using System.Numerics;
using System.Text.Json;
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Spawning;

namespace Quorvane.Zandrove.Match.Level;

/// <summary>Makes the objects of a level: what is seen, what is in the way, and the zones with a meaning.</summary>
public static class LevelObjects
{
    public static IEnumerable<string> Names => Assets.Files("levels", "level.json").Select(path => path.Split('/')[1]);

    /// <param name="name">The level's folder.</param>
    /// <param name="visible">Not for a world that nobody looks into.</param>
    public static void Build(string name, bool visible = true)
    {
        string folder = $"levels/{name}";
        string file = $"{folder}/level.json";
        var root = new SceneObject("Level") { Layer = Layers.Bullet };
        if (visible)
            root.Add(new LevelRenderer { Level = Assets.Load<BakedLevel>(file) });
        root.Add(new LevelCollider { Solids = Assets.Load<LevelSolids>($"{folder}/colliders.glb") });
        foreach (SpawnZoneEntry zone in ReadZones(file))
        {
            var item = new SceneObject($"SpawnZone{zone.Team}", root);
            item.Transform.LocalPosition = new Vector3(zone.Centre);
            item.Transform.LocalScale = new Vector3(zone.Size);
            item.Transform.LocalRotation = Rotations.FromAngles(0, zone.Yaw);
            item.Add(new SpawnZone { Team = Enum.Parse<Team>(zone.Team) });
        }
    }

    static SpawnZoneEntry[] ReadZones(string path)
    {
        try
        {
            return JsonSerializer.Deserialize<LevelFile>(File.ReadAllText(AssetFolder.PathOf(path)), JsonSerializerOptions.Web)!.SpawnZones;
        }
        catch (JsonException e)
        {
            throw new AssetException($"assets/{path}: {e.Message}");
        }
    }

    sealed record LevelFile(SpawnZoneEntry[] SpawnZones);

    sealed record SpawnZoneEntry(string Team, float[] Centre, float[] Size, float Yaw);
}
