using System.Numerics;

namespace Quorvane.Zandrove.Weapons;

/// <summary>The path of one bullet.</summary>
public sealed class BulletRecord : INetRecord
{
    public const int LeastBytes = 46;

    public Vector3 StartPoint { get; set; }

    /// <summary>The last surface that the bullet met, or far away where it met none.</summary>
    public Vector3 EndPoint { get; set; }

    /// <summary>In the order in which the bullet met them.</summary>
    public SurfaceHit[] SurfaceHits { get; set; } = [];

    public RecoilSample Recoil { get; set; }

    public void Serialize(NetWriter writer)
    {
        writer.Vector(StartPoint);
        writer.Vector(EndPoint);
        writer.Array(SurfaceHits);
        writer.Record(Recoil);
    }

    public void Deserialize(ref NetReader reader)
    {
        StartPoint = reader.Vector3();
        EndPoint = reader.Vector3();
        SurfaceHits = reader.SurfaceHits();
        Recoil = reader.Record<RecoilSample>();
    }
}
