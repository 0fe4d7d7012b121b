using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// Looks past the corners of a level for the shadows of what moves in it. A few looks can miss an arm or a head: so only shadows are left
/// out, and whoever seems hidden is drawn as if in sight.
/// </summary>
sealed partial class WorldRenderer
{
    /// <summary>Metres before a point that don't count: it lies on a surface, or is inside of something.</summary>
    const float SightSlack = 0.1f;

    /// <summary>Metres in which something may stand before the sun.</summary>
    const float SunReach = 60;

    /// <summary>Whether the eye sees any of the places on which a box throws its shadow. In the shade it throws none.</summary>
    /// <param name="fall">The whole way on which the shadow is looked for.</param>
    static bool SeesShadowOf(BakedLevel level, Vector3 eye, in Bounds box, Vector3 fall)
    {
        float length = fall.Length();
        Vector3 way = fall / length;
        for (int i = 0; i < 9; i++)
        {
            Vector3 from = PointOf(box, i);
            if (!level.Hides(from, -way, SunReach) && level.TrySee(from, way, length, out Vector3 place, out _) && Sees(level, eye, place))
                return true;
        }

        return false;
    }

    static bool Sees(BakedLevel level, Vector3 eye, Vector3 point)
    {
        Vector3 way = point - eye;
        float distance = way.Length();
        return distance <= SightSlack || !level.Hides(eye, way / distance, distance - SightSlack);
    }

    /// <param name="number">0 is the middle, then follow the corners, drawn together: boxes of bodies reach into the ground, out of which nothing falls.</param>
    static Vector3 PointOf(in Bounds box, int number)
    {
        const float spread = 0.6f;
        if (number == 0)
            return box.Centre;
        int corner = number - 1;
        Vector3 half = box.Size * (spread / 2);
        return box.Centre + new Vector3((corner & 1) == 0 ? half.X : -half.X, (corner & 2) == 0 ? half.Y : -half.Y, (corner & 4) == 0 ? half.Z : -half.Z);
    }
}
