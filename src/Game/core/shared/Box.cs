using System.Numerics;

namespace Quorvane.Zandrove;

/// <summary>A box along the axes.</summary>
public readonly record struct Box(Vector3 Center, Vector3 Size)
{
    public Vector3 Min => Center - (Size / 2);

    public Vector3 Max => Center + (Size / 2);

    /// <summary>True inside and on the surface.</summary>
    public bool Contains(Vector3 point)
    {
        Vector3 distance = Vector3.Abs(point - Center) * 2;
        return distance.X <= Size.X && distance.Y <= Size.Y && distance.Z <= Size.Z;
    }
}
