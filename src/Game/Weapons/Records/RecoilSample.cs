using System.Numerics;

namespace Quorvane.Zandrove.Weapons;

/// <summary>The shooter's recoil right after a shot.</summary>
/// <param name="Offset">Angles in degrees: x is vertical, y horizontal.</param>
/// <param name="Progress">How far the recoil pattern has gone.</param>
/// <param name="LastShotTime">Seconds of the shooter's weapon clock.</param>
/// <param name="StepLength">Degrees of the last step.</param>
public record struct RecoilSample(Vector2 Offset, float Progress, float LastShotTime, float StepLength) : INetRecord
{
    public readonly void Serialize(NetWriter writer)
    {
        writer.Vector(Offset);
        writer.Float(Progress);
        writer.Float(LastShotTime);
        writer.Float(StepLength);
    }

    public void Deserialize(ref NetReader reader)
    {
        Offset = reader.Vector2();
        Progress = reader.Float();
        LastShotTime = reader.Float();
        StepLength = reader.Float();
    }
}
