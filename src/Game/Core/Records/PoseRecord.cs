using System.Numerics;

namespace Quorvane.Zandrove;

/// <summary>Where something is and how it is turned, in degrees.</summary>
public record struct PoseRecord(Vector3 Position, Vector3 Angles) : INetRecord
{
    public readonly void Serialize(NetWriter writer)
    {
        writer.Vector(Position);
        writer.Vector(Angles);
    }

    public void Deserialize(ref NetReader reader)
    {
        Position = reader.Vector3();
        Angles = reader.Vector3();
    }
}
