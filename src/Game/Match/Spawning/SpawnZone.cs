using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Match.Spawning;

/// <summary>A box in which players of one side appear. It looks the way out, and so do they if they see far enough there.</summary>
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

    /// <summary>So many to each side still show the way out.</summary>
    const int LooksAhead = 2;

    /// <summary>With as many metres before the eyes nobody feels put against a wall.</summary>
    const float WideView = 6;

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

    /// <summary>The way out if one sees far enough there, or else where there is most to see.</summary>
    float ChooseYaw(Vector3 place)
    {
        Span<float> free = stackalloc float[Looks];
        for (int look = 0; look < Looks; look++)
            free[look] = FindFreeMetres(place + new Vector3(0, EyeHeight, 0), Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, YawOf(look))));

        int ahead = FindWidest(free, -LooksAhead, LooksAhead);
        return YawOf(WidthOfView(free, ahead) >= WideView ? ahead : FindWidest(free, 0, Looks - 1));
    }

    static int FindWidest(ReadOnlySpan<float> free, int first, int last)
    {
        int widest = first;
        for (int look = first + 1; look <= last; look++)
        {
            if (WidthOfView(free, look) > WidthOfView(free, widest))
                widest = look;
        }

        return widest;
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
        return Math.Min(sum / 9, free[(look + Looks) % Looks]);
    }
}
