using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Match.Spawning;

/// <summary>A box in which players of one side appear. It looks the way out, and so do they as far as they can.</summary>
public sealed class SpawnZone : BaseZone
{
    const float ProbeMetres = 100;

    /// <summary>Players appear this far above the ground, so that they never begin inside it.</summary>
    const float Gap = 0.03f;

    /// <summary>With this many metres before his eyes nobody feels put against a wall.</summary>
    const float FreeViewMetres = 12;

    const float EyeHeight = 1.6f;

    public Team Team { get; init; }

    public SpawnPoint RandomPoint() => PointAt(World.Random.Range(0f, 1f), World.Random.Range(0f, 1f));

    /// <summary>A point on the ground, by its share of the way along x and z.</summary>
    public SpawnPoint PointAt(float x, float z)
    {
        Vector3 size = ZoneBounds.Size;
        Vector3 start = ZoneBounds.Centre + new Vector3((x - 0.5f) * size.X, size.Y / 2, (z - 0.5f) * size.Z);
        bool hasGround = World.Physics.CastRay(start, -Vector3.UnitY, ProbeMetres, out RayHit ground, (int)Layers.BulletMask);
        Vector3 place = hasGround ? ground.Point + new Vector3(0, Gap, 0) : start;
        return new SpawnPoint(place, Rotations.FromAngles(0, ChooseYaw(place)));
    }

    /// <summary>The way out, or else the longest view to either side of it.</summary>
    float ChooseYaw(Vector3 place)
    {
        float wayOut = Transform.Angles.Y, best = wayOut, farthest = 0;
        for (int step = 0; step <= 12 && farthest < FreeViewMetres; step++)
        {
            // 0, 15, -15, 30, -30 … degrees from the way out.
            float yaw = wayOut + (15 * ((step + 1) / 2) * (step % 2 == 0 ? -1 : 1));
            Vector3 direction = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, yaw));
            float view = World.Physics.CastRay(place + new Vector3(0, EyeHeight, 0), direction, ProbeMetres, out RayHit wall, (int)Layers.BulletMask) ? wall.Distance : ProbeMetres;
            if (view > farthest)
                (best, farthest) = (yaw, view);
        }

        return best;
    }
}
