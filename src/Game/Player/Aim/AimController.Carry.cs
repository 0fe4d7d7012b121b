using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Who only walks or looks about carries the gun lower, so that others see at a glance who is about to fire. Aiming all the time, soldiers looked
/// like dolls, and nobody saw their faces.
/// </summary>
public sealed partial class AimController
{
    /// <summary>A gun stays up for so long after it was used.</summary>
    const double SecondsReady = 2.5;

    /// <summary>Who aims bends over the gun, and stands up straight when it sinks. In degrees.</summary>
    const float Upright = 11;

    const float SecondsToLower = 0.6f, SecondsToRaise = 0.07f;

    string weapon = "";
    bool isGun;
    double lastUse;
    float lowered;
    double reachesSince = double.NegativeInfinity;

    void RaiseGun() => lastUse = World.Clock.Time;

    /// <summary>Another weapon is taken from the belt. The animator hears of it a little later than the hands have it, and then brings it up.</summary>
    void Reach()
    {
        const float longest = 0.3f, secondsUp = 0.15f;
        const float toBelt = 50;   // degrees
        float since = (float)(World.Clock.Time - reachesSince);
        if (since > longest + secondsUp)
            return;
        if (since < longest && !bodyAnim.IsWeaponAnimationPending(weapon))
            reachesSince = World.Clock.Time - longest;
        SwingArms(Turn(Transform.Right, toBelt * Smooth(Math.Min(1, 1 - ((since - longest) / secondsUp)))));
    }

    void Carry()
    {
        double now = World.Clock.Time;
        bool isUsed = !bodyAnim.IsInLowDetailState(weapon) || movement.Data.Stance < 0.9f || rest.Share > 0 || now - lastHit < SecondsReady;
        if (isUsed)
            lastUse = now;
        bool isLow = isGun && now - lastUse > SecondsReady;
        float seconds = World.Clock.FrameTime;
        lowered = Math.Clamp(lowered + (isLow ? seconds / SecondsToLower : -seconds / SecondsToRaise), 0, 1);
        if (lowered == 0)
            return;
        float share = lowered * lowered * (3 - (2 * lowered));
        Transform chest = BipedMap.RequireBone(BoneId.Spine1), head = BipedMap.RequireBone(BoneId.Head);
        Quaternion face = head.Rotation;
        chest.Rotation = Quaternion.CreateFromAxisAngle(Transform.Right, float.DegreesToRadians(-Upright * share)) * chest.Rotation;
        head.Rotation = face;
        SwingArms(Quaternion.CreateFromAxisAngle(Transform.Right, float.DegreesToRadians(Parameters.CarryAngle * share)));
    }

    /// <summary>Turns both arms, with what they hold, about the middle between the shoulders.</summary>
    void SwingArms(Quaternion turn)
    {
        Transform left = BipedMap.RequireBone(BoneId.LeftShoulder), right = BipedMap.RequireBone(BoneId.RightShoulder);
        Vector3 toLeft = (left.Position - right.Position) / 2, middle = right.Position + toLeft;
        Quaternion leftTurn = turn * left.Rotation, rightTurn = turn * right.Rotation;
        toLeft = Vector3.Transform(toLeft, turn);
        left.SetPose(middle + toLeft, leftTurn);
        right.SetPose(middle - toLeft, rightTurn);
    }
}
