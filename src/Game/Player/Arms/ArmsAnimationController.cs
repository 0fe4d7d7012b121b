/*
 * Builds the offset of the first-person camera anew on each OnFirstPersonAimApplied call, out of
 * smoothed state kept between calls. Bob is worked out first because the sway step adds it in; the
 * recoil of shots and the exchange of weapons are then laid over the result. Jumps and landings
 * only note a kind and a start time, which the sway step reads as a push on the pitch.
 * LateFrameTick feeds the footstep tracer, whose phase drives the bob. Initialize clears what the
 * last life left, and a weapon change sets the hold and the strength of the bob.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Moves the first-person arms against the eyes: they sway when the view turns, give way to jumps, landings and shots, and bob
/// with the steps. It also tells when the player's feet step, in every view.
/// </summary>
public sealed class ArmsAnimationController : Controller, AimListener, MovementEventListener, WeaponChangeListener
{
    readonly List<FootstepListener> footstepListeners = [];
    BodyAnimController bodyAnim = null!;
    MovementController movement = null!;
    PlayerOcclusionController occlusion = null!;
    WeaponryController weaponry = null!;
    FootstepTracer footsteps = null!;
    ShotKick shots = null!;
    WeaponExchange exchange = null!;
    Transform cameraOffset = null!;
    Kick kick;
    float kickStart;
    float fallTime;
    float shake;
    Vector3 lastAngles;
    Vector3 turnRate;
    Vector3 bob;                // in hundredths of a metre
    float yawSway;
    float pitchSway;
    float moveBlend;
    /// <summary>
    /// Follows the sideways motion of the player, while heft follows the smoothed yaw sway and so
    /// trails behind it.
    /// </summary>
    Swing lean;
    Swing heft;

    enum Kick
    {
        None,
        Jumped,
        Landed,
    }

    public required ArmsAnimationParameters Parameters { get; init; }

    /// <summary>Turns with the view.</summary>
    public required Transform SwaySource { get; init; }

    /// <summary>Carries the first-person camera, and follows the chest of the arms.</summary>
    public required Transform ArmsRoot { get; init; }

    /// <summary>What the first-person camera adds to its own place and angles.</summary>
    public PoseRecord ArmsOffset { get; private set; }

    /// <summary>For a moment after a change of weapons: the picture that this frame makes still shows the last one.</summary>
    public bool IsLastWeaponSeen => exchange.IsUnderWayIn(World.Clock.FrameTime);

    /// <summary>Grows from 0 to 1 with each step that is heard; 0 while the player stands.</summary>
    public float FootstepPhase => footsteps.Phase ?? 0;

    float Now => (float)World.Clock.Time;

    public override void SetUpController()
    {
        base.SetUpController();
        bodyAnim = this.GetRequiredComponent<BodyAnimController>();
        movement = this.GetRequiredComponent<MovementController>();
        occlusion = this.GetRequiredComponent<PlayerOcclusionController>();
        weaponry = this.GetRequiredComponent<WeaponryController>();
        // It starts under the player and moves to the chest bone as soon as a model is bound.
        cameraOffset = new SceneObject("CameraOffset", Owner).Transform;
        Owner.GetAll(footstepListeners);
        footsteps = new FootstepTracer(Parameters.Footsteps, footstepListeners);
        shots = new ShotKick(Parameters.Kicks);
        exchange = new WeaponExchange(Parameters.Exchange);
    }

    public override void Initialize(Team side)
    {
        base.Initialize(side);
        // Starting from the present angles keeps the first frame from seeing the whole view
        // direction as one sudden turn.
        lastAngles = SwaySource.Angles;
        turnRate = bob = default;
        lean = heft = default;
        kick = Kick.None;
        ArmsOffset = default;
        // Stands in until OnWeaponChanged brings the hold of a real weapon.
        TakeHold(this.GetRequiredComponent<AimController>().Hold.CameraOffset, shakeFactor: 1);
        footsteps.Reset();
        shots.Take(null);
        exchange.Forget();
    }

    public override void SetViewMode(ViewMode mode)
    {
        base.SetViewMode(mode);
        exchange.BeSeenAnew();
    }

    public override void SetBipedMap(BipedMap map)
    {
        base.SetBipedMap(map);
        // KeepLocal lets the offset set by TakeHold survive the move to another model's chest.
        cameraOffset.Owner.SetParent(map.RequireBone(BoneId.Spine2).Owner, PoseChange.KeepLocal);
    }

    /// <summary>The camera's place against the chest, and how much the arms bob, depend on the weapon.</summary>
    public void TakeHold(PoseRecord offset, float shakeFactor)
    {
        cameraOffset.SetLocalPose(offset.Position, Rotations.FromAngles(offset.Angles));
        shake = shakeFactor;
    }

    public void OnWeaponChanged(WeaponController weapon)
    {
        TakeHold(weapon.AnimationParameters.Hold.CameraOffset, weapon.AnimationParameters.ArmsShakeMult);
        // Anything but a gun gives null here, the same as after Initialize.
        shots.Take(weapon as GunController);
        // The model is handed over only in first person and while no kit is in use; otherwise the
        // exchange gets null.
        exchange.Take(weapon, IsFps && !weaponry.IsKitInUse ? BipedMap : null);
    }

    public void BindMovement(MovementController controller)
    {
    }

    public void OnJumped() => Begin(Kick.Jumped);

    public void OnLanded(float airTime)
    {
        // Kept for KickNow, which scales the landing by it.
        fallTime = airTime;
        Begin(Kick.Landed);
    }

    public void OnCrouched()
    {
    }

    public void OnStoodUp()
    {
    }

    public void OnFirstPersonAimApplied()
    {
        float seconds = World.Clock.FrameTime;
        UpdateBob(seconds);
        UpdateSway(seconds);
        // UpdateSway has just replaced ArmsOffset, so what shots and exchange add here doesn't
        // pile up from frame to frame.
        ArmsOffset = exchange.Follow(shots.Follow(ArmsOffset, seconds), BipedMap, seconds);
        ArmsRoot.SetPose(cameraOffset.Position, cameraOffset.Rotation);
    }

    public override void LateFrameTick()
    {
        // Outside the walking state the tracer isn't advanced, so no steps are traced in the air.
        if (movement.StateType != MovementStateType.Walk)
            return;
        float speed = movement.Data.HorizontalSpeed;
        float seconds = World.Clock.FrameTime;
        FootstepTraceParameters rates = Parameters.Footsteps;
        // The step rate is fixed in first person and for hidden players; only a visible character
        // has a gait phase to keep the steps in time with its legs.
        if (IsFps)
            footsteps.Trace(rates.FirstPersonStepRate, speed, Now, seconds);
        else if (occlusion.IsVisible)
            footsteps.TraceSynced(bodyAnim.GetGaitPhase(), speed, Now, seconds);
        else
            footsteps.Trace(rates.HiddenStepRate, speed, Now, seconds);
    }

    void Begin(Kick what)
    {
        // A new kick replaces a running one: landing during the jump's push starts the landing
        // from its beginning.
        kick = what;
        kickStart = Now;
    }

    void UpdateBob(float seconds)
    {
        const float rate = 20;
        Vector3 target = default;
        // Without a phase the target stays zero, and the bob fades out instead of stopping dead.
        if (footsteps.Phase is { } phase)
        {
            ArmsBobParameters curves = Parameters.Bob;
            float scale = shake * curves.Ramp.Evaluate(footsteps.WalkSeconds(Now));
            target = new Vector3(curves.X.Evaluate(phase), curves.Y.Evaluate(phase), curves.Z.Evaluate(phase)) * scale;
        }

        // The cap at 1 prevents overshoot in long frames: 0.01 s covers a fifth of the way, 0.05 s
        // or more all of it.
        bob = Vector3.Lerp(bob, target, Math.Min(seconds * rate, 1));
    }

    void UpdateSway(float seconds)
    {
        ArmsSwayParameters sway = Parameters.Sway;
        Vector3 angles = SwaySource.Angles;
        // The change of angles over the frame time gives a rate per second, smoothed so that
        // uneven mouse input doesn't shake the arms.
        turnRate = Vector3.Lerp(turnRate, VectorMath.DeltaAngles(angles, lastAngles) / seconds, Math.Min(seconds * 15, 1));
        lastAngles = angles;

        float yaw = SwayOf(turnRate.Y);
        // A positive kick pulls the pitch below zero, towards the Up pose.
        float pitch = SwayOf(turnRate.X) - KickNow();
        yawSway = float.Lerp(yawSway, yaw, Math.Min(seconds * 10, 1));
        pitchSway = float.Lerp(pitchSway, pitch, Math.Min(seconds * 10, 1));
        // Reaches 1 at a speed of 4; faster values are clamped where the position is made.
        moveBlend = float.Lerp(moveBlend, movement.Data.HorizontalSpeed / 4, Math.Min(seconds * 13, 1));

        // The sign picks the pose and the size is its weight: a yaw sway of -0.4 gives 40 percent
        // of Left. Near zero the weight vanishes, so changing sides makes no jump.
        ArmsPose side = yawSway > 0 ? sway.Right : sway.Left;
        ArmsPose height = pitchSway > 0 ? sway.Down : sway.Up;
        float sideways = Math.Min(MathF.Abs(yawSway), 1);
        float upright = Math.Min(MathF.Abs(pitchSway), 1);
        var position = new Vector3(
            side.Position.X * sideways,
            height.Position.Y * upright,
            sway.Moving.Position.Z * Math.Clamp(moveBlend, 0, 1));
        lean.Follow(Math.Clamp(movement.Data.Motion.X, -1, 1), sway.LeanRate, seconds);
        heft.Follow(Math.Clamp(yawSway, -1, 1), sway.HeftRate, seconds);
        // Vertical bob tips the arms about X, and sideways bob turns them about both Y and Z.
        Vector3 tilt = Parameters.Bob.Tilt * new Vector3(bob.Y, bob.X, bob.X);
        // The factor 0.01 brings bob to metres: 2 becomes 0.02.
        ArmsOffset = new PoseRecord(
            position + (0.01f * bob) + (lean.Value * sway.Aside.Position) + (heft.Value * sway.Heft.Position),
            new Vector3(height.Angles.X * upright, side.Angles.Y * sideways, 0) + tilt + (lean.Value * sway.Aside.Angles) + (heft.Value * sway.Heft.Angles));

        // The curve sees only the size of the rate, and the sign is put back afterwards, so both
        // directions sway alike.
        float SwayOf(float rate) => MathF.CopySign(sway.Curve.Evaluate(MathF.Abs(rate) / sway.RateScale), rate);
    }

    /// <summary>
    /// Besides giving the push of this moment, it ends a kick that has outlasted its duration,
    /// after which it returns 0 until Begin is called again.
    /// </summary>
    float KickNow()
    {
        ArmsSwayParameters sway = Parameters.Sway;
        float elapsed = Now - kickStart;
        float duration = kick == Kick.Jumped ? sway.JumpDuration : sway.LandDuration;
        if (kick == Kick.None || elapsed > duration)
        {
            kick = Kick.None;
            return 0;
        }

        // Both curves run over 0 to 1 of their duration; the landing is also scaled by the air
        // time.
        return kick == Kick.Jumped
            ? sway.JumpCurve.Evaluate(elapsed / duration)
            : sway.LandCurve.Evaluate(elapsed / duration) * sway.LandScaleCurve.Evaluate(fallTime);
    }
}
