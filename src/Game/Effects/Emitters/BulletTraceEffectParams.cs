using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Effects;

[DataIn("data/emitters/tracers.json")]
public sealed record BulletTraceEffectParams
{
    public required EffectDetails Details { get; init; }

    /// <summary>Of one's own bullets. It flies to the right, as do others'.</summary>
    public required string Picture { get; init; }

    /// <summary>Rows of <see cref="TrailColor"/>.</summary>
    public required string Trails { get; init; }

    public required OwnStreakParams FirstPerson { get; init; }

    public required TracerView ThirdPerson { get; init; }

    /// <summary>Enemies' bullets that pass near the player's eyes.</summary>
    public required TracerView AtPlayer { get; init; }

    /// <summary>Those that hit.</summary>
    public required TracerView IntoPlayer { get; init; }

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

    /// <summary>Seconds for which its tail stays in the muzzle. One that is seen for longer stays longer.</summary>
    [AtLeast(0)]
    public required float LeavesAfter { get; init; }

    /// <summary>Until nothing of it is left.</summary>
    [Above(0)]
    public required float Seconds { get; init; }

    /// <summary>The same for the one that has killed.</summary>
    [Above(0)]
    public required float DeadlySeconds { get; init; }
}

/// <summary>How others' bullets are seen. Widths and speeds are parts of the picture's height.</summary>
public sealed record TracerView
{
    public required float Width { get; init; }

    /// <summary>Factor of the width, by metres to the eye.</summary>
    public required Curve WidthByDistance { get; init; }

    /// <summary>A second.</summary>
    [Above(0)]
    public required float Speed { get; init; }

    /// <summary>How clear the trail is in the muzzle at first, from 0 to 1, which it is at the bullet.</summary>
    [Between(0, 1)]
    public required float AtMuzzle { get; init; }

    /// <summary>Seconds for which its tail is in the muzzle.</summary>
    [AtLeast(0)]
    public required float Stays { get; init; }

    /// <summary>Seconds after that, in which its tail flies after the bullet, until nothing of it is left.</summary>
    [Above(0)]
    public required float Fades { get; init; }
}

public sealed record TracerClassParams
{
    public float Width { get; init; } = 1;

    public float Speed { get; init; } = 1;

    /// <summary>Of the time for which the shooter sees their own.</summary>
    [Above(0)]
    public float OwnSeconds { get; init; } = 1;

    /// <summary>Of the time for which others see its trail.</summary>
    [Above(0)]
    public float Seconds { get; init; } = 1;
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
