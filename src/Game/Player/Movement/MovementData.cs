using System.Numerics;

namespace Quorvane.Zandrove.Player;

/// <summary>How one player moves at this moment. Movement writes it; aim, weapons, camera and arms read it.</summary>
public sealed class MovementData
{
    /// <summary>On the ground with full input, in metres per second.</summary>
    public float Speed { get; set; }

    /// <summary>The part of the base speed that <see cref="Speed"/> comes to: less for those who crouch.</summary>
    public float SpeedFactor { get; set; }

    /// <summary>Downwards while no ground is near, in metres per second; never above 0.</summary>
    public float FallSpeed { get; set; }

    /// <summary>Where the body goes in this step.</summary>
    public Vector3 Displacement { get; set; }

    public float LastDeltaTime { get; set; }

    public Vector3 PreviousPosition { get; set; }

    public Vector3 Position { get; set; }

    /// <summary>Right and forward as the model sees it; the length is 1 at the base speed.</summary>
    public Vector2 Motion { get; set; }

    /// <summary>The same when the feet left the ground.</summary>
    public Vector2 TakeoffMotion { get; set; }

    public Vector3 MoveDirection { get; set; }

    /// <summary>Factor of the ground speed: who carries a heavy weapon is slower.</summary>
    public float MovementRate { get; set; } = 1;

    /// <summary>What the owner of a copy says its velocity is.</summary>
    public Vector3? VelocityOverride { get; set; }

    /// <summary>From 0, crouched, to 1, standing.</summary>
    public float Stance { get; set; }

    /// <summary>How far the body is stretched, above 0, or pressed together, below 0, by jumps and landings.</summary>
    public float AirPose { get; set; }

    public Vector2 MoveInput { get; set; }

    /// <summary>Follows the input with limited speed.</summary>
    public Vector2 SmoothedInput { get; set; }

    public Vector3 PositionDelta => Position - PreviousPosition;

    /// <summary>Metres per second; none before the first step.</summary>
    public Vector3 Velocity => VelocityOverride ?? (LastDeltaTime > 0 ? PositionDelta / LastDeltaTime : default);

    public float HorizontalSpeed
    {
        get
        {
            Vector3 velocity = Velocity;
            return new Vector2(velocity.X, velocity.Z).Length();
        }
    }

    /// <summary>For a new life at a place.</summary>
    public void Reset(Vector3 position)
    {
        Speed = 0;
        SpeedFactor = 0;
        FallSpeed = 0;
        Displacement = default;
        LastDeltaTime = 0;
        PreviousPosition = position;
        Position = position;
        Motion = default;
        TakeoffMotion = default;
        MoveDirection = default;
        VelocityOverride = null;
        Stance = 1;
        AirPose = 0;
        MoveInput = default;
        SmoothedInput = default;
    }
}
