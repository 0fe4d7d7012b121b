using System.Numerics;

namespace Quorvane.Zandrove.Weapons;

/// <summary>Where a bullet went into a surface or came out of it.</summary>
public record struct SurfaceHit(Vector3 Point, Vector3 Normal, SurfaceType Type) : INetRecord
{
    public const int Bytes = 28;

    public readonly void Serialize(NetWriter writer)
    {
        writer.Vector(Point);
        writer.Vector(Normal);
        writer.Int((int)Type);
    }

    public void Deserialize(ref NetReader reader)
    {
        Point = reader.Vector3();
        Normal = reader.Vector3();
        Type = reader.Enum<SurfaceType>();
    }
}
