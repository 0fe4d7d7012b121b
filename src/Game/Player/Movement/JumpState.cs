using System.Numerics;

namespace Quorvane.Zandrove.Player;

enum JumpPhase
{
    /// <summary>On the way up.</summary>
    Starting = 1,

    /// <summary>On the way down.</summary>
    Landing = 2,
    NotStated = 3,
}

/// <summary>Flies: up and down after a jump, or only down when the ground has ended.</summary>
sealed class JumpState(MovementStateMachine machine, MovementController controller)
    : MovementState(MovementStateType.Jump, machine, controller)
{
    /// <summary>Touching ground doesn't end a jump that has only begun.</summary>
    const float ShortestFlight = 0.3f;
    const float ShortestRise = 0.1f;
    const float PoseBlend = 0.2f;

    readonly StateHolder<JumpPhase> phase = new(JumpPhase.NotStated);
    float verticalSpeed;
    float horizontalSpeed;
    float landingStart;
    float expectedRise;
    bool hasFlown;

    /// <summary>
    /// The fall has ended without ground to stand on, between two steep roofs for example. Flying on would leave the player
    /// there for good.
    /// </summary>
    bool IsHeld => verticalSpeed < -2 && Data.PositionDelta.Y > expectedRise / 10;

    /// <summary>Called right after entering.</summary>
    public void SetPhase(JumpPhase next) => phase.SetState(next, Now);

    protected override void OnEnter()
    {
        Vector2 move = Data.SmoothedInput;
        Data.MoveDirection = move == default ? default : ToWorld(Vector2.Normalize(move));
        Data.TakeoffMotion = Data.Motion;
        horizontalSpeed = move.Length() * Data.Speed * Data.MovementRate;
        verticalSpeed = Body.IsGrounded ? 0 : Data.FallSpeed;
        landingStart = Now;
        expectedRise = 0;
        hasFlown = false;
        Machine.AirPoseCurve.PlayBlended(PoseBlend, Settings.Jump.TakeoffPoseCurve, Data.AirPose, Now);
    }

    protected override void OnTick()
    {
        if (TimeInState > ShortestFlight && (Body.IsGrounded || IsHeld))
        {
            Land();
            return;
        }

        if (phase.Current == JumpPhase.Landing)
            Sink();
        else
            Rise();
        Fly();
    }

    protected override void OnExit()
    {
        Machine.AirPoseCurve.PlayBlended(PoseBlend, Settings.Jump.LandingPoseCurve, Data.AirPose, Now);
        phase.SetState(JumpPhase.NotStated, Now);
    }

    void Land()
    {
        float airTime = Now - landingStart;
        Machine.ChangeState(MovementStateType.Walk);
        Controller.RaiseLanded(airTime);

        // The feet go on in the same step: a pause would be felt as a stumble.
        Machine.Tick();
    }

    void Rise()
    {
        const float stanceRate = 4;
        if (phase.Changed)
        {
            phase.Changed = false;
            verticalSpeed = Settings.Jump.JumpSpeed;
            StandUp();   // as the eyes do: they must not get higher than the capsule
            Controller.RaiseJumped();
        }
        else if (verticalSpeed > 0 && Data.PositionDelta.Y < expectedRise / 2)
        {
            verticalSpeed = 0;   // the head has met a ceiling
        }

        if (TimeInState > ShortestRise && Data.PositionDelta.Y < 0)
            SetPhase(JumpPhase.Landing);
        Data.AirPose = Machine.AirPoseCurve.Evaluate(Now);
        EaseStance(stanceRate);
    }

    void Sink()
    {
        const float poseRate = 5;
        if (phase.Changed)
        {
            phase.Changed = false;
            landingStart = Now;
        }

        Data.AirPose = float.Lerp(Data.AirPose, 0, Math.Min(DeltaTime * poseRate, 1));
    }

    void Fly()
    {
        const float motionRate = 2;
        const float motionInAir = 0.3f;

        UpdateHorizontalSpeed();
        float speedBefore = verticalSpeed;
        verticalSpeed -= Settings.Jump.Gravity * DeltaTime;
        expectedRise = (speedBefore + verticalSpeed) / 2 * DeltaTime;
        Data.Displacement = (Data.MoveDirection * (horizontalSpeed * DeltaTime)) + new Vector3(0, expectedRise, 0);
        Data.Motion = Vector2.Lerp(Data.Motion, Data.TakeoffMotion * motionInAir, Math.Min(DeltaTime * motionRate, 1));

        // Walking after the landing goes on with the direction and speed of the flight, also if the jump came before the feet were fast.
        Data.Speed = Settings.BaseSpeed * Settings.Walk.SpeedFactor;
        Data.SmoothedInput = ToLocal(Data.MoveDirection) * (horizontalSpeed / (Data.Speed * Data.MovementRate));
    }

    /// <summary>What is in the way takes speed; the curve keeps enough of it to get over an edge.</summary>
    void UpdateHorizontalSpeed()
    {
        const float tolerance = 0.95f;   // of what rounding does to a speed
        if (hasFlown && Data.HorizontalSpeed < horizontalSpeed * tolerance)
            horizontalSpeed = Data.HorizontalSpeed;
        hasFlown = true;
        CurveParameter least = Settings.Jump.AirSpeedCurve;
        horizontalSpeed = Math.Max(horizontalSpeed, least.At(TimeInState / least.Duration));
    }
}
