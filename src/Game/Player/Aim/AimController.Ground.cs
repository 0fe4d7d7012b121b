using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Feet stand on the steps, slopes and snow that one sees. Players move along an even slope, through the edges of its steps: their feet were inside of the
/// stone, and on a slope one hung in the air.
/// </summary>
public sealed partial class AimController
{
    /// <summary>So much higher or lower than the player may the ground below a foot be, in metres. What is less changes nothing that one could see.</summary>
    const float HighestStep = 0.35f, LeastStep = 0.01f;

    /// <summary>Metres from the camera.</summary>
    const float FeetSeenWithin = 25;

    /// <summary>How quickly a foot follows the ground: a step up or down takes a tenth of a second.</summary>
    const float GroundFollowRate = 20;

    /// <summary>Where the ground below each foot is, against the player's place. In metres.</summary>
    (float Left, float Right) ground;

    void FollowGround()
    {
        if (!World.Options.IsWatched || !MainCamera.Exists
            || Vector3.DistanceSquared(MainCamera.Instance.CachedTransform.Position, Transform.Position) > FeetSeenWithin * FeetSeenWithin)
        {
            return;
        }

        float part = Math.Min(1, World.Clock.FrameTime * GroundFollowRate);
        var (left, right) = FindGround();
        ground = (float.Lerp(ground.Left, left, part), float.Lerp(ground.Right, right, part));
        PutOnGround();
    }

    /// <summary>For a pose that stands still.</summary>
    void StandOnGround()
    {
        ground = FindGround();
        PutOnGround();
    }

    (float Left, float Right) FindGround()
    {
        bool isInAir = movement.Data.AirPose != 0;
        return (Below(BoneId.LeftFoot), Below(BoneId.RightFoot));

        float Below(BoneId foot)
        {
            Vector3 above = BipedMap.RequireBone(foot).Position with { Y = Transform.Position.Y + HighestStep };
            if (!World.Physics.CastRay(above, -Vector3.UnitY, 2 * HighestStep, out RayHit hit, (int)(Layers.BulletMask | Layers.LooseGroundMask)))
                return 0;
            float height = hit.Point.Y - Transform.Position.Y;
            return isInAir ? Math.Max(0, height) : height;
        }
    }

    /// <summary>The hips go with the lower foot, and the other leg bends.</summary>
    void PutOnGround()
    {
        if (Math.Max(MathF.Abs(ground.Left), MathF.Abs(ground.Right)) < LeastStep)
            return;
        Transform hips = BipedMap.RequireBone(BoneId.Hip), left = BipedMap.RequireBone(BoneId.LeftFoot), right = BipedMap.RequireBone(BoneId.RightFoot);
        Vector3 leftPlace = left.Position + new Vector3(0, ground.Left, 0), rightPlace = right.Position + new Vector3(0, ground.Right, 0);
        Quaternion leftTurn = left.Rotation, rightTurn = right.Rotation;
        hips.Position += new Vector3(0, Math.Min(ground.Left, ground.Right), 0);
        LegReach.Put(BipedMap.RequireBone(BoneId.LeftThigh), BipedMap.RequireBone(BoneId.LeftCalf), left, leftPlace, leftTurn);
        LegReach.Put(BipedMap.RequireBone(BoneId.RightThigh), BipedMap.RequireBone(BoneId.RightCalf), right, rightPlace, rightTurn);
    }
}
