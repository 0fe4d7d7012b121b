using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Turns the bones, after the animator has posed them.</summary>
public sealed partial class AimController
{
    float firstPersonTime;
    float thirdPersonTime;

    /// <summary>Whether the arms already hold the weapon as at that moment of the player's clock.</summary>
    public bool IsFirstPersonAimAppliedAt(float moment) => MathF.Abs(moment - firstPersonTime) < 1e-5f;

    public bool IsThirdPersonAimAppliedAt(float moment) => MathF.Abs(moment - thirdPersonTime) < 1e-5f;

    public void OnBodyAnimLateFrame()
    {
        if (!isAimPending)
            return;
        isAimPending = false;
        if (IsFps)
            ApplyFirstPersonAim();
        else
            ApplyThirdPersonAim();
    }

    void ApplyFirstPersonAim()
    {
        // Movement has had its turn by now: eyes that follow the feet of the frame before would shake at every step.
        eyes.Follow(Transform.Position.Y, movement.StateType != MovementStateType.Jump, World.Clock.FrameTime);
        AimPivot.LocalPosition = EyePlace + new Vector3(0, eyes.Lag, 0);
        eyesInPicture = AimPivot.Position;
        BipedMap.RequireBone(BoneId.Spine2).SetPose(FpsSpineTarget.Position, FpsSpineTarget.Rotation);
        foreach (AimListener listener in listeners)
            listener.OnFirstPersonAimApplied();
        firstPersonTime = time;
    }

    void ApplyThirdPersonAim()
    {
        AimSpine();
        foreach (AimListener listener in listeners)
            listener.OnThirdPersonAimApplied();
        thirdPersonTime = time;
    }

    /// <summary>
    /// The weapon's direction hangs on the upper of two spine bones. Each takes half of the way to where the player looks:
    /// first round, then up or down, then level.
    /// </summary>
    void AimSpine()
    {
        Transform lower = BipedMap.RequireBone(BoneId.Spine1);
        Transform upper = BipedMap.RequireBone(BoneId.Spine2);
        Quaternion hand = Rotations.FromAngles(Data.WeaponPose.Angles);
        Quaternion lowerTurn = lower.Rotation;
        Quaternion upperTurn = upper.Rotation;
        Vector3 weapon = Rotations.ToAngles(upperTurn * hand);
        Vector3 model = BipedMap.Transform.Angles;
        Vector3 view = AimPivot.Angles;

        // The chest can't turn away from the legs without end.
        float pitch = model.X + Math.Clamp(VectorMath.DeltaAngle(view.X, model.X), -Parameters.HeadPitchLimit, Parameters.HeadPitchLimit);
        float yaw = model.Y + Math.Clamp(VectorMath.DeltaAngle(view.Y, model.Y), -Parameters.HeadYawLimit, Parameters.HeadYawLimit);

        Turn(Vector3.UnitY, VectorMath.DeltaAngle(yaw, weapon.Y), 0.5f, 0.5f);
        Vector3 forward = Vector3.Transform(Vector3.UnitZ, upperTurn * hand);
        Vector3 right = Vector3.Transform(Vector3.UnitX, Rotations.Look(forward, Vector3.UnitY));
        Turn(right, VectorMath.DeltaAngle(pitch, weapon.X), 0.5f, 0.5f);
        forward = Vector3.Transform(Vector3.UnitZ, upperTurn * hand);
        Data.Roll = -Rotations.ToAngles(upperTurn * hand).Z;
        Turn(forward, Data.Roll, 0.8f, 0.2f);
        lower.Rotation = lowerTurn;
        upper.Rotation = upperTurn;
        AimHead(Rotations.FromAngles(pitch, yaw));

        void Turn(Vector3 axis, float degrees, float lowerShare, float upperShare)
        {
            Quaternion first = Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees * lowerShare));
            Quaternion second = Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(degrees * upperShare));
            lowerTurn = first * lowerTurn;
            upperTurn = second * first * upperTurn;
        }
    }

    /// <summary>The face looks along the view, whatever the chest does. In the models' rest pose heads look straight ahead.</summary>
    void AimHead(Quaternion view) =>
        BipedMap.RequireBone(BoneId.Head).Rotation = view * Rotations.FromAngles(Parameters.HeadAngleOffsets);
}
