using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>What makes the first-person arms feel alive, and when feet step: <c>assets/data/player/arms.json</c>.</summary>
[DataIn(ArmsAnimationParameters.Path)]
public sealed record ArmsAnimationParameters
{
    public const string Path = "data/player/arms.json";

    public required ArmsSwayParameters Sway { get; init; }

    public required ArmsBobParameters Bob { get; init; }

    public required ArmsKicks Kicks { get; init; }

    public required ArmsExchangeParameters Exchange { get; init; }

    public required FootstepTraceParameters Footsteps { get; init; }
}

/// <summary>Arms lag behind a turning view, and give way when the player jumps or lands.</summary>
public sealed record ArmsSwayParameters
{
    /// <summary>Sway by turn rate, where 1 is <see cref="RateScale"/>.</summary>
    public required Curve Curve { get; init; }

    /// <summary>Degrees a second.</summary>
    [Above(0)]
    public required float RateScale { get; init; }

    public required Curve JumpCurve { get; init; }

    [Above(0)]
    public required float JumpDuration { get; init; }

    public required Curve LandCurve { get; init; }

    [Above(0)]
    public required float LandDuration { get; init; }

    /// <summary>How much of a landing is felt, by the seconds of the fall.</summary>
    public required Curve LandScaleCurve { get; init; }

    /// <summary>Where the arms are at full sway: when the view turns right, left, up and down, and at full speed.</summary>
    public required ArmsPose Right { get; init; }

    public required ArmsPose Left { get; init; }

    public required ArmsPose Up { get; init; }

    public required ArmsPose Down { get; init; }

    public required ArmsPose Moving { get; init; }

    /// <summary>And while the player steps to the right; the other way round to the left.</summary>
    public required ArmsPose Aside { get; init; }

    /// <summary>How fast they lean over to that side, in swings a second.</summary>
    [Above(0)]
    public required float LeanRate { get; init; }

    /// <summary>What comes on top while the view turns right, the other way round to the left. It sets out late and goes past its place before it rests.</summary>
    public required ArmsPose Heft { get; init; }

    /// <summary>In swings a second.</summary>
    [Above(0)]
    public required float HeftRate { get; init; }
}

/// <summary>Against the arms at rest, in metres and degrees.</summary>
public sealed record ArmsPose
{
    public Vector3 Position { get; init; }

    public Vector3 Angles { get; init; }
}

/// <summary>How the arms bob with the steps: curves over one double step, in hundredths of a metre.</summary>
public sealed record ArmsBobParameters
{
    public required Curve X { get; init; }

    public required Curve Y { get; init; }

    public required Curve Z { get; init; }

    /// <summary>How far the arms turn with it: degrees for each hundredth of a metre, about x with their height, about y and z with their way aside.</summary>
    public required Vector3 Tilt { get; init; }

    /// <summary>By the seconds since the player began to walk.</summary>
    public required Curve Ramp { get; init; }
}

/// <summary>Each kind of gun has its own temper.</summary>
public sealed record ArmsKicks
{
    public required ArmsKickParameters Pistol { get; init; }

    public required ArmsKickParameters SubmachineGun { get; init; }

    public required ArmsKickParameters Rifle { get; init; }

    public required ArmsKickParameters SniperRifle { get; init; }

    public required ArmsKickParameters Shotgun { get; init; }

    public ArmsKickParameters Of(WeaponId gun) => gun.HoldFamilyOf() switch
    {
        "pistol" => Pistol,
        "submachine_gun" => SubmachineGun,
        "rifle" => Rifle,
        "sniper_rifle" => SniperRifle,
        "shotgun" => Shotgun,
        _ => throw new ArgumentOutOfRangeException(nameof(gun), gun, "It fires no bullets."),
    };
}

/// <summary>What the player sees their own shots do to the gun. Neither the crosshair nor a bullet follows it.</summary>
public sealed record ArmsKickParameters
{
    /// <summary>How much of a shot's blow is left, over its time from 0 to 1.</summary>
    public required Curve Curve { get; init; }

    [Above(0)]
    public required float Duration { get; init; }

    /// <summary>Where each shot throws the arms.</summary>
    public required ArmsPose Shot { get; init; }

    /// <summary>What comes on top of it, to one side or the other, so that no two shots in a row look alike.</summary>
    public required ArmsPose Aside { get; init; }

    /// <summary>Where a held trigger lifts them in the end.</summary>
    public required ArmsPose Burst { get; init; }

    /// <summary>Shots without a rest that lift them nearly so far.</summary>
    [Above(0)]
    public required float BurstShots { get; init; }

    /// <summary>Seconds in which most of that is gone again.</summary>
    [Above(0)]
    public required float BurstFade { get; init; }

    /// <summary>How fast the gun settles after it, in swings a second: light ones quickly.</summary>
    [Above(0)]
    public required float SettleRate { get; init; }
}

/// <summary>How the last weapon leaves the picture when another one is taken in hand.</summary>
public sealed record ArmsExchangeParameters
{
    /// <summary>Seconds. No weapon is ready so soon.</summary>
    [Above(0)]
    public required float Duration { get; init; }

    /// <summary>Where the arms are in the end, below the picture.</summary>
    public required ArmsPose Lowered { get; init; }
}

/// <summary>Rates are double steps a second by speed in metres a second.</summary>
public sealed record FootstepTraceParameters
{
    /// <summary>Nobody who is slower can be heard.</summary>
    [Above(0)]
    public required float MinSpeed { get; init; }

    /// <summary>For so long after the legs have begun a new double step, their phase isn't followed. Seconds.</summary>
    [Above(0)]
    public required float DeadzoneDuration { get; init; }

    /// <summary>How fast steps get into time with the legs that are seen, in double steps a second.</summary>
    [Above(0)]
    public required float CatchUpRate { get; init; }

    public required Curve SyncedStepRate { get; init; }

    public required Curve FirstPersonStepRate { get; init; }

    public required Curve HiddenStepRate { get; init; }
}
