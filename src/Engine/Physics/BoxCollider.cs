using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

public sealed class BoxCollider : Collider
{
    Vector3 size = Vector3.One;

    /// <summary>Full edge lengths.</summary>
    public Vector3 Size
    {
        get => size;
        set => Change(ref size, value);
    }

    internal override void Build(Vector3 scale)
    {
        // A flat box still needs an inside for the collision search.
        Vector3 edges = Vector3.Max(Vector3.Abs(Size * scale), new Vector3(0.001f));
        AddPart(scale, new BoxShape(edges));
    }
}
