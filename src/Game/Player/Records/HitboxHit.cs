using System.Numerics;

namespace Quorvane.Zandrove.Player;

/// <summary>A bullet or blade that reached one part of one player.</summary>
/// <param name="Origin">Where the cast started. Known to the sender only: it isn't sent and reads back as zero.</param>
/// <param name="Point">Where the body part was hit.</param>
/// <param name="Impulse">How hard the fallen body is pushed.</param>
/// <param name="Damage">Health lost before armour; never negative.</param>
/// <param name="ArmorPenetration">The part of the damage that armour can't take, in percent.</param>
/// <param name="Bone">The body part.</param>
/// <param name="Penetrated">The bullet had lost power to something before.</param>
public record struct HitboxHit(
    Vector3 Origin, Vector3 Point, float Impulse, int Damage, float ArmorPenetration, BoneId Bone, bool Penetrated) : INetRecord
{
    public const int LeastBytes = 26;

    public readonly void Serialize(NetWriter writer)
    {
        writer.Vector(Point);
        writer.Float(Impulse);
        writer.Packed(Damage);
        writer.Float(ArmorPenetration);
        writer.Int((int)Bone);
        writer.Bool(Penetrated);
    }

    public void Deserialize(ref NetReader reader)
    {
        Point = reader.Vector3();
        Impulse = reader.Float();
        Damage = reader.Packed();
        ArmorPenetration = reader.Float();
        Bone = reader.Enum<BoneId>();
        Penetrated = reader.Bool();
        if (Damage < 0)
            reader.Fail();
    }
}
