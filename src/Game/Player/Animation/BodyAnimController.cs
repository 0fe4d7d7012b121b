using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Owns the player's animator. On the owner's client movement, aim and weapons steer it through the methods here; on copies
/// it shows what the owner's did.
/// </summary>
public sealed partial class BodyAnimController : Controller, SnapshotController<BodyAnimInput, BodyAnimSnapshotMessage>, IOcclusionReceiver
{
    /// <summary>The hips' turn is given to the animator in parts of it: small numbers travel more exactly.</summary>
    const float RightAngle = 90;

    readonly AnimatorLayerState liveLayerState = new();
    readonly AnimatorLayerState lastWeaponState = new();
    (int State, float Missed, float Since) late;
    readonly BodyAnimSnapshotMessage captured = new();
    readonly List<BodyAnimListener> listeners = [];
    readonly List<Action> lateActions = [];
    PlayerOcclusionController occludee = null!;
    AnimatorStateSync stateSync = null!;
    Gait gait = null!;
    float fullSpeed;
    Animator? animator;
    BodyAnimDriveMode driveMode = BodyAnimDriveMode.NotStated;
    float trackTime;
    bool wasTicked;

    public required PlayerBodyAnimConfig Config { get; init; }

    /// <summary>On copies: the hands go on with what they did last, whatever the owner's do.</summary>
    public bool KeepsWeaponState { get; set; }

    /// <summary>The animator of the model that is bound now.</summary>
    public Animator Animator => animator ?? throw new InvalidOperationException($"{this} has no animator before a model is bound.");

    public override void SetUpController()
    {
        occludee = Require<PlayerOcclusionController>();
        stateSync = new AnimatorStateSync(Config);
        gait = new Gait(Config.Gaits);
        fullSpeed = Require<MovementController>().Settings.BaseSpeed;
        Owner.GetAll(listeners);
    }

    public override void PrepareCharacterBipedMap(BipedMap map) =>
        map.Owner.Add(new Animator { Asset = Assets.Load<AnimatorAsset>(Config.CharacterAnimator) });

    public override void PrepareArmsBipedMap(BipedMap map) =>
        map.Owner.Add(new Animator { Asset = Assets.Load<AnimatorAsset>(Config.ArmsAnimator) });

    public override void Initialize(Team side)
    {
        base.Initialize(side);
        driveMode = BodyAnimDriveMode.NotStated;
        wasTicked = false;
        KeepsWeaponState = false;
        late = default;
    }

    public override void SetBipedMap(BipedMap map)
    {
        base.SetBipedMap(map);
        Animator next = map.Require<Animator>();
        if (animator == null)
            next.Restart();   // it may have served somebody else
        else if (animator != next)
            next.ContinueFrom(animator);   // the same weapon, in the middle of the same movement
        animator = next;
        animator.Enabled = true;
        stateSync.Initialize(animator);
    }

    public override void OnReturnToPool()
    {
        base.OnReturnToPool();
        animator = null;
        lateActions.Clear();
    }

    public override void SetViewMode(ViewMode mode)
    {
        base.SetViewMode(mode);
        WriteViewBlend();
        stateSync.IsRemapping = mode == ViewMode.TPS;
    }

    public void Tick(in BodyAnimInput input, float deltaTime, float time)
    {
        driveMode = BodyAnimDriveMode.Driven;
        trackTime = time;
        wasTicked = true;
    }

    public BodyAnimSnapshotMessage GetSnapshot()
    {
        stateSync.Capture(captured);
        return captured;
    }

    public void SetSnapshot(BodyAnimSnapshotMessage snapshot)
    {
        driveMode = BodyAnimDriveMode.Synchronized;
        if (snapshot.Layers.Length > WeaponLayer)
            FollowHands(snapshot.Layers[WeaponLayer]);
        stateSync.Apply(snapshot, occludee.IsVisible);
        TellStatesReady();   // a reload is heard from behind, too
    }

    /// <summary>Whether a received state can be shown. One from another kind of animator can't.</summary>
    public bool Accepts(BodyAnimSnapshotMessage snapshot) => stateSync.Fits(snapshot);

    public override void LateFrameTick()
    {
        // Right after the animator: a change of state is noted in the frame that made it.
        if (wasTicked)
            stateSync.TrackStates(trackTime);
        wasTicked = false;
        for (int i = 0; i < lateActions.Count; i++)
            lateActions[i]();
        lateActions.Clear();

        if (!occludee.IsVisible)
            return;
        if (!IsFps)
            TurnHips();
        foreach (BodyAnimListener listener in listeners)
            listener.OnBodyAnimLateFrame();
        if (driveMode == BodyAnimDriveMode.Driven)
            TellStatesReady();
    }

    public void OnOcclusionBecameVisible()
    {
        Animator.Enabled = true;
        WriteViewBlend();
    }

    /// <summary>Whoever comes into sight is posed at once: the animators have had their turn in this frame.</summary>
    public void OnOcclusionPostBecameVisible()
    {
        Animator.Evaluate(0);
        LateFrameTick();
    }

    public void OnOcclusionBecameInvisible() => Animator.Enabled = false;

    /// <summary>Runs something in this frame's late step, when the animator has gone on.</summary>
    public void AddLateAction(Action action) => lateActions.Add(action);

    /// <summary>What the owner's hands did meanwhile begins late then, and ends with theirs: a new gun comes up, and is there when it fires.</summary>
    void FollowHands(AnimatorLayerState state)
    {
        const float end = 0.99f;   // a shot is not repeated
        if (KeepsWeaponState)
        {
            float seconds = state.SampleTime - lastWeaponState.SampleTime, turn = MathF.Floor(lastWeaponState.NormalizedTime);
            lastWeaponState.NormalizedTime = Math.Min(lastWeaponState.NormalizedTime + (seconds * lastWeaponState.StateRate), turn + end);
            lastWeaponState.SampleTime = state.SampleTime;
            late = (state.StateHash, state.NormalizedTime, state.SampleTime);
            state.CopyFrom(lastWeaponState);
            return;
        }

        if (late.State == state.StateHash && state.NormalizedTime >= late.Missed && late.Missed < 1)
        {
            state.NormalizedTime = (state.NormalizedTime - late.Missed) / (1 - late.Missed);
            state.StateEnteredTime = late.Since;
        }
        else
        {
            late = default;
        }

        lastWeaponState.CopyFrom(state);
    }

    void TurnHips()
    {
        float turn = Animator.GetFloat(BodyAnimParameters.HipTurn) * RightAngle;
        Transform hips = BipedMap.RequireBone(BoneId.Hip);
        hips.Rotation = Rotations.FromAngles(0, turn) * hips.Rotation;
    }

    void TellStatesReady()
    {
        foreach (BodyAnimListener listener in listeners)
            listener.OnBodyAnimStatesReady();
    }

    void WriteViewBlend() => Animator.SetFloat(BodyAnimParameters.ViewBlend, IsFps ? 0 : 1);
}
