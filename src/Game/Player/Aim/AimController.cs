using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Turns input into where the player looks, and the bones so that the weapon points there: in first person the chest of
/// the arms follows the eyes, in third person spine and head turn on top of what the animator shows.
/// </summary>
public sealed partial class AimController : Controller, SnapshotController<AimInput, AimSnapshot>, MovementEventListener, BodyAnimListener, WeaponChangeListener
{
    readonly AimSnapshot snapshot = new();
    readonly List<AimListener> listeners = [];
    readonly CurveAnimation stanceChannel = new();
    readonly StateHolder<StanceTransition> stance = new();
    AimSampleBuffer samples = new();
    BodyAnimController bodyAnim = null!;
    RestController rest = null!;
    PlayerOcclusionController occlusion = null!;
    MovementController movement = null!;
    EyeHeight eyes = null!;
    WeaponHold? hold;
    PoseRecord standPoseFrom;
    PoseRecord crouchPoseFrom;
    PoseRecord standPose;
    PoseRecord crouchPose;
    float translationStart;
    Vector3? eyesInPicture;
    float time;
    bool isAimPending;

    public required AimParameters Parameters { get; init; }

    /// <summary>Where the eyes are. It pitches with the view, and its object turns with it.</summary>
    public required Transform AimPivot { get; init; }

    /// <summary>Where the chest of the first-person arms goes.</summary>
    public required Transform FpsSpineTarget { get; init; }

    public AimData Data { get; } = new();

    /// <summary>
    /// Where shots begin: where the eyes were in the last picture, by which the player aims. A step since then would move every
    /// bullet aside.
    /// </summary>
    public Vector3 ShotOrigin => eyesInPicture ?? AimPivot.Position;

    /// <summary>How the weapon in hand is held.</summary>
    public WeaponHold Hold => hold ?? throw new InvalidOperationException($"{this} holds nothing before its first life.");

    public override void SetUpController()
    {
        base.SetUpController();
        bodyAnim = this.GetRequiredComponent<BodyAnimController>();
        rest = this.GetRequiredComponent<RestController>();
        occlusion = this.GetRequiredComponent<PlayerOcclusionController>();
        movement = this.GetRequiredComponent<MovementController>();
        eyes = new EyeHeight(Parameters.StepFollowRate);
        Owner.GetAll(listeners);
    }

    /// <summary>The player begins to look the way in which the object was placed.</summary>
    public override void Initialize(Team side)
    {
        base.Initialize(side);
        Data.AimAngles = default;
        Data.BodyAngles = new Vector3(0, Transform.Angles.Y, 0);
        Data.StanceValue = 1;
        Data.StanceFactor = 1;
        stanceChannel.PlayBlended(0, Parameters.StandUpCurve, 1, time);
        stance.SetState(StanceTransition.Stand, time);
        stance.Changed = false;
        eyes.Reset(Transform.Position.Y);
        eyesInPicture = null;
        lastHit = double.NegativeInfinity;
        (lastUse, lowered) = (World.Clock.Time, 0);
        ResetFight();
        (work, kneeling, secondsToTurn) = (null, 0, 0);
        samples.Clear();
        hold = null;
        TakeHold(WeaponHold.Of(Parameters.EmptyHandsFamily));
        ApplyAngles();
    }

    public override void SetViewMode(ViewMode mode)
    {
        base.SetViewMode(mode);
        eyesInPicture = null;
        if (mode == ViewMode.FPS)
            bodyAnim.SetAimPoseBlend(0);
    }

    public override void OnReturnToPool()
    {
        base.OnReturnToPool();
        isAimPending = false;
    }

    public void Tick(in AimInput input, float deltaTime, float now)
    {
        samples.Add(time, Data.AimAngles.X, Data.BodyAngles.Y);
        time = now;

        float yaw = Rotations.WrapDegrees(Data.BodyAngles.Y + input.Delta.Y);
        float elevation = Math.Clamp(input.Delta.X - Data.AimAngles.X, Parameters.MinElevation, Parameters.MaxElevation);
        TurnToWork(ref yaw, ref elevation, deltaTime);
        Data.BodyAngles = new Vector3(0, yaw, 0);
        Data.AimAngles = new Vector3(-elevation, yaw, 0);
        ApplyAngles();
        UpdateWeaponPose();
        isAimPending = true;
    }

