using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Effects;

[DataIn("data/emitters/tracers.json")]
public sealed record BulletTraceEffectParams
{
    public required EffectDetails Details { get; init; }

    /// <summary>Rows of <see cref="StreakColor"/>. Each shows a body that flies to the right, and then its head.</summary>
    public required string Picture { get; init; }

    public required OwnStreakParams FirstPerson { get; init; }

    public required TracerView ThirdPerson { get; init; }

    /// <summary>Enemies' bullets that pass near the player's eyes. They are seen all the way from the muzzle.</summary>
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

    /// <summary>Seconds until its head is there.</summary>
    [Above(0)]
    public required float ArrivesAfter { get; init; }

    /// <summary>Seconds for which its tail stays in the muzzle.</summary>
    [AtLeast(0)]
    public required float LeavesAfter { get; init; }

    /// <summary>Until nothing of it is left.</summary>
    [Above(0)]
    public required float Seconds { get; init; }
}

/// <summary>Metres, and metres a second; in flight a tracer has half of its speed.</summary>
public sealed record TracerView
{
    /// <summary>A part of the picture's height, wherever the tracer is.</summary>
    public required float Width { get; init; }

    public required float Length { get; init; }

    public required float Speed { get; init; }

    public required float Offset { get; init; }

    /// <summary>Factors by the way that it has flown, in hundreds of metres.</summary>
    public required Curve WidthByWay { get; init; }

    public required Curve LengthByWay { get; init; }
}

public sealed record TracerClassParams
{
    public float Width { get; init; } = 1;

    public float Length { get; init; } = 1;

    public float Speed { get; init; } = 1;

    public float Offset { get; init; } = 1;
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
