using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Moves a player's body. On the owner's client it turns input into steps of the capsule; on others it shows what the
/// owner's stream tells, and repeats the jumps, landings and crouches at their moments.
/// </summary>
public sealed partial class MovementController : Controller, SnapshotController<MovementInput, MovementSnapshot>, WeaponChangeListener
{
    /// <summary>
    /// A frame is moved in equal steps of about this many seconds at most. Jumps, landings and turns then happen at the same
    /// moments at 30 frames a second and at 120, and lead to the same places.
    /// </summary>
    const float LongestStep = 1 / 120f;

    /// <summary>Weapons name their speed as a part of this number.</summary>
    internal const float FullMovementRate = 250;

    readonly List<MovementEventListener> listeners = [];
    MovementStateMachine stateMachine = null!;
    BodyAnimController animator = null!;
    PlayerOcclusionController occlusion = null!;
    Quaternion lastFacing = Quaternion.Identity;

    public required MovementSettings Settings { get; init; }

    public MovementData Data { get; } = new();

    /// <summary>The object that turns with the player's view to the left and right.</summary>
    public Transform Root => Transform;

    public CharacterMover Body { get; private set; } = null!;

    /// <summary>The bound model, which may look another way than the player.</summary>
    public Transform ModelTransform { get; private set; } = null!;

    public MovementStateType StateType => stateMachine.CurrentState.Id;

    internal MovementInput Input { get; private set; }

    /// <summary>Seconds of the running step.</summary>
    internal float DeltaTime { get; private set; } = 1;

    /// <summary>The player's own clock at the end of the running step.</summary>
    internal float Clock { get; private set; }

    /// <summary>Where the player looks in the middle of the running step.</summary>
    internal Quaternion Facing { get; private set; } = Quaternion.Identity;

    public override void SetUpController()
    {
        base.SetUpController();
        animator = this.GetRequiredComponent<BodyAnimController>();
        occlusion = this.GetRequiredComponent<PlayerOcclusionController>();
        Body = this.GetRequiredComponent<CharacterMover>();
        ModelTransform = Transform;
        Data.Reset(Transform.Position);

        Owner.GetAll(listeners);
        foreach (MovementEventListener listener in listeners)
            listener.BindMovement(this);
        foreach (MovementEventListener listener in listeners)
            listener.OnStoodUp();
        stateMachine = new MovementStateMachine(this);
    }

    public override void Initialize(Team side)
    {
        base.Initialize(side);
        Data.Reset(Transform.Position);
        lastFacing = Transform.Rotation;
        ForgetSamples();
        stateMachine.Begin();
    }

    public override void SetBipedMap(BipedMap map)
    {
        base.SetBipedMap(map);
        ModelTransform = map.Transform;
    }

    public void Tick(in MovementInput input, float deltaTime, float time)
    {
        if (!(deltaTime > 0))
            return;   // nothing can have moved, and speeds would have no meaning

        Vector2 move = input.Move;
        Data.MoveInput = move.LengthSquared() > 1 ? Vector2.Normalize(move) : move;
        Data.VelocityOverride = null;
        Input = input;

        int steps = Math.Max(1, (int)MathF.Ceiling((deltaTime / LongestStep) - 0.01f));
        DeltaTime = deltaTime / steps;
        Quaternion facing = Transform.Rotation;
        for (int i = 0; i < steps; i++)
        {
            Clock = time - deltaTime + (DeltaTime * (i + 1));
            Facing = Quaternion.Slerp(lastFacing, facing, (i + 0.5f) / steps);
            Step();
        }

        lastFacing = facing;
        animator.SetMotion(Data.Motion.X, Data.Motion.Y);
        animator.SetAirPose(Data.AirPose);
        animator.SetStance(Data.Stance);
    }

    /// <summary>Heavy weapons make slow.</summary>
    public void OnWeaponChanged(WeaponController weapon) => SetWeaponRate(weapon.Parameters.MovementRate);

    /// <summary>Takes the speed that a weapon allows: 250 is full speed.</summary>
    public void SetWeaponRate(int movementRate)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(movementRate);
        Data.MovementRate = movementRate / FullMovementRate;
    }

    /// <summary>The feet turn by an angle, in degrees to the right.</summary>
    internal void TurnFeet(float angle) => animator.Turn(angle);

    internal void SetCrouchIdle(bool isIdle)
    {
        if (!isPlayedBack)
            animator.SetCrouchIdle(isIdle);
    }

    void Step()
    {
        Data.Displacement = default;
        stateMachine.Tick();
        Body.Move(Data.Displacement);
        Data.LastDeltaTime = DeltaTime;
        Data.PreviousPosition = Data.Position;
        Data.Position = Transform.Position;
        stateMachine.PostMove();
    }
}
