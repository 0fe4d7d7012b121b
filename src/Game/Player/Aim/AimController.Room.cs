using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Who stands right before the eyes of the game's player draws back from them, and lets the gun sink. Their feet stay where they are. A hat filled the
/// picture, and a barrel went through the player's own hands.
/// </summary>
public sealed partial class AimController
{
    /// <summary>From the eyes to the head, in metres: from there on somebody draws back, and here as far as they can.</summary>
    const float Nearby = 1.1f, TooNear = 0.6f;

    /// <summary>How far they lean away, and their gun sinks, in degrees; and how far their hips give way, in metres.</summary>
    const float LeanAway = 24, SinkGun = 30, HipsGiveWay = 0.12f;

    /// <summary>Others' heads are no farther above or below the eyes than this.</summary>
    const float SameHeight = 0.9f;

    void GiveRoom()
    {
        if (!MainCamera.Exists)
            return;
        Vector3 way = BipedMap.RequireBone(BoneId.Head).Position - MainCamera.Instance.CachedTransform.Position;
        float height = MathF.Abs(way.Y);
        way.Y = 0;
        float distance = way.Length();
        if (distance is >= Nearby or < 0.01f || height > SameHeight)
            return;
        way /= distance;
        float share = Smooth(Math.Min(1, (Nearby - distance) / (Nearby - TooNear)));
        Shift(way * (HipsGiveWay * share), 0);
        BendChest(Turn(Vector3.Cross(Vector3.UnitY, way), LeanAway * share), headShare: 0);
        SwingArms(Turn(Transform.Right, SinkGun * share));
    }
}
