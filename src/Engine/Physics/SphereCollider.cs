using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>A ball. On an unevenly scaled object it grows with the largest scale.</summary>
public sealed class SphereCollider : Collider
{
    float radius = 0.5f;

    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    internal override void Build(Vector3 scale)
    {
        scale = Vector3.Abs(scale);
        float largest = Math.Max(scale.X, Math.Max(scale.Y, scale.Z));
        AddPart(scale, new SphereShape(Math.Max(Radius * largest, 0.001f)));
    }
}
