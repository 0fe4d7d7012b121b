using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Tools;

/// <summary>Follows somebody from behind, a little late, and in one mode turns with the mouse.</summary>
public sealed class PlayerFollowCamera : Component
{
    /// <summary>The camera looks from so far above its point.</summary>
    const float Height = 2;

    Vector3 followPoint;
    Transform? target;
    Transform? cameraTransform;

    public enum RotationMode
    {
        FixedRotation = 1,
        FreeRotation = 2,
        ThirdPersonControl = 3,
    }

    public enum FollowMode
    {
        Fixed = 0,
        Lerped = 1,
    }

    public RotationMode Rotation { get; set; } = RotationMode.FixedRotation;

    public FollowMode Follow { get; set; } = FollowMode.Lerped;

    /// <summary>How fast the point follows, per second.</summary>
    public float FollowSpeed { get; set; }

    /// <summary>Metres behind the point.</summary>
    public float Distance { get; set; }

    /// <summary>The point never stays farther behind, in metres.</summary>
    public float MaxLag { get; set; }

    /// <summary>Degrees for each pixel of the mouse.</summary>
    public float VerticalSensitivity { get; set; } = 0.15f;

    public float HorizontalSensitivity { get; set; } = 0.15f;

    Transform CameraTransform => cameraTransform ?? Transform;

    public override void OnCreated() => Enabled = target != null;

    public void SetTarget(Transform followed)
    {
        target = followed;
        Enabled = true;
    }

    /// <summary>Moves another object than its own.</summary>
    public void SetCameraObject(SceneObject camera) => cameraTransform = camera.Transform;

    public override void LateUpdate(float seconds)
    {
        if (!target.Exists())
            return;
        if (Rotation == RotationMode.FreeRotation)
        {
            Vector3 angles = CameraTransform.Angles;
            Vector2 turn = World.Input.MouseMotion;
            CameraTransform.Angles = new Vector3(
                Math.Clamp(angles.X - (turn.Y * VerticalSensitivity), -89, 89), angles.Y + (turn.X * HorizontalSensitivity), 0);
        }

        if (Follow == FollowMode.Fixed)
            return;
        followPoint = Vector3.Lerp(followPoint, target.Position, Math.Clamp(seconds * FollowSpeed, 0, 1));
        Vector3 lag = followPoint - target.Position;
        if (lag.Length() > MaxLag)
            followPoint = target.Position + (Vector3.Normalize(lag) * MaxLag);
        CameraTransform.Position = followPoint - (CameraTransform.Forward * Distance) + new Vector3(0, Height, 0);
    }
}
