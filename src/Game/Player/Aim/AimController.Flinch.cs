using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Who is hit jerks where the bullet landed, so that others see it: a shoulder goes back, the head is thrown back, or a knee gives way, and the
/// weapon jolts. From ahead, whence most bullets come, that is what one sees of it. Eyes and aim keep their direction, and head
/// and trunk stay where the next bullet meets them.
/// </summary>
public sealed partial class AimController : PlayerHitReceiver
{
    /// <summary>So much harder does a hit jerk somebody who has little health left.</summary>
    const float HurtFlinch = 0.6f;

    Vector3 hitDirection;
    BoneId hitPart;

    /// <summary>1 if the bullet met the half of the body that is on the right of its way, −1 for the left one.</summary>
    float hitSide = 1;
    double lastHit = double.NegativeInfinity;

    void PlayerHitReceiver.OnHitReceived(HitEventArgs hit)
    {
        const float middle = 0.05f;   // metres
        Vector3 level = hit.HitData.Direction with { Y = 0 };
        if (level.LengthSquared() < 1e-4f)
            return;   // from right above
        hitDirection = Vector3.Normalize(level);
        lastHit = World.Clock.Time;
        HitboxHit first = hit.HitData.FirstHit;
        hitPart = first.Bone;

        // A burst into the middle throws back one shoulder after the other. An explosion has no point.
        float aside = first.Point == default ? 0 : Vector3.Dot(first.Point - Transform.Position, Vector3.Cross(Vector3.UnitY, hitDirection));
        hitSide = MathF.Abs(aside) > middle ? MathF.Sign(aside) : -hitSide;
    }

    /// <summary>How far the jerk of the last hit is over. From 1 on there is none.</summary>
    float FlinchPart => (float)Math.Min((World.Clock.Time - lastHit) / Parameters.FlinchDuration, 1);

    /// <summary>Where the hips go after a hit: away from the shot, so that its next bullets meet the same part.</summary>
    Vector3 Stagger() => FlinchPart is < 1 and var part ? (hitDirection - (Vector3.UnitY * 0.2f)) * (Parameters.Stagger * MathF.Sin(MathF.PI * part)) : default;

    /// <summary>Strongest in the first pictures after the hit.</summary>
    void Flinch()
    {
        const float fullUntil = 0.25f;
        float part = FlinchPart;
        if (part >= 1)
            return;
        float strength = Smooth(Math.Min(1, (1 - part) / (1 - fullUntil))) * (1 + (HurtFlinch * Smooth(bent)));
        Vector3 across = Vector3.Cross(Vector3.UnitY, hitDirection);
        Quaternion push = Turn(across, Parameters.Flinch), twist = Turn(Vector3.UnitY, -hitSide * Parameters.FlinchTwist);
        Transform chest = BipedMap.RequireBone(BoneId.Spine1), head = BipedMap.RequireBone(BoneId.Head);
        Quaternion face = head.Rotation;
        if (BipedMap.IsHead(hitPart))
        {
            chest.Rotation = push * chest.Rotation;
            head.Rotation = Turn(hitDirection, hitSide * Parameters.FlinchTwist) * push * push * push * face;
            HoldOn(push);
            return;
        }

        chest.Rotation = twist * push * chest.Rotation;
        head.Rotation = Turn(hitDirection, hitSide * Parameters.FlinchTwist / 2) * push * face;
        HoldOn(twist * push);
        if (BipedMap.IsLegs(hitPart))
            GiveWay(hitPart >= BoneId.RightThigh);

        // Hands hold on to their target, quite so while they fire: in a burst, a weapon that went with the chest pointed to the ceiling.
        void HoldOn(Quaternion jerk) =>
            SwingArms(Turn(hitDirection, hitSide * Parameters.FlinchArms * (1 - steady))
                * Quaternion.Slerp(Quaternion.Identity, Quaternion.Conjugate(jerk), float.Lerp(Parameters.FlinchHold, 1, steady)));

        Quaternion Turn(Vector3 axis, float degrees) => AimController.Turn(axis, degrees * strength);

        void GiveWay(bool isRight)
        {
            Transform thigh = BipedMap.RequireBone(isRight ? BoneId.RightThigh : BoneId.LeftThigh), calf = BipedMap.RequireBone(isRight ? BoneId.RightCalf : BoneId.LeftCalf);
            Quaternion shin = calf.Rotation;
            thigh.Rotation = Turn(BipedMap.Transform.Right, -Parameters.FlinchKnee) * thigh.Rotation;
            calf.Rotation = Turn(BipedMap.Transform.Right, Parameters.FlinchKnee) * shin;
        }
    }
}
