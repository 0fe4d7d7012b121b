using System.Numerics;

namespace Quorvane.Zandrove.Player;

/// <summary>Where a player looks, and how they hold what is in their hands. Angles in degrees.</summary>
public sealed class AimData
{
    /// <summary>How far the change from one weapon's hold to the next is over, from 0 to 1.</summary>
    public float TranslationWeight { get; set; } = 1;

    /// <summary>Height of the eyes: 1 standing, 0 crouched.</summary>
    public float StanceValue { get; set; } = 1;

    /// <summary>x is the pitch.</summary>
    public Vector3 AimAngles { get; set; }

    /// <summary>y is the yaw.</summary>
    public Vector3 BodyAngles { get; set; }

    /// <summary>Where the weapon points, relative to the chest.</summary>
    public PoseRecord WeaponPose { get; set; }

    /// <summary>How far the chest leans sideways to hold the weapon level.</summary>
    public float Roll { get; set; }

    /// <summary>Blend of the holds: 1 standing, 0 crouched. Not sent.</summary>
    public float StanceFactor { get; set; } = 1;

    public void CopyFrom(AimData other)
    {
        TranslationWeight = other.TranslationWeight;
        StanceValue = other.StanceValue;
        AimAngles = other.AimAngles;
        BodyAngles = other.BodyAngles;
        WeaponPose = other.WeaponPose;
        Roll = other.Roll;
        StanceFactor = other.StanceFactor;
    }

    public void Serialize(NetWriter writer)
    {
        writer.Float(TranslationWeight);
        writer.Float(StanceValue);
        writer.Vector(AimAngles);
        writer.Vector(BodyAngles);
        writer.Record(WeaponPose);
        writer.Float(Roll);
    }

    public void Deserialize(ref NetReader reader)
    {
        TranslationWeight = reader.Float();
        StanceValue = reader.Float();
        AimAngles = reader.Vector3();
        BodyAngles = reader.Vector3();
        WeaponPose = reader.Record<PoseRecord>();
        Roll = reader.Float();
    }
}
