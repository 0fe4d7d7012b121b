using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove;

/// <summary>Reads arrays of records that travel inside other records. Each folder adds its own.</summary>
public static partial class NetSerializationExtensions
{
    public static BulletRecord[] BulletRecords(this ref NetReader reader) => reader.Array<BulletRecord>(BulletRecord.LeastBytes);

    public static SurfaceHit[] SurfaceHits(this ref NetReader reader) => reader.Array<SurfaceHit>(SurfaceHit.Bytes);
}
