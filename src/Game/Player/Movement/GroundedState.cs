using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>What walking, standing and crouching have in common: feet on the ground.</summary>
abstract class GroundedState(MovementStateType id, MovementStateMachine machine, MovementController controller)
    : MovementState(id, machine, controller)
{
    /// <summary>How fast the animator's motion follows the real one.</summary>
    const float MotionRate = 10;

    /// <summary>Feet that have less than this below them can push off from the ground.</summary>
    const float NearGround = 0.2f;

    /// <summary>Up to here below the body's lower third a step down is no fall.</summary>
    const float GroundReach = 1.3f;

    /// <summary>Goes where the input says, and takes off when the player jumps or the ground ends.</summary>
    protected void MoveOnGround()
    {
        // The body moves by the mean of the speeds before and after the step, so that its path doesn't depend on the frame rate.
        Data.MoveDirection = ToWorld(FollowInput());
        float speedBefore = Data.Speed;
        float mostChange = Settings.BaseSpeed * Settings.InputAcceleration * DeltaTime;
        Data.Speed += Math.Clamp((Settings.BaseSpeed * Data.SpeedFactor) - Data.Speed, -mostChange, mostChange);
        float speed = (speedBefore + Data.Speed) / 2;

        float fallBefore = Body.IsGrounded || Data.PositionDelta.Y >= 0 ? 0 : Data.FallSpeed;
        Data.FallSpeed = fallBefore - (Settings.Jump.StepGravity * DeltaTime);
        var fall = new Vector3(0, (fallBefore + Data.FallSpeed) / 2, 0);
        Data.Displacement = ((Data.MoveDirection * speed) + fall) * (DeltaTime * Data.MovementRate);

        bool isNearGround = IsNearGround();
        if (!isNearGround && !IsAboveStep())
            Machine.TakeOff(JumpPhase.Landing);
        else if (isNearGround && Input.Jump && CanStand)
            Machine.TakeOff(JumpPhase.Starting);
    }

    /// <summary>Tells the animator how the body goes, as seen from the model.</summary>
    protected void UpdateMotion()
    {
        Vector3 velocity = Vector3.Transform(Data.Velocity, Quaternion.Conjugate(Controller.ModelTransform.Rotation));
        Vector2 target = new Vector2(velocity.X, velocity.Z) / Settings.BaseSpeed;
        Data.Motion = Vector2.Lerp(Data.Motion, target, Math.Min(DeltaTime * MotionRate, 1));
    }

    /// <summary>Turns the model back to where the player looks.</summary>
    protected void EaseModel()
    {
        const float tolerance = 1;
        const float rate = 5;
        Transform model = Controller.ModelTransform;
        Vector3 angles = model.LocalAngles;
        if (MathF.Abs(angles.Y) > tolerance)
            model.LocalAngles = angles with { Y = Rotations.BlendDegrees(angles.Y, 0, DeltaTime * rate) };
    }

    /// <summary>Brings the smoothed input nearer to the real one. Returns its mean during the step.</summary>
    Vector2 FollowInput()
    {
        Vector2 before = Data.SmoothedInput;
        Vector2 wanted = Data.MoveInput;
        float distance = Vector2.Distance(before, wanted);
        float reach = Settings.InputAcceleration * DeltaTime;
        if (distance <= reach)
        {
            Data.SmoothedInput = wanted;
            return Vector2.Lerp(wanted, before, distance / reach / 2);
        }

        Data.SmoothedInput = before + ((wanted - before) * (reach / distance));
        return (before + Data.SmoothedInput) / 2;
    }

    bool IsNearGround()
    {
        if (Body.IsGrounded)
            return true;

        // A little slimmer than the body: walls beside it are no ground.
        const float slimmer = 0.02f;
        Vector3 middle = Body.Transform.Point(Body.Center);
        Physics physics = Body.World.Physics;
        return physics.CastCapsule(
            middle, Body.Radius - slimmer, Body.Height - (2 * slimmer), -Vector3.UnitY, NearGround + slimmer,
            out _, physics.LayersMeeting(Body.Owner.Layer));
    }

    /// <summary>The body steps down from something low: it goes on walking, but nobody jumps off the air.</summary>
    bool IsAboveStep() =>
        Raycaster.Raycast(Body.Transform.Point(Body.Center) - new Vector3(0, Body.Height * 0.3f, 0), -Vector3.UnitY, GroundReach, out _);
}
