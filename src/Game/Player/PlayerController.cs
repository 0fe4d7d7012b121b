using Quorvane.Relay;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// A player in a match: the one that this client plays, or a copy of somebody else. It does nothing itself but calls its
/// controllers, in component order. It comes from <see cref="PlayerManager"/>'s pools and goes back there.
/// </summary>
public sealed partial class PlayerController : RelayBehavior
{
    static readonly Logger Log = Logger.Create(typeof(PlayerController));

    readonly PlayerSnapshot snapshot = new();
    Controller[] controllers = [];

    /// <summary>Twice as exact as what is shown: after an hour, small frames would be rounded away.</summary>
    double simulationTime;

    /// <summary>The room has heard of this life: it has begun, and won't begin again.</summary>
    bool hasBegun;

    /// <summary>Dead, while the object still waits for the room to take it away.</summary>
    bool hasFallen;

    public ReadOnlySpan<Controller> Controllers => controllers;

    /// <summary>The player's own clock: seconds of all their input. Snapshots are stamped with it.</summary>
    public float SimulationTime => (float)simulationTime;

    public Team Team { get; private set; }

    /// <summary>Who plays; null in the pool.</summary>
    public RelayPlayer? OwnerPlayer { get; private set; }

    /// <summary>The owner's actor number; −1 in the pool.</summary>
    public int OwnerId { get; private set; } = -1;

    public int Health => OwnerPlayer?.GetHealth() ?? 0;

    public int Armor => OwnerPlayer?.GetArmor() ?? 0;

    public MovementController Movement { get; private set; } = null!;

    public AimController Aim { get; private set; } = null!;

    public BodyAnimController BodyAnim { get; private set; } = null!;

    public ArmsAnimationController ArmsAnimation { get; private set; } = null!;

    public PlayerOcclusionController Occlusion { get; private set; } = null!;

    public WeaponryController Weaponry { get; private set; } = null!;

    public PlayerHitController HitController { get; private set; } = null!;

    /// <summary>Once, when the pool makes the object: takes its two models in.</summary>
    public void SetUp(BipedMap characterBiped, BipedMap armsBiped)
    {
        ArgumentNullException.ThrowIfNull(characterBiped);
        ArgumentNullException.ThrowIfNull(armsBiped);
        var found = new List<Controller>();
        Owner.GetAll(found);
        controllers = [.. found];
        foreach (Controller controller in controllers)
            controller.SetUpController();
        Movement = this.GetRequiredComponent<MovementController>();
        Aim = this.GetRequiredComponent<AimController>();
        BodyAnim = this.GetRequiredComponent<BodyAnimController>();
        ArmsAnimation = this.GetRequiredComponent<ArmsAnimationController>();
        Occlusion = this.GetRequiredComponent<PlayerOcclusionController>();
        Weaponry = this.GetRequiredComponent<WeaponryController>();
        HitController = this.GetRequiredComponent<PlayerHitController>();
        SetUpModels(characterBiped, armsBiped);
    }

    /// <summary>At the beginning of each life: hidden, in third person.</summary>
    public void Initialize(Team side)
    {
        Team = side;
        characterVisible = false;
        hasBegun = false;
        hasFallen = false;
        SwitchToThirdPerson();
        foreach (Controller controller in controllers)
            controller.Initialize(side);
        SetCharacterVisible(false);
    }

    /// <summary>Shows the player and tells everybody: when the vitals have come, on copies also the first state.</summary>
    public void PostInitialize()
    {
        SetCharacterVisible(true);
        foreach (Controller controller in controllers)
            controller.PostInitialize();
        if (NetView.IsMine)
            PlayerManager.Instance.OnLocalInstantiateEvent(this);
        else
            PlayerManager.Instance.OnRemoteInstantiateEvent(this);
    }

    public void OnReturnToPool()
    {
        bool isLocal = OwnerPlayer?.IsLocal == true;
        int ownerId = OwnerId;

        // A player without a body has no health. All clients remove the body at the same place in the room's order.
        if (OwnerPlayer is { } player)
            VitalsLog.Instance.Do(() => player.SetHealth(0));
        try
        {
            if (!isLocal)
                this.Get<CharacterPlayer>()?.ShowWaitingShots();
            ForgetModel();
            if (isLocal)
                PlayerManager.Instance.OnLocalDestroyEvent(this);
            else
                PlayerManager.Instance.OnRemoteDestroyEvent(this, ownerId);
        }
        finally
        {
            ReleaseCameras();
            foreach (Controller controller in controllers)
                controller.OnReturnToPool();
            OwnerPlayer = null;
            OwnerId = -1;
        }
    }

    public override void Update(float seconds)
    {
        foreach (Controller controller in controllers)
            controller.FrameTick();
    }

    public override void LateUpdate(float seconds)
    {
        foreach (Controller controller in controllers)
            controller.LateFrameTick();

        // Last, so that it sees the arms where they are in this frame.
        FpsCamera?.Follow(seconds);
    }

    /// <summary>Does what the player wants in this frame. On the owner's client only.</summary>
    public void ApplyInput(in PlayerInput input, float deltaTime)
    {
        if (hasFallen)
            return;
        if (!input.IsFinite)
        {
            Log.Error($"An input that is no number was dropped: {input}", Owner);
            return;
        }

        simulationTime += deltaTime;
        Aim.Tick(new AimInput(input.LookDelta), deltaTime, SimulationTime);
        Movement.Tick(new MovementInput(new(input.MoveX, input.MoveY), input.Crouch, input.Jump), deltaTime, SimulationTime);
        BodyAnim.Tick(default, deltaTime, SimulationTime);
        var weapon = new WeaponInput(input.Fire, input.Aim, input.Reload, input.Use, input.Inspect);
        Weaponry.Tick(new WeaponryInput(weapon, input.SelectSlot, input.Drop), deltaTime, SimulationTime);
    }

    /// <summary>The state that leaves now. The same object every time.</summary>
    public PlayerSnapshot BuildSnapshot()
    {
        snapshot.Time = SimulationTime;
        snapshot.BodyAnim = BodyAnim.GetSnapshot();
        snapshot.Movement = Movement.GetSnapshot();
        snapshot.Aim = Aim.GetSnapshot();
        snapshot.Weaponry = Weaponry.GetSnapshot();
        return snapshot;
    }

    public void SetSnapshot(PlayerSnapshot played)
    {
        BodyAnim.KeepsWeaponState = Weaponry.IsStillAimed(played.Weaponry) || Weaponry.IsShownForShots(played);
        BodyAnim.SetSnapshot(played.BodyAnim);
        Aim.SetSnapshot(played.Aim);
        Movement.SetSnapshot(played.Movement);
        Weaponry.SetSnapshot(played.Weaponry);
    }

    protected internal override void OnArrived(MessageInfo info)
    {
        OwnerId = NetView.OwnerActorNumber;
        OwnerPlayer = NetView.OwnerPlayer;
    }
}
