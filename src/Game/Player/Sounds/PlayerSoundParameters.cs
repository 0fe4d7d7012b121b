namespace Quorvane.Zandrove.Player;

/// <summary>The sound events of a player's body: <c>assets/data/player/sounds.json</c>.</summary>
[DataIn(PlayerSoundParameters.Path)]
public sealed record PlayerSoundParameters
{
    public const string Path = "data/player/sounds.json";

    /// <summary>Seconds between two looks at the ground under the player's own feet.</summary>
    [Above(0)]
    public float FpsSurfaceInterval { get; init; } = 0.1f;

    /// <summary>The same under everybody else's.</summary>
    [Above(0)]
    public float TpsSurfaceInterval { get; init; } = 0.25f;

    /// <summary>From one metre above the feet.</summary>
    [Above(0)]
    public float SurfaceRayMetres { get; init; } = 2;

    /// <summary>What players hear of themselves depends on their side's boots.</summary>
    public required FootstepSoundEvents FpsCtFootsteps { get; init; }

    public required FootstepSoundEvents FpsTrFootsteps { get; init; }

    public required FootstepSoundEvents TpsFootsteps { get; init; }

    /// <summary>Bullets that hit the player of this client.</summary>
    public required HitSoundEvents FpsBulletHits { get; init; }

    public required HitSoundEvents TpsBulletHits { get; init; }

    [NotEmpty]
    public required string TpsKnifeHit { get; init; }

    [NotEmpty]
    public required string TpsDeath { get; init; }
}

/// <summary>Paths of sound events, like the next one.</summary>
public sealed record FootstepSoundEvents
{
    [NotEmpty]
    public required string Step { get; init; }

    [NotEmpty]
    public required string Jump { get; init; }

    [NotEmpty]
    public required string Land { get; init; }
}

public sealed record HitSoundEvents
{
    [NotEmpty]
    public required string Body { get; init; }

    [NotEmpty]
    public required string Headshot { get; init; }
}
