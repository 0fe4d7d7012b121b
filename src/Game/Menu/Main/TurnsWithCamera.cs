using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>Brings somebody to where they shall stand while the camera glides. Who is far from there doesn't walk: they are there at once.</summary>
sealed class TurnsWithCamera : Component
{
    const float FarAway = 0.8f;

    (Vector3 At, float Yaw) from, to;
    float passed = GlidingCamera.Seconds;

    public void StandAt(Vector3 place, float yaw)
    {
        if (to == (place, yaw))
            return;
        bool isNear = Vector3.Distance(Transform.Position, place) < FarAway;
        from = (Transform.Position, Rotations.ToAngles(Transform.Rotation).Y);
        to = (place, yaw);
        passed = isNear ? 0 : GlidingCamera.Seconds;
        Place();
    }

    public override void Update(float seconds)
    {
        if (passed >= GlidingCamera.Seconds)
            return;
        passed += seconds;
        Place();
    }

    void Place()
    {
        float way = Motion.Move(passed / GlidingCamera.Seconds);
        Transform.SetPose(Vector3.Lerp(from.At, to.At, way), Rotations.FromAngles(0, Rotations.BlendDegrees(from.Yaw, to.Yaw, way)));
    }
}
