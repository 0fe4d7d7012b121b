using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>Looks over the shoulders of the player whom this client steers, and turns with the same input. For test scenes.</summary>
public sealed class CameraCharacterFollower : Component
{
    const float SteepestPitch = 60;

    /// <summary>In metres, as are the next two.</summary>
    const float Height = 1.5f;

    const float Distance = 3;
    const float WallGap = 0.3f;

    Transform? target;

    public override void OnCreated() => Enabled = false;

    /// <summary>Begins by looking the way that the target looks.</summary>
    public void Follow(Transform target)
    {
        ArgumentNullException.ThrowIfNull(target);
        this.target = target;
        Transform.Angles = target.Angles with { Z = 0 };
        Enabled = true;
    }

    public override void LateUpdate(float seconds)
    {
        if (!target.Exists())
            return;
        Vector2 turn = PlayerControls.Instance?.LookDelta ?? default;
        Vector3 angles = Transform.Angles;
        float pitch = VectorMath.DeltaAngle(angles.X, 0) - turn.X;
        Transform.Angles = new Vector3(Math.Clamp(pitch, -SteepestPitch, SteepestPitch), angles.Y + turn.Y, 0);

        Vector3 shoulders = target.Position + new Vector3(0, Height, 0);
        bool isBlocked = World.Physics.CastRay(shoulders, -Transform.Forward, Distance, out RayHit hit, (int)Layers.BulletMask);
        Transform.Position = isBlocked ? hit.Point + (Transform.Forward * WallGap) : shoulders - (Transform.Forward * Distance);
    }
}
