using System.Numerics;
using System.Text.Json;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Match.Level;

/// <summary>What a level's own level.json says about places. The look of the level stands in the same file.</summary>
public sealed record LevelFile
{
    public required string DisplayName { get; init; }

    public required LevelBounds Bounds { get; init; }

    public required SpawnZoneEntry[] SpawnZones { get; init; }

    public BombSiteEntry[] BombSites { get; init; } = [];

    public WayEntry[] Ways { get; init; } = [];

    public SightLineEntry[] SightLines { get; init; } = [];

    public static LevelFile Read(string level)
    {
        string path = $"levels/{level}/level.json";
        try
        {
            return JsonSerializer.Deserialize<LevelFile>(File.ReadAllText(AssetFolder.PathOf(path)), JsonSerializerOptions.Web)!;
        }
        catch (JsonException e)
        {
            throw new AssetException($"assets/{path}: {e.Message}");
        }
    }
}

/// <summary>An upright box.</summary>
public record LevelBounds
{
    public required float[] Centre { get; init; }

    public required float[] Size { get; init; }

    public Vector3 Middle => new(Centre);

    public Bounds Box => Engine.Bounds.FromCentre(new Vector3(Centre), new Vector3(Size));
}

/// <summary>Where players of one side appear.</summary>
public sealed record SpawnZoneEntry : LevelBounds
{
    public required string Team { get; init; }

    /// <summary>Degrees to the way out.</summary>
    public float Yaw { get; init; }

    /// <summary>Names of the modes that use the zone. None means all.</summary>
    public string[] Modes { get; init; } = [];

    /// <summary>The side stands together here when a match begins, not only when somebody comes back.</summary>
    public bool Opening { get; init; }

    public bool IsFor(string mode) => Modes.Length == 0 || Modes.Contains(mode);
}

public sealed record BombSiteEntry : LevelBounds
{
    public required string Site { get; init; }
}

/// <summary>A passage into a bomb site. With all of them closed, nobody gets in.</summary>
public sealed record WayEntry : LevelBounds
{
    public required string Site { get; init; }

    public required string Name { get; init; }
}

/// <summary>A long view that a kind of gun lives from, from floor to floor.</summary>
public sealed record SightLineEntry(string Name, string Gun, float[] From, float[] To);
