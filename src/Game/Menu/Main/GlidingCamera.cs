using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>Goes from view to view. Sent elsewhere on the way, it starts from where it is.</summary>
public sealed class GlidingCamera : Component
{
    public const float Seconds = 0.6f;

    Camera camera = null!;
    View from, to;
    float passed = Seconds;

    public override void OnCreated() => camera = Require<Camera>();

    /// <summary>It has come to where it was sent.</summary>
    public bool IsResting => passed >= Seconds;

    /// <param name="fieldOfView">In degrees, from the lower to the upper edge.</param>
    /// <param name="jumps">It is there at once.</param>
    public void GlideTo(Vector3 eye, Vector3 target, float fieldOfView, bool jumps)
    {
        from = new View(Transform.Position, Transform.Rotation, camera.FieldOfView);
        to = new View(eye, Rotations.Look(target - eye, Vector3.UnitY), fieldOfView);
        if (!jumps && from == to)
            return;
        passed = jumps ? Seconds : 0;
        Place();
    }

    public override void Update(float seconds)
    {
        if (passed >= Seconds)
            return;
        passed += seconds;
        Place();
    }

    void Place()
    {
        float way = Motion.Move(passed / Seconds);
        Transform.SetPose(Vector3.Lerp(from.Position, to.Position, way), Quaternion.Slerp(from.Rotation, to.Rotation, way));
        camera.FieldOfView = float.Lerp(from.FieldOfView, to.FieldOfView, way);
    }

    readonly record struct View(Vector3 Position, Quaternion Rotation, float FieldOfView);
}
