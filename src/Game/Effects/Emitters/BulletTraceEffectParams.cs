using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Effects;

[DataIn("data/emitters/tracers.json")]
public sealed record BulletTraceEffectParams
{
    public required EffectDetails Details { get; init; }

    /// <summary>Rows of <see cref="StreakColor"/>, which fly to the right, and the air behind them.</summary>
    public required string Picture { get; init; }

    public required OwnStreakParams FirstPerson { get; init; }

    public required TracerView ThirdPerson { get; init; }

    /// <summary>Enemies' bullets that pass near the player's eyes.</summary>
    public required TracerView AtPlayer { get; init; }

    /// <summary>Factors by the gun's type.</summary>
    public required Dictionary<BulletTraceType, TracerClassParams> Types { get; init; }

    public required TraceSoundParameters Sound { get; init; }
}

/// <summary>How the shooter sees their own bullets. Widths and ways are parts of the picture's height.</summary>
public sealed record OwnStreakParams
{
    /// <summary>At the muzzle.</summary>
    [Above(0)]
    public required float Width { get; init; }

    /// <summary>At the place that was hit.</summary>
    [Above(0)]
    public required float EndWidth { get; init; }

    /// <summary>Factor of both while the shooter looks through a sight without glass: the muzzle is near the middle of the picture then.</summary>
    [Above(0)]
    public required float CollimatorWidth { get; init; }

    /// <summary>So far before that place it ends. There are the crosshair and the enemy.</summary>
    [AtLeast(0)]
    public required float EndsBefore { get; init; }

    /// <summary>Seconds for which its tail stays in the muzzle.</summary>
    [AtLeast(0)]
    public required float LeavesAfter { get; init; }

    /// <summary>Until nothing of it is left.</summary>
    [Above(0)]
    public required float Seconds { get; init; }
}

/// <summary>How others' bullets are seen. Widths, lengths and speeds are parts of the picture's height.</summary>
public sealed record TracerView
{
    public required float Width { get; init; }

    /// <summary>Factor of the width, by metres to the eye.</summary>
    public required Curve WidthByDistance { get; init; }

    public required float Length { get; init; }

    /// <summary>A second.</summary>
    [Above(0)]
    public required float Speed { get; init; }

    /// <summary>Metres across of the air that it leaves behind.</summary>
    [AtLeast(0)]
    public required float Air { get; init; }
}

public sealed record TracerClassParams
{
    public float Width { get; init; } = 1;

    public float Length { get; init; } = 1;

    public float Speed { get; init; } = 1;

    /// <summary>Of the time for which the shooter sees their own.</summary>
    [Above(0)]
    public float OwnSeconds { get; init; } = 1;

    /// <summary>Metres across of the air that it leaves behind wherever it flies: others see from where it came.</summary>
    [AtLeast(0)]
    public float Air { get; init; }

    /// <summary>Until the air behind it is still again.</summary>
    [Above(0)]
    public float AirSeconds { get; init; } = 0.1f;
}

/// <summary>The whizz of a bullet that passes near the camera.</summary>
public sealed record TraceSoundParameters
{
    public required string Event { get; init; }

    /// <summary>So many are heard at once.</summary>
    public required int Count { get; init; }

    /// <summary>Metres from the eyes.</summary>
    public required float Radius { get; init; }
}
