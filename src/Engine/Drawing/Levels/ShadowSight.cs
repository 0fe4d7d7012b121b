using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// Whether the eye sees anything of one thing's shadow. It takes a few looks past the corners of the level, which can miss an arm or a head: so only
/// shadows are left out, and whoever seems hidden is drawn as if in sight. Most fighters are behind some wall, where all looks are in vain: in a fight of
/// ten they took up to 1.8 ms of a frame. So each frame looks for a third of the places, and remembers what the last two found: that takes 0.3 ms at most.
/// </summary>
sealed class ShadowSight
{
    /// <summary>The middle and the corners of a box.</summary>
    const int Places = 9;

    /// <summary>Frames until all places were looked for.</summary>
    const int Turns = 3;

    /// <summary>Metres before a point that don't count: it lies on a surface, or is inside of something.</summary>
    const float Slack = 0.1f;

    /// <summary>Metres in which something may stand before the sun.</summary>
    const float SunReach = 60;

    /// <summary>One bit for each place.</summary>
    int seen;
    long lastFrame = -Turns;

    /// <param name="frame">Goes up by one from picture to picture of the same eye. After a gap, all places are looked for.</param>
    /// <param name="fall">The whole way on which the shadow is looked for.</param>
    public bool Look(long frame, BakedLevel level, Vector3 eye, in Bounds box, Vector3 fall)
    {
        bool isAll = frame != lastFrame + 1;
        lastFrame = frame;
        if (isAll)
            seen = 0;
        for (int place = 0; place < Places; place++)
        {
            if (!isAll && place % Turns != frame % Turns)
                continue;
            seen &= ~(1 << place);
            if (!SeesShadow(level, eye, PointOf(box, place), fall))
                continue;
            seen |= 1 << place;
            if (isAll)
                break;   // the next frames look for the others
        }

        return seen != 0;
    }

    /// <summary>In the shade a point throws none.</summary>
    static bool SeesShadow(BakedLevel level, Vector3 eye, Vector3 point, Vector3 fall)
    {
        float length = fall.Length();
        Vector3 way = fall / length;
        return !level.Hides(point, -way, SunReach) && level.TrySee(point, way, length, out Vector3 place, out _) && Sees(level, eye, place);
    }

    static bool Sees(BakedLevel level, Vector3 eye, Vector3 point)
    {
        Vector3 way = point - eye;
        float distance = way.Length();
        return distance <= Slack || !level.Hides(eye, way / distance, distance - Slack);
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
