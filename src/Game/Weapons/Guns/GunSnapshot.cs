namespace Quorvane.Zandrove.Weapons;

/// <summary>The state of a gun in hand.</summary>
public sealed class GunSnapshot : WeaponSnapshot
{
    /// <summary>Those since the snapshot before, the oldest first.</summary>
    public List<GunShotRecord> Shots { get; set; } = [];

    public short MagazineAmmo { get; set; }

    public short ReserveAmmo { get; set; }

    public GunState GunState { get; set; } = GunState.Ready;

    /// <summary>When the gun came into its state, in seconds of its carrier's clock.</summary>
    public float GunStateTime { get; set; }

    public AimState AimState { get; set; } = AimState.NotAiming;

    public float AimStateTime { get; set; }

    public override void Serialize(NetWriter writer)
    {
        writer.Short((short)Shots.Count);
        foreach (GunShotRecord shot in Shots)
            shot.Serialize(writer);
        writer.Short(MagazineAmmo);
        writer.Short(ReserveAmmo);
        writer.Byte((byte)GunState);
        writer.Float(GunStateTime);
        writer.Byte((byte)AimState);
        writer.Float(AimStateTime);
    }

    public override void Deserialize(ref NetReader reader)
    {
        Shots.Clear();
        int count = reader.Short();
        if (count < 0 || count * GunShotRecord.LeastBytes > reader.Remaining)
            reader.Fail();
        for (int i = 0; i < count && !reader.Failed; i++)
            Shots.Add(reader.Record<GunShotRecord>());
        MagazineAmmo = reader.Short();
        ReserveAmmo = reader.Short();
        GunState = reader.ByteEnum<GunState>();
        GunStateTime = reader.Float();
        AimState = reader.ByteEnum<AimState>();
        AimStateTime = reader.Float();
        if (MagazineAmmo < 0 || ReserveAmmo < 0)
            reader.Fail();
    }
}
