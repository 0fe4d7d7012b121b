/*
 * Builds a capsule from radius, height and axis, sized by the object's scale and turned from the
 * shape's own Y axis to the chosen one.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>Which way a capsule lies in its object.</summary>
public enum CapsuleAxis
{
    X,
    Y,
    Z,
}

/// <summary>A cylinder with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    float radius = 0.5f;
    float height = 2;
    CapsuleAxis axis = CapsuleAxis.Y;

    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    /// <summary>With both round ends. Below twice the radius the capsule is a ball.</summary>
    public float Height
    {
        get => height;
        set => Change(ref height, value);
    }

    public CapsuleAxis Axis
    {
        get => axis;
        set => Change(ref axis, value);
    }

    internal override void Build(Vector3 scale)
    {
        Vector3 size = Vector3.Abs(scale);
        // The cross-section must stay round, so the larger of the two scales across the axis
        // widens it.
        var (length, width) = Axis switch
        {
            CapsuleAxis.X => (size.X, Math.Max(size.Y, size.Z)),
            CapsuleAxis.Y => (size.Y, Math.Max(size.X, size.Z)),
            _ => (size.Z, Math.Max(size.X, size.Y)),
        };
        Quaternion turn = Axis switch
        {
            CapsuleAxis.X => Rotations.FromAngles(0, 0, 90),
            CapsuleAxis.Y => Quaternion.Identity,
            _ => Rotations.FromAngles(90, 0),
        };
        float worldRadius = Math.Max(Radius * width, 0.001f);
        // The shape takes the length between the round ends. Radius 0.5 and height 2 along Y at
        // scale (1, 3, 2) give radius 1 and length 6 - 2 = 4.
        AddPart(scale, turn, new CapsuleShape(worldRadius, Math.Max((Height * length) - (2 * worldRadius), 0)));
    }
}
