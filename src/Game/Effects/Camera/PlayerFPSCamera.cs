using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Game;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// The camera that draws the player's own arms and weapon over the picture of the world. It has a field of view of its own
/// and follows what the arms do. Before a collimator sight it moves by the gun's own numbers, so that the dot stays in the
/// middle while everything around it lives.
/// </summary>
public sealed class PlayerFPSCamera : Component
{
    const float Centimetre = 0.01f;

    int lastShotCount;
    Vector2 previousKick;
    Vector2 kick;
    float shakePhase;
    Vector3 shake;
    Vector3 sway;
    Vector3 previousAngles;

    /// <summary>Whose arms it shows.</summary>
    public PlayerController? Player { get; private set; }

    public Camera Camera { get; private set; } = null!;

    /// <summary>Chosen by the player, and never wider than what the arms are made for.</summary>
    public static float SettingsFieldOfView => GameSettingsStore.Instance.FieldOfView;

    public override void OnCreated() => Camera = this.GetRequiredComponent<Camera>();

    /// <summary>Leaves the player whose arms it showed before.</summary>
    public void Attach(PlayerController player, Transform holder)
    {
        Detach();
        Player = player;
        Owner.SetParent(holder.Owner, PoseChange.ResetLocal);
        Camera.Enabled = true;
        lastShotCount = -1;
        previousAngles = Transform.Angles;
    }

    /// <summary>Shows nothing until it is attached again.</summary>
    public void Detach()
    {
        if (Player == null)
            return;
        Owner.SetParent(null);
        Camera.Enabled = false;
        PlayerController left = Player;
        Player = null;
        left.ClearFpsCamera();
    }

    /// <summary>Each frame, when the arms are in their place: a frame late, a sight would tremble.</summary>
    internal void Follow(float seconds)
    {
        PoseRecord arms = Player!.ArmsAnimation.ArmsOffset;
        var gun = Player.Weaponry.CurrentWeapon as GunController;
        if (Player.Aim.Work is { } work && Player.MainCamera?.Camera is { } eyes)
        {
            FollowWork(work, eyes, arms);
        }
        else if (gun?.Parameters.SightType == SightType.CollimatorSight)
        {
            FollowSight(gun, arms, seconds);
        }
        else
        {
            Transform.SetLocalPose(arms.Position, Rotations.FromAngles(arms.Angles));
            Camera.FieldOfView = SettingsFieldOfView;
        }

        BulletTraceEmitter.Instance.KeepInMuzzle(gun);
        if (gun is not { IsShown: true })
            MuzzleFlashEmitter.Instance.PutOutOwn();
    }

