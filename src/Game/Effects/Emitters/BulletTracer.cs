using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>The trail of somebody else's bullet. It leaves the muzzle when one has seen who fired: flying darts led back to nobody.</summary>
public sealed class BulletTracer : Component
{
    /// <summary>Seconds. Across a room, a bullet would have come before anybody has seen it fly.</summary>
    const float LeastSeconds = 0.05f;

    /// <summary>Metres. No gun goes so far in a frame: it is in other hands.</summary>
    const float Leap = 2;

    TrailMesh mesh = null!;
    Camera eyes = null!;
    TracerView view = null!;
    TrailColor color;
    Transform? muzzle;
    int number;
    Vector3 start;
    Vector3 end;
    float width;
    float speed;
    float seconds;
    float age;

    public bool IsActive { get; private set; }

    /// <param name="number">Its own one in the mesh.</param>
    internal void SetUp(TrailMesh mesh, int number, Camera eyes) => (this.mesh, this.number, this.eyes) = (mesh, number, eyes);

    /// <param name="muzzle">The line goes with it, and fades once the gun is in no hands, or in others. Null if it stays where it is.</param>
    /// <param name="thinness">Factor of its width.</param>
    public void Launch(Vector3 start, Transform? muzzle, Vector3 end, TracerView view, TracerClassParams factors, TrailColor color, float thinness)
    {
        (this.view, this.color, this.start, this.muzzle, this.end) = (view, color, start, muzzle, end);
        width = view.Width * factors.Width * thinness;
        speed = view.Speed * factors.Speed;
        seconds = factors.Seconds;
        age = 0;
        IsActive = start != end;
        mesh.Hide(number);
    }

    /// <summary>Begins at another muzzle from now on, if it began at this one.</summary>
    public void Follow(Transform before, Transform now)
    {
        if (muzzle == before)
            (muzzle, start) = (now, now.Position);
    }

    public void Advance(float passed)
    {
        age += passed;
        mesh.Hide(number);
        if (muzzle.Exists() && muzzle.Owner.ActiveInHierarchy && Vector3.Distance(muzzle.Position, start) < Leap)
            start = muzzle.Position;
        else if (muzzle != null)
            (muzzle, age) = (null, Math.Max(age, view.Stays * seconds));   // it would begin in the air
        float left = Math.Min(1, 1 - ((age - (view.Stays * seconds)) / (view.Fades * seconds)));
        IsActive = left > 0;
        if (!IsActive || SeenWay.Find(eyes, start, end) is not { } way)
            return;   // the player may still turn to it

        float flown = Math.Min(1, age * Math.Min(speed / way.Length, 1 / LeastSeconds));
        mesh.Show(number, color, eyes, way, Math.Min(flown, 1 - left), flown, view, width, left);
    }
}
