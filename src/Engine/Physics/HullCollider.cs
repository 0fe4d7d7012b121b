using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>The tightest shape without dents around a set of points, for example a weapon's corners.</summary>
public sealed class HullCollider : Collider
{
    Vector3[] points = [];

    /// <summary>At least four that don't lie in one plane. Points inside the hull only cost time.</summary>
    public Vector3[] Points
    {
        get => points;
        set => Change(ref points, value);
    }

    internal override void Build(Vector3 scale)
    {
        if (Points.Length < 4)
            throw new InvalidOperationException($"{this} has {Points.Length} points; a hull needs 4 that don't lie in one plane.");
        AddPart(scale, new PointCloudShape(Array.ConvertAll(Points, point => (Jitter2.LinearMath.JVector)(point * scale))));
    }
}
