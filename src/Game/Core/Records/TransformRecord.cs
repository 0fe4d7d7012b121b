using System.Numerics;

namespace Quorvane.Zandrove;

/// <summary>A transform's local position, angles in degrees, and scale. A new one is all zero, its scale too.</summary>
public record struct TransformRecord(Vector3 Position, Vector3 Angles, Vector3 Scale) : INetRecord
{
    public readonly void Serialize(NetWriter writer)
    {
        writer.Vector(Position);
        writer.Vector(Angles);
        writer.Vector(Scale);
    }

    public void Deserialize(ref NetReader reader)
    {
        Position = reader.Vector3();
        Angles = reader.Vector3();
        Scale = reader.Vector3();
    }
}
