/*
 * Lowers the capsule on entry, then in each tick eases the stance along a curve, tracks whether
 * the player sits or sneaks, and moves the body over the ground. The phase only drives the
 * animator's idle flag; speed and capsule don't depend on it. Leaving clears that flag.
 */
namespace Quorvane.Zandrove.Player;

enum CrouchPhase
{
    Moving = 0,
    Idle = 1,
    NotStated = 2,
}

/// <summary>Sits or sneaks, and stays down as long as there is no room above.</summary>
sealed class CrouchState(MovementStateMachine machine, MovementController controller)
    : GroundedState(MovementStateType.Crouch, machine, controller)
{
    const float StanceBlend = 0.1f;
    const float SittingSpeed = 0.1f;
    const float SneakingSpeed = 0.2f;

    readonly StateHolder<CrouchPhase> phase = new(CrouchPhase.NotStated);

    protected override void OnEnter()
    {
        phase.SetState(CrouchPhase.Moving, Now);
        Body.Height = Settings.Collider.CrouchingHeight;
        Body.Center = Settings.Collider.CrouchingCenter;
        Controller.RaiseCrouched();
        Machine.StanceCurve.PlayBlended(StanceBlend, Settings.Crouch.StanceCurve, Data.Stance, Now);
        Data.SpeedFactor = Settings.Crouch.SpeedFactor;
    }

    protected override void OnTick()
    {
        Data.Stance = Machine.StanceCurve.IsFinished(Now) ? Machine.StanceCurve.EndValue : Machine.StanceCurve.Evaluate(Now);
        // No return follows, so the rest of this tick still moves the body after walking has been
        // asked for.
        if (!MustCrouch)
            Machine.ChangeState(MovementStateType.Walk);

        Data.AirPose = Machine.AirPoseCurve.Evaluate(Now);
        float speed = Data.HorizontalSpeed;
        // Two limits keep the phase from flickering: at 0.15 metres per second it stays what it
        // was.
        if (phase.Current == CrouchPhase.Moving && speed < SittingSpeed)
            SetPhase(CrouchPhase.Idle);
        else if (phase.Current == CrouchPhase.Idle && speed > SneakingSpeed)
            SetPhase(CrouchPhase.Moving);

        MoveOnGround();
        UpdateMotion();
    }

    protected override void OnExit() => SetPhase(CrouchPhase.NotStated);

    protected override void OnPostMove() => EaseModel();

    void SetPhase(CrouchPhase next)
    {
        phase.SetState(next, Now);
        Controller.SetCrouchIdle(next == CrouchPhase.Idle);
    }
}
