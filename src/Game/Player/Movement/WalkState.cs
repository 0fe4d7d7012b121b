/*
 * Moves a standing player over the ground and sets their speed factor; each tick ends in a change
 * to crouching or idling, or eases the pose towards standing.
 */
namespace Quorvane.Zandrove.Player;

sealed class WalkState(MovementStateMachine machine, MovementController controller)
    : GroundedState(MovementStateType.Walk, machine, controller)
{
    const float StandingSpeed = 0.1f;
    const float StanceRate = 5;

    protected override void OnEnter()
    {
        if (CameFromCrouch)
            Controller.RaiseStoodUp();
        StandUp();
        Data.SpeedFactor = Settings.Walk.SpeedFactor;
    }

    protected override void OnTick()
    {
        MoveOnGround();
        UpdateMotion();
        // The calls above may have changed the state already; going on would change it again from
        // here.
        if (!IsCurrent)
            return;

        if (MustCrouch)
        {
            Machine.ChangeState(MovementStateType.Crouch);
        }
        else if (Data.HorizontalSpeed < StandingSpeed)
        {
            Machine.ChangeState(MovementStateType.Idle);
        }
        else
        {
            Data.AirPose = Machine.AirPoseCurve.Evaluate(Now);
            // A frame of 0.02 s closes 0.02 × 5 = a tenth of the gap: 0.5 becomes 0.55.
            EaseStance(StanceRate);
        }
    }

    protected override void OnPostMove() => EaseModel();
}
