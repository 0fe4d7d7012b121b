using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>How players move. Lengths in metres, times in seconds.</summary>
[DataIn(MovementSettings.Path)]
public sealed record MovementSettings
{
    public const string Path = "data/player/movement.json";

    /// <summary>Metres per second at a speed factor of 1. The animator's motion is 1 at this speed.</summary>
    [Above(0)]
    public required float BaseSpeed { get; init; }

    /// <summary>How much of the full speed is gained or lost in a second.</summary>
    [Above(0)]
    public required float InputAcceleration { get; init; }

    public required WalkSettings Walk { get; init; }

    public required IdleTurnSettings IdleTurn { get; init; }

    public required CrouchSettings Crouch { get; init; }

    public required JumpSettings Jump { get; init; }

    public required ColliderSettings Collider { get; init; }
}

public sealed record WalkSettings
{
    [Above(0)]
    public required float SpeedFactor { get; init; }
}

/// <summary>Who stands still turns head and chest first; the feet follow in one turn.</summary>
public sealed record IdleTurnSettings
{
    /// <summary>Which part of a turn by 60 degrees is done, while its time runs from 0 to 1.</summary>
    public required Curve SmallTurnCurve { get; init; }

    [Above(0)]
    public required float SmallTurnDuration { get; init; }

    /// <summary>The same for a turn by 180 degrees.</summary>
    public required Curve LargeTurnCurve { get; init; }

    [Above(0)]
    public required float LargeTurnDuration { get; init; }
}

public sealed record CrouchSettings
{
    [Above(0)]
    public required float SpeedFactor { get; init; }

    /// <summary>The stance after crouching began: from 1, standing, to 0.</summary>
    public required CurveParameter StanceCurve { get; init; }
}

public sealed record JumpSettings
{
    /// <summary>Upwards at the start, in metres per second.</summary>
    [Above(0)]
    public required float JumpSpeed { get; init; }

    /// <summary>Metres per second that a jump or fall loses upwards in each second.</summary>
    [Above(0)]
    public required float Gravity { get; init; }

    /// <summary>The same for who walks down stairs, or off something low.</summary>
    [Above(0)]
    public required float StepGravity { get; init; }

    /// <summary>The air pose from the start of a jump or fall.</summary>
    public required CurveParameter TakeoffPoseCurve { get; init; }

    /// <summary>The air pose from the landing.</summary>
    public required CurveParameter LandingPoseCurve { get; init; }

    /// <summary>The least horizontal speed in the air: it carries a player onto the crate that they jumped at.</summary>
    public required CurveParameter AirSpeedCurve { get; init; }
}

/// <summary>The capsule that meets walls.</summary>
public sealed record ColliderSettings
{
    public required Vector3 StandingCenter { get; init; }

    [Above(0)]
    public required float StandingHeight { get; init; }

    public required Vector3 CrouchingCenter { get; init; }

    [Above(0)]
    public required float CrouchingHeight { get; init; }
}
