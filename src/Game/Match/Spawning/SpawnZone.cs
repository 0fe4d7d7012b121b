using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Match.Spawning;

/// <summary>A box in which players of one side appear. It looks the way out, and so do they as far as they can.</summary>
public sealed class SpawnZone : BaseZone
{
    const float ProbeMetres = 100;

    /// <summary>Players appear this far above the ground, so that they never begin inside it.</summary>
    const float Gap = 0.03f;

    /// <summary>What is farther away than this is no wall before the eyes.</summary>
    const float FarMetres = 12;

    /// <summary>With as many metres before the eyes, on the mean, nobody feels put against a wall.</summary>
    const float WideView = 8;

    internal const float EyeHeight = 1.6f;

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

    /// <summary>The way out, or else the widest view to either side of it.</summary>
    float ChooseYaw(Vector3 place)
    {
        float wayOut = Transform.Angles.Y, best = wayOut, widest = 0;
        for (int step = 0; step <= 12 && widest < WideView; step++)
        {
            // 0, 15, -15, 30, -30 … degrees from the way out.
            float yaw = wayOut + (15 * ((step + 1) / 2) * (step % 2 == 0 ? -1 : 1));
            float view = ViewTowards(yaw, place + new Vector3(0, EyeHeight, 0));
            if (view > widest)
                (best, widest) = (yaw, view);
        }

        return best;
    }

    /// <summary>
    /// Metres to what fills the picture, on the mean: a long look past a corner still shows little but the wall. The middle
    /// counts most.
    /// </summary>
    float ViewTowards(float yaw, Vector3 eyes)
    {
        float sum = 0;
        for (int side = -2; side <= 2; side++)
        {
            Vector3 way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, yaw + (15 * side)));
            float view = World.Physics.CastRay(eyes, way, FarMetres, out RayHit wall, (int)Layers.BulletMask) ? wall.Distance : FarMetres;
            sum += view * (3 - Math.Abs(side));
        }

        return sum / 9;
    }
}
