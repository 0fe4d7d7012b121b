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

    /// <summary>Nothing in it can be later than itself: a shot of the future would be waited for, and none before it shown.</summary>
    public override void Deserialize(ref NetReader reader)
    {
        Shots.Clear();
        int count = reader.Short();
        if (count < 0 || count * GunShotRecord.LeastBytes > reader.Remaining)
            reader.Fail();
        float last = float.MinValue;
        for (int i = 0; i < count && !reader.Failed; i++)
        {
            GunShotRecord shot = reader.Record<GunShotRecord>();
            if (shot.Time <= last || shot.Time > Time)
                reader.Fail();
            last = shot.Time;
            Shots.Add(shot);
        }

        MagazineAmmo = reader.Short();
        ReserveAmmo = reader.Short();
        GunState = reader.ByteEnum<GunState>();
        GunStateTime = reader.Float();
        AimState = reader.ByteEnum<AimState>();
        AimStateTime = reader.Float();
        if (MagazineAmmo < 0 || ReserveAmmo < 0 || GunStateTime > Time || AimStateTime > Time)
            reader.Fail();
    }
}
