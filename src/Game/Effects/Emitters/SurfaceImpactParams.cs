using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Effects;

/// <summary>What bullets and blades do to the level.</summary>
[DataIn(Path)]
public sealed record SurfaceImpactParams
{
    public const string Path = "data/emitters/impacts.json";

    /// <summary>The name under which plants stand in <see cref="Surfaces"/>.</summary>
    public const string Leaves = "Leaves";

    /// <summary>The same for water.</summary>
    public const string Water = "Water";

    public required EffectDetails Details { get; init; }

    /// <summary>By the names of <see cref="SurfaceType"/>, and under names of their own what stands for these in some levels.</summary>
    public required Dictionary<string, SurfaceImpactParam> Surfaces { get; init; }

    public required MarkParam Knife { get; init; }

    public required ImpactSoundParam BulletSound { get; init; }

    public required ImpactSoundParam KnifeSound { get; init; }

    /// <summary>What a hit on this surface does in a level.</summary>
    public SurfaceImpactParam? Find(SurfaceType surface, string level)
    {
        SurfaceImpactParam? found = Surfaces.GetValueOrDefault(surface.ToString());
        return found != null && found.InLevel.TryGetValue(level, out string? other) ? Surfaces[other] : found;
    }

    [DataCheck(Path)]
    public static IEnumerable<string> FindProblems()
    {
        SurfaceImpactParams parameters = Assets.Load<SurfaceImpactParams>(Path);
        foreach (SurfaceType surface in Enum.GetValues<SurfaceType>())
        {
            if (surface is not (SurfaceType.Unknown or SurfaceType.Character) && !parameters.Surfaces.ContainsKey(surface.ToString()))
                yield return $"{Path}: nothing is seen of hits on {surface}; add it to \"surfaces\".";
        }

        foreach (string name in (string[])[Leaves, Water])
        {
            if (!parameters.Surfaces.ContainsKey(name))
                yield return $"{Path}: nothing is seen of such hits; add \"{name}\" to \"surfaces\".";
        }

        foreach (var (name, surface) in parameters.Surfaces)
        {
            foreach (string level in surface.GrowsIn.Where(level => !Assets.Exists($"levels/{level}/level.json")))
                yield return $"{Path}: plants of {name} grow in \"{level}\", which is no level.";
            foreach (string other in surface.InLevel.Values.Where(other => !parameters.Surfaces.ContainsKey(other)))
                yield return $"{Path}: {name} is {other} in a level, which is no entry of \"surfaces\".";
        }
    }
}

public record MarkParam
{
    /// <summary>Numbers of squares in the picture of marks. One of them is taken each time.</summary>
    [NotEmpty]
    public required int[] Marks { get; init; }

    /// <summary>Metres across. 0 leaves no mark.</summary>
    public required float MarkSize { get; init; }
}

public sealed record SurfaceImpactParam : MarkParam
{
    public required string Effect { get; init; }

    /// <summary>What stands for this surface in some levels: the ground is paved, snow or sand.</summary>
    public Dictionary<string, string> InLevel { get; init; } = [];

    /// <summary>Levels in which plants are made of this surface, or grow before it. There, what is green is leaves.</summary>
    public string[] GrowsIn { get; init; } = [];
}

public sealed record ImpactSoundParam
{
    public required string Event { get; init; }

    /// <summary>So many are heard at once.</summary>
    public required int Count { get; init; }

    /// <summary>Metres to the listener beyond which none begins.</summary>
    public required float Reach { get; init; }
}
