/*
 * Holds the model's world yaw while the root turns with the view, and swings it round once they
 * differ by more than 60 degrees. OnTick keeps targetYaw or moves it along a turn; OnPostMove
 * writes it to the model after the body has moved. LookForTurn fixes a turn's start and angle, and
 * Turn plays it from the next tick on.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

enum IdlePhase
{
    Rotating = 0,
    Standing = 1,
    NotStated = 2,
}

/// <summary>
/// Stands. The feet stay while the player looks about; when they look too far to one side, they follow in one turn.
/// </summary>
sealed class IdleState(MovementStateMachine machine, MovementController controller)
    : GroundedState(MovementStateType.Idle, machine, controller)
{
    const float WalkingSpeed = 0.3f;
    const float StanceRate = 5;
    const float SmallTurn = 60;
    const float LargeTurn = 180;

    readonly StateHolder<IdlePhase> phase = new(IdlePhase.NotStated);
    float targetYaw;
    float turnAngle;
    float startYaw;
    float turnBlend;
    float turnDuration;

    protected override void OnEnter()
    {
        targetYaw = Controller.ModelTransform.Angles.Y;
        phase.SetState(IdlePhase.Standing, Now);
        StandUp();
        if (CameFromCrouch)
            Controller.RaiseStoodUp();
    }

    protected override void OnTick()
    {
        // Neither change returns, so the body still moves in this tick; if both hold, crouching is
        // asked for last.
        if (Data.HorizontalSpeed > WalkingSpeed)
            Machine.ChangeState(MovementStateType.Walk);
        if (MustCrouch)
            Machine.ChangeState(MovementStateType.Crouch);

        EaseStance(StanceRate);
        Data.AirPose = Machine.AirPoseCurve.Evaluate(Now);
        if (phase.Current == IdlePhase.Rotating)
            Turn();
        // Not an else: when a turn ends in this tick, what is left is checked at once.
        if (phase.Current == IdlePhase.Standing)
            LookForTurn();

        MoveOnGround();
        UpdateMotion();
    }

    protected override void OnPostMove()
    {
        Transform model = Controller.ModelTransform;
        model.Angles = model.Angles with { Y = targetYaw };
    }

    void Turn()
    {
        if (phase.Changed)
        {
            phase.Changed = false;
            // Goes from 0 at 60 degrees to 1 at 180: a turn of 90 gives 0.25, a quarter of the way
            // from the small turn's duration and curve to the large one's.
            turnBlend = (MathF.Abs(turnAngle) - SmallTurn) / (LargeTurn - SmallTurn);
            turnDuration = float.Lerp(Settings.IdleTurn.SmallTurnDuration, Settings.IdleTurn.LargeTurnDuration, turnBlend);
            Controller.TurnFeet(turnAngle);
        }

        float progress = (Now - phase.ChangeTime) / turnDuration;
        float done = float.Lerp(
            Settings.IdleTurn.SmallTurnCurve.Evaluate(progress),
            Settings.IdleTurn.LargeTurnCurve.Evaluate(progress),
            turnBlend);
        targetYaw = startYaw + (done * turnAngle);
        if (progress > 1)
            phase.SetState(IdlePhase.Standing, Now);
    }

    void LookForTurn()
    {
        phase.Changed = false;
        float modelYaw = Controller.ModelTransform.Angles.Y;
        float rest = Rotations.WrapDegrees(Controller.Root.Angles.Y - modelYaw);
        if (MathF.Abs(rest) <= SmallTurn)
            return;
        // Stays fixed during the turn; looking further counts only after it.
        turnAngle = rest;
        startYaw = modelYaw;
        phase.SetState(IdlePhase.Rotating, Now);
    }
}