    public AimSnapshot GetSnapshot()
    {
        samples.AddLast(time, Data.AimAngles.X, Data.BodyAngles.Y);
        snapshot.Data.CopyFrom(Data);

        // What leaves now belongs to the snapshot; the next samples go into the other buffer.
        (snapshot.Samples, samples) = (samples, snapshot.Samples);
        samples.Clear();
        return snapshot;
    }

    public void SetSnapshot(AimSnapshot received)
    {
        time = received.Time;
        if (!occlusion.IsVisible)
            return;
        Data.CopyFrom(received.Data);
        ApplyAngles();
        isAimPending = true;
    }

    /// <summary>Begins to hold another weapon. The first one of a life is held at once.</summary>
    public void TakeHold(WeaponHold next)
    {
        bool isFirst = hold == null;
        hold = next;
        standPoseFrom = isFirst ? next.DirectorOnStand : standPose;
        crouchPoseFrom = isFirst ? next.DirectorOnCrouch : crouchPose;
        translationStart = time;
        FpsSpineTarget.LocalPosition = next.SpineDirector.Position;
        FpsSpineTarget.LocalAngles = next.SpineDirector.Angles;
        if (isFirst)
            UpdateWeaponPose();
    }

    public void BindMovement(MovementController controller)
    {
    }

    public void OnCrouched() => Change(StanceTransition.Crouch);

    public void OnJumped() => Change(StanceTransition.Stand);

    public void OnLanded(float airTime) => Change(StanceTransition.Stand);

    public void OnStoodUp() => Change(StanceTransition.Stand);

    public void OnWeaponChanged(WeaponController weapon)
    {
        TakeHold(weapon.AnimationParameters.Hold);
        this.weapon = weapon.Name;
        isGun = weapon.Id.GunTypeOf() != GunType.None;
        if (isGun && occlusion.IsVisible)
            reachesSince = World.Clock.Time;
    }

    void Change(StanceTransition next)
    {
        if (stance.Current != next)
            stance.SetState(next, time);
    }

    void ApplyAngles()
    {
        AimPivot.LocalRotation = Rotations.FromAngles(Data.AimAngles.X, 0);
        if (!IsFps)
            AimPivot.LocalPosition = EyePlace;
        Transform.Rotation = Rotations.FromAngles(0, Data.BodyAngles.Y);
    }

    /// <summary>Without what steadies the first-person view on stairs.</summary>
    Vector3 EyePlace => Vector3.Lerp(Parameters.CrouchCameraPosition, Parameters.StandCameraPosition, Data.StanceValue);

    /// <summary>Works out the hold between two weapons, and between standing and crouching.</summary>
    void UpdateWeaponPose()
    {
        Data.TranslationWeight = Parameters.TranslationCurve.Evaluate((time - translationStart) / Parameters.TranslationDuration);
        standPose = VectorMath.LerpPose(standPoseFrom, hold!.DirectorOnStand, Data.TranslationWeight);
        crouchPose = VectorMath.LerpPose(crouchPoseFrom, hold.DirectorOnCrouch, Data.TranslationWeight);

        // Knees that give way after a jump count as a little crouching.
        float bent = 1 + (2 * Math.Min(0, movement.Data.AirPose) / 3);
        Data.StanceFactor = (Math.Min(movement.Data.Stance, bent) + 1) / 2;
        Data.WeaponPose = VectorMath.LerpPose(crouchPose, standPose, Data.StanceFactor);
        bodyAnim.SetAimPoseBlend(1 - Data.StanceFactor);

        if (stance.Changed)
        {
            stance.Changed = false;
            CurveParameter curve = stance.Current == StanceTransition.Crouch ? Parameters.CrouchDownCurve : Parameters.StandUpCurve;
            stanceChannel.PlayBlended(curve.Duration, curve, Data.StanceValue, time);
        }

        Data.StanceValue = stanceChannel.Evaluate(time);
    }
}
