namespace Quorvane.Zandrove.Player;

/// <summary>The ways in which a player moves, one of them at a time.</summary>
sealed class MovementStateMachine : ControllerStateMachine<MovementStateType>
{
    public MovementStateMachine(MovementController controller)
    {
        AddState(new WalkState(this, controller));
        AddState(new IdleState(this, controller));
        AddState(new CrouchState(this, controller));
        AddState(new JumpState(this, controller));
        Begin();
    }

    /// <summary>Drives <see cref="MovementData.AirPose"/>.</summary>
    public CurveAnimation AirPoseCurve { get; private set; } = new();

    /// <summary>Drives <see cref="MovementData.Stance"/> while the player crouches.</summary>
    public CurveAnimation StanceCurve { get; private set; } = new();

    /// <summary>For a new life: standing, without anything of the last one.</summary>
    public void Begin()
    {
        AirPoseCurve = new CurveAnimation();
        StanceCurve = new CurveAnimation();
        Restart(MovementStateType.Walk);
    }

    /// <summary>Leaves the ground in the running step: by a jump, or because there is none left.</summary>
    public void TakeOff(JumpPhase phase)
    {
        ChangeState(MovementStateType.Jump);
        ((JumpState)CurrentState).SetPhase(phase);
        Tick();
    }
}
