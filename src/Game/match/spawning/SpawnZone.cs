using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Match.Spawning;

/// <summary>A box in which players of one side appear. It looks the way out.</summary>
public sealed class SpawnZone : BaseZone
{
    const float ProbeMetres = 100;

    /// <summary>Players appear this far above the ground, so that they never begin inside it.</summary>
    const float Gap = 0.03f;

    public Team Team { get; init; }

    public SpawnPoint RandomPoint()
    {
        WorldRandom random = World.Random;
        Vector3 size = ZoneBounds.Size;
        Vector3 start = ZoneBounds.Center + new Vector3(
            (random.Range(0f, 1f) - 0.5f) * size.X, size.Y / 2, (random.Range(0f, 1f) - 0.5f) * size.Z);
        bool hasGround = World.Physics.CastRay(start, -Vector3.UnitY, ProbeMetres, out RayHit ground, (int)Layers.BulletMask);
        return new SpawnPoint(hasGround ? ground.Point + new Vector3(0, Gap, 0) : start, Transform.Rotation);
    }
}
