using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Who is hit jerks away from the shot, so that others see it land. Eyes and aim keep their direction.</summary>
public sealed partial class AimController : PlayerHitReceiver
{
    Vector3 hitDirection;
    double lastHit = double.NegativeInfinity;

    void PlayerHitReceiver.OnHitReceived(HitEventArgs hit)
    {
        Vector3 level = hit.HitData.Direction with { Y = 0 };
        if (level.LengthSquared() < 1e-4f)
            return;   // from right above
        hitDirection = Vector3.Normalize(level);
        lastHit = World.Clock.Time;
    }

    /// <summary>Strongest in the picture of the hit.</summary>
    void Flinch()
    {
        double part = (World.Clock.Time - lastHit) / Parameters.FlinchDuration;
        if (part >= 1)
            return;
        float left = (float)(1 - part);
        Quaternion turn = Quaternion.CreateFromAxisAngle(Vector3.Cross(Vector3.UnitY, hitDirection), float.DegreesToRadians(Parameters.Flinch * left * left));
        foreach (BoneId id in (ReadOnlySpan<BoneId>)[BoneId.Spine1, BoneId.Head])
        {
            Transform bone = BipedMap.RequireBone(id);
            bone.Rotation = turn * bone.Rotation;
        }
    }
}
