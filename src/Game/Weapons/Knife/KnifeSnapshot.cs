namespace Quorvane.Zandrove.Weapons;

/// <summary>Others see a knife move with its carrier's hand; there is nothing to tell but the time.</summary>
public sealed class KnifeSnapshot : WeaponSnapshot
{
    public override void Serialize(NetWriter writer) => writer.Float(Time);

    public override void Deserialize(ref NetReader reader) => Time = reader.Float();
}
