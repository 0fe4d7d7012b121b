using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Base of the ways to move.</summary>
abstract class MovementState(MovementStateType id, MovementStateMachine machine, MovementController controller)
    : ControllerState<MovementStateType>(id)
{
    protected MovementStateMachine Machine => machine;

    protected MovementController Controller => controller;

    protected MovementData Data => controller.Data;

    protected MovementSettings Settings => controller.Settings;

    protected MovementInput Input => controller.Input;

    protected CharacterMover Body => controller.Body;

    protected float DeltaTime => controller.DeltaTime;

    /// <summary>False once the running step has changed the state.</summary>
    protected bool IsCurrent => machine.CurrentState == this;

    protected bool CameFromCrouch => machine.PreviousState?.Id == MovementStateType.Crouch;

    protected bool CanStand => Body.HasRoomFor(Settings.Collider.StandingHeight, Settings.Collider.StandingCenter);

    /// <summary>The player wants to crouch, or there is no room to do anything else.</summary>
    protected bool MustCrouch => Input.Crouch || !CanStand;

    protected sealed override float GetTime() => controller.Clock;

    protected void StandUp()
    {
        Body.Height = Settings.Collider.StandingHeight;
        Body.Center = Settings.Collider.StandingCenter;
    }

    /// <summary>Comes nearer to the standing pose.</summary>
    protected void EaseStance(float rate) => Data.Stance = float.Lerp(Data.Stance, 1, Math.Min(DeltaTime * rate, 1));

    /// <summary>From the player's right and forward to the world.</summary>
    protected Vector3 ToWorld(Vector2 move) => Vector3.Transform(new Vector3(move.X, 0, move.Y), controller.Facing);

    /// <summary>From the world to the player's right and forward.</summary>
    protected Vector2 ToLocal(Vector3 direction)
    {
        Vector3 local = Vector3.Transform(direction, Quaternion.Conjugate(controller.Facing));
        return new Vector2(local.X, local.Z);
    }
}
