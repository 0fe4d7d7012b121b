using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match.Spawning;

namespace Quorvane.Zandrove.Match.Level;

/// <summary>Makes the objects of a level: what is seen, what is in the way, and the zones with a meaning.</summary>
public static partial class LevelObjects
{
    public static IEnumerable<string> Names => Assets.Files("levels", "level.json").Select(path => path.Split('/')[1]);

    /// <summary>Reads the large files, on any thread, so that building takes no time.</summary>
    public static void Read(string name)
    {
        Task solids = Task.Run(() => Assets.Load<LevelSolids>($"levels/{name}/colliders.glb").Prepare(Layers.Bullet));
        Assets.Load<BakedLevel>($"levels/{name}/level.json");
        solids.GetAwaiter().GetResult();
    }

    /// <summary>Only what is seen of a level, where nobody walks or shoots. It takes a third of the time.</summary>
    public static void BuildSight(string name) =>
        new SceneObject("Level").Add(new LevelRenderer { Level = Assets.Load<BakedLevel>($"levels/{name}/level.json"), IsPeaceful = true });

    /// <param name="name">The level's folder.</param>
    /// <param name="visible">Not for a world that nobody looks into.</param>
    /// <param name="mode">Players appear where this mode wants them; without a mode that the level knows, where a match begins.</param>
    public static void Build(string name, bool visible = true, string? mode = null)
    {
        string folder = $"levels/{name}";
        var root = new SceneObject("Level") { Layer = Layers.Bullet };
        if (visible)
            root.Add(new LevelRenderer { Level = Assets.Load<BakedLevel>($"{folder}/level.json") });
        World.Current.Audio.WallLayers = (int)Layers.BulletMask;
        root.Add(new LevelCollider { Solids = Assets.Load<LevelSolids>($"{folder}/colliders.glb") });
        LevelFile level = LevelFile.Read(name);
        if (visible)
            LevelFlames.Add(root, level.Flames);
        AddLooseGround(level, root);
        AddOccluders(level, root);
        SpawnZoneEntry[] zones = level.SpawnZones;
        bool isNamed = mode != null && zones.Any(z => z.IsFor(mode));
        foreach (SpawnZoneEntry zone in zones.Where(z => isNamed ? z.IsFor(mode!) : z.Opening))
            AddSpawnZone(zone, root);

        foreach (BuyZoneEntry zone in level.BuyZones)
            Place($"BuyZone{zone.Team}", zone, root).Add(new WeaponBuyZone { Team = Enum.Parse<Team>(zone.Team) });
        foreach (BombSiteEntry site in level.BombSites)
            Place($"BombSite{site.Site}", site, root).Add(new BombSite { Type = Enum.Parse<BombSiteId>(site.Site) });
    }

    public static SpawnZone AddSpawnZone(SpawnZoneEntry zone, SceneObject root)
    {
        SceneObject item = Place($"SpawnZone{zone.Team}", zone, root);
        item.Transform.LocalRotation = Rotations.FromAngles(0, zone.Yaw);
        return item.Add(new SpawnZone { Team = Enum.Parse<Team>(zone.Team) });
    }

    static SceneObject Place(string name, LevelBounds box, SceneObject root)
    {
        var item = new SceneObject(name, root);
        item.Transform.LocalPosition = box.Centre;
        item.Transform.LocalScale = box.Size;
        return item;
    }

    static void AddLooseGround(LevelFile level, SceneObject root)
    {
        var ground = new SceneObject("LooseGround", root) { Layer = Layers.LooseGround };
        foreach (LooseGroundEntry box in level.LooseGround)
            ground.Add(new BoxCollider { Center = box.Centre, Size = box.Size, Surface = box.Surface });
    }
}
