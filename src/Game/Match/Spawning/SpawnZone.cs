using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Match.Spawning;

/// <summary>A box in which players of one side appear. It looks the way out; they look to where they see most.</summary>
public sealed class SpawnZone : BaseZone
{
    const float ProbeMetres = 100;

    /// <summary>Players appear this far above the ground, so that they never begin inside it.</summary>
    const float Gap = 0.03f;

    /// <summary>Nobody sees more of what is farther away.</summary>
    const float FarMetres = 25;

    /// <summary>A view ends where the ground does: over the sea nobody comes, and nobody goes.</summary>
    const float MetresBetweenGrounds = 5;
    const float DeepestGround = 6;

    /// <summary>All round, one each 15 degrees.</summary>
    const int Looks = 24;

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

    /// <summary>Where there is most to see: it counts a little more the nearer it lies to the way out.</summary>
    float ChooseYaw(Vector3 place)
    {
        const float wayOutCounts = 0.2f;
        Span<float> free = stackalloc float[Looks];
        Vector3 eyes = place + new Vector3(0, EyeHeight, 0);
        for (int look = 0; look < Looks; look++)
        {
            Vector3 way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, YawOf(look)));
            free[look] = FindFreeMetres(eyes, way);
        }

        int best = 0;
        float widest = 0;
        for (int look = 0; look < Looks; look++)
        {
            float towardsWayOut = MathF.Cos(float.DegreesToRadians(YawOf(look) - Transform.Angles.Y));
            float view = WidthOfView(free, look) * (1 + (wayOutCounts * towardsWayOut));
            if (view > widest)
                (best, widest) = (look, view);
        }

        return YawOf(best);
    }

    float FindFreeMetres(Vector3 eyes, Vector3 way)
    {
        float free = World.Physics.CastRay(eyes, way, FarMetres, out RayHit wall, (int)Layers.BulletMask) ? wall.Distance : FarMetres;
        for (float ahead = MetresBetweenGrounds; ahead < free; ahead += MetresBetweenGrounds)
        {
            if (!World.Physics.CastRay(eyes + (way * ahead), -Vector3.UnitY, DeepestGround, out _, (int)Layers.BulletMask))
                return ahead - MetresBetweenGrounds;
        }

        return free;
    }

    float YawOf(int look) => Transform.Angles.Y + (look * 360f / Looks);

    /// <summary>
    /// Metres to what fills the picture, on the mean: a long look past a corner still shows little but the wall. And never more than there are
    /// to what stands in the middle.
    /// </summary>
    static float WidthOfView(ReadOnlySpan<float> free, int look)
    {
        float sum = 0;
        for (int side = -2; side <= 2; side++)
            sum += free[(look + side + Looks) % Looks] * (3 - Math.Abs(side));
        return Math.Min(sum / 9, free[look]);
    }
}
