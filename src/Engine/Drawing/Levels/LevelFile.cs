using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Content of a level's level.json. Files are named as they lie beside it; places and sizes are in metres.</summary>
public sealed record LevelFile
{
    [NotEmpty]
    public required string Id { get; init; }

    [NotEmpty]
    public required string DisplayName { get; init; }

    public required LevelBounds Bounds { get; init; }

    [NotEmpty]
    public required string Meshes { get; init; }

    [NotEmpty]
    public required string Lightmap { get; init; }

    [NotEmpty]
    public required string Colliders { get; init; }

    public required LevelPictures Pictures { get; init; }

    public required LevelOverview Overview { get; init; }

    /// <summary>Shows the level from its best side.</summary>
    public required LevelView CoverView { get; init; }

    public required LevelLight Light { get; init; }

    public required LevelFog Fog { get; init; }

    public required LevelSky Sky { get; init; }

    public required LevelProbes Probes { get; init; }

    [NotEmpty]
    public required SpawnZoneEntry[] SpawnZones { get; init; }

    public BuyZoneEntry[] BuyZones { get; init; } = [];

    public BombSiteEntry[] BombSites { get; init; } = [];

    public WayEntry[] Ways { get; init; } = [];

    public SightLineEntry[] SightLines { get; init; } = [];

    public AmbienceEntry? Ambience { get; init; }

    public LevelBounds[] Occluders { get; init; } = [];

    public LooseGroundEntry[] LooseGround { get; init; } = [];

    public FlameEntry[] Flames { get; init; } = [];

    /// <summary>Reads the file of a level by the name of its folder.</summary>
    public static LevelFile Read(string level) => Assets.Load<LevelFile>($"levels/{level}/level.json");
}

/// <summary>Where something burns or smokes.</summary>
public sealed record FlameEntry
{
    /// <summary>Names one of the game's effects.</summary>
    [NotEmpty]
    public required string Effect { get; init; }

    public required Vector3 Position { get; init; }
}

/// <summary>An upright box.</summary>
public record LevelBounds
{
    public required Vector3 Centre { get; init; }

    public required Vector3 Size { get; init; }

    public Bounds Box => Bounds.FromCentre(Centre, Size);
}

public sealed record LevelPictures
{
    [NotEmpty]
    public required string Preview { get; init; }

    [NotEmpty]
    public required string FullScreen { get; init; }
}

/// <summary>The picture from above, for radars.</summary>
public sealed record LevelOverview
{
    [NotEmpty]
    public required string Picture { get; init; }

    /// <summary>The place in the world that is the picture's middle.</summary>
    public required Vector3 CameraPosition { get; init; }

    /// <summary>Half of the picture's side.</summary>
    [Above(0)]
    public required float CameraSize { get; init; }
}

/// <summary>Where a camera stands, and what it looks at.</summary>
public sealed record LevelView
{
    public required Vector3 Eye { get; init; }

    public required Vector3 Target { get; init; }
}

/// <summary>Colours of light may be brighter than 1.</summary>
public sealed record LevelLight
{
    public required Vector3 TowardsSun { get; init; }

    public required Vector3 Sun { get; init; }

    public required Vector3 AmbientTint { get; init; }

    [Above(0)]
    public required float LightmapScale { get; init; }

    public required Vector3 CharacterSky { get; init; }

    public required Vector3 CharacterGround { get; init; }
}

public sealed record LevelFog
{
    public required Vector3 Colour { get; init; }

    public required float Start { get; init; }

    public required float Density { get; init; }

    public required float BackdropHaze { get; init; }
}

public sealed record LevelSky
{
    public required Vector3 Middle { get; init; }

    public required Vector3 Top { get; init; }

    public required Vector3 SunGlow { get; init; }
}

/// <summary>The grid of light for what moves.</summary>
public sealed record LevelProbes
{
    [NotEmpty]
    public required string File { get; init; }

    public required Vector2 Corner { get; init; }

    [Above(0)]
    public required float Spacing { get; init; }

    [Above(0)]
    public required int Columns { get; init; }

    [Above(0)]
    public required int Rows { get; init; }

    [NotEmpty]
    public required float[] Heights { get; init; }
}

/// <summary>Where players of one side appear.</summary>
public sealed record SpawnZoneEntry : LevelBounds
{
    [NotEmpty]
    public required string Team { get; init; }

    /// <summary>Degrees to the way out.</summary>
    public float Yaw { get; init; }

    /// <summary>Names of the modes that use the zone. None means all.</summary>
    public string[] Modes { get; init; } = [];

    /// <summary>The side stands together here when a match begins, not only when somebody comes back.</summary>
    public bool Opening { get; init; }

    public bool IsFor(string mode) => Modes.Length == 0 || Modes.Contains(mode);
}

/// <summary>Where players of one side may buy.</summary>
public sealed record BuyZoneEntry : LevelBounds
{
    [NotEmpty]
    public required string Team { get; init; }
}

public sealed record BombSiteEntry : LevelBounds
{
    [NotEmpty]
    public required string Site { get; init; }
}

/// <summary>A passage into a bomb site. With all of them closed, nobody gets in.</summary>
public sealed record WayEntry : LevelBounds
{
    [NotEmpty]
    public required string Site { get; init; }

    [NotEmpty]
    public required string Name { get; init; }
}

/// <summary>A long view that a kind of gun lives from, from floor to floor.</summary>
public sealed record SightLineEntry
{
    [NotEmpty]
    public required string Name { get; init; }

    [NotEmpty]
    public required string Gun { get; init; }

    public required Vector3 From { get; init; }

    public required Vector3 To { get; init; }
}

/// <summary>The sound of the whole level, and of the places in it that sound otherwise.</summary>
public sealed record AmbienceEntry
{
    [NotEmpty]
    public required string Type { get; init; }

    public AmbienceZoneEntry[] Zones { get; init; } = [];
}

public sealed record AmbienceZoneEntry
{
    [NotEmpty]
    public required string Type { get; init; }

    public required LevelBounds[] Boxes { get; init; }
}

/// <summary>A thick box under a floor, for what lies loose: it would sink through the level's own colliders.</summary>
public sealed record LooseGroundEntry : LevelBounds
{
    [NotEmpty]
    public required string Surface { get; init; }
}