    /// <summary>
    /// Hands stay at their work: the arms' clips have it straight ahead, and whoever looks about sees it elsewhere, or no more. So this camera turns
    /// until both are at the same place of the picture, and goes along when the view widens.
    /// </summary>
    void FollowWork(Vector3 work, Camera eyes, in PoseRecord arms)
    {
        float share = Player!.Aim.WorkShare;
        float usual = CameraScopeZoomer.Narrowed(MainCamera.FieldOfView, Player.Aim.FullWorkZoom);
        Camera.FieldOfView = CameraScopeZoomer.Narrowed(SettingsFieldOfView, Height(usual) / Height(eyes.FieldOfView));

        Vector3 way = Vector3.Normalize(eyes.Transform.InversePoint(work));
        float aside = MathF.Acos(Math.Clamp(way.Z, -1, 1));
        if (aside < MathF.PI / 2)
            aside = MathF.Atan(MathF.Tan(aside) * Height(Camera.FieldOfView) / Height(eyes.FieldOfView));
        Vector3 axis = Vector3.Cross(way, Vector3.UnitZ);
        Quaternion turn = axis.Length() > 1e-4f ? Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), aside * share) : Quaternion.Identity;
        Transform.SetLocalPose(arms.Position, Rotations.FromAngles(arms.Angles) * turn);

        static float Height(float degrees) => MathF.Tan(float.DegreesToRadians(degrees / 2));
    }

    /// <summary>On its way back the sight runs its way to the eye backwards.</summary>
    void FollowSight(GunController gun, PoseRecord arms, float seconds)
    {
        GunSightViewParameters view = gun.Parameters.GunSightViewParameters;
        Vector3 offset = Shake(view, seconds) + Kick(gun, view) + Sway(view, seconds);
        bool isLeaving = gun.SightController.Motion == SightMotion.Default;
        float progress = isLeaving ? 1 - gun.SightController.SightProgress : gun.SightController.SightProgress;
        float place = view.CameraTRNearingCurve.Evaluate(progress);
        float width = view.CameraFOVNearingCurve.Evaluate(progress);
        if (isLeaving)
            (place, width) = (1 - place, 1 - width);

        PoseRecord near = view.CameraNearedTR;
        Transform.SetLocalPose(
            Vector3.Lerp(arms.Position, near.Position + offset, Math.Clamp(place, 0, 1)),
            Rotations.FromAngles(Vector3.Lerp(arms.Angles, near.Angles, Math.Clamp(place, 0, 1))));
        Camera.FieldOfView = float.Lerp(view.DefaultFOV, view.AimingFOV, Math.Clamp(width, 0, 1));
        if (progress >= 1 && !isLeaving && gun.Map.GetPart(WeaponPart.SightReticle) is { } dot)
            KeepInMiddle(dot);
    }

    /// <summary>The dot shines as if from far away: however the gun sways around it, it lies where the shots go.</summary>
    void KeepInMiddle(SceneObject dot)
    {
        Vector3 way = dot.Require<MeshRenderer>().Bounds.Centre - Transform.Position;
        dot.Transform.Position -= way - (Transform.Forward * Vector3.Dot(way, Transform.Forward));
    }

    Vector3 Shake(GunSightViewParameters view, float seconds)
    {
        float speed = Player!.Movement.Data.HorizontalSpeed;
        shakePhase = (shakePhase + (view.ShakeAnimationSpeedCurve.Evaluate(speed) * seconds)) % 1;
        var target = new Vector3(-view.XAxisShakeAnimationCurve.Evaluate(shakePhase), -view.YAxisShakeAnimationCurve.Evaluate(shakePhase), 0);
        return shake = Vector3.Lerp(shake, target * view.ShakeAnimationMultCurve.Evaluate(speed) * Centimetre, Math.Min(seconds * 15, 1));
    }

    /// <summary>Each shot throws the gun another way.</summary>
    Vector3 Kick(GunController gun, GunSightViewParameters view)
    {
        if (gun.ShotCount != lastShotCount)
        {
            lastShotCount = gun.ShotCount;
            previousKick = kick;
            kick = new Vector2(World.Random.Range(-1f, 1f), World.Random.Range(-1f, 1f));
        }

        float since = gun.Time - gun.LastShotTime;
        float blend = view.TransitionDuration > 0 ? Math.Clamp(since / view.TransitionDuration, 0, 1) : 1;
        Vector2 way = Vector2.Lerp(previousKick, kick, blend);
        return Centimetre * new Vector3(
            view.XAxisShotAnimationCurve.Evaluate(since) * way.X,
            view.YAxisShotAnimationCurve.Evaluate(since) * way.Y,
            view.ZAxisShotAnimationCurve.Evaluate(since));
    }

    Vector3 Sway(GunSightViewParameters view, float seconds)
    {
        Vector3 angles = Transform.Angles;
        Vector3 rate = seconds > 0 ? VectorMath.DeltaAngles(angles, previousAngles) / seconds : default;
        previousAngles = angles;
        var target = new Vector3(Deviation(rate.Y), -Deviation(rate.X), 0);
        return sway = Vector3.Lerp(sway, target, Math.Min(seconds * 20, 1));

        float Deviation(float degrees) => MathF.CopySign(view.RotationDeviationCurve.Evaluate(MathF.Abs(degrees) / 360) * Centimetre, degrees);
    }
}
