using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Match.Level;

/// <summary>The boxes inside of a level's houses and rocks. No bullet goes through one, whatever a changed client says.</summary>
sealed class LevelCover(Bounds[] boxes) : Component
{
    /// <summary>Metres. The boxes end behind the walls' faces, so honest shots don't come near it.</summary>
    const double MostInside = 0.25;

    /// <summary>Whether a straight way leads through one of the boxes.</summary>
    public bool Stops(Vector3 from, Vector3 to)
    {
        Vector3 way = to - from;
        double length = Math.Sqrt(((double)way.X * way.X) + ((double)way.Y * way.Y) + ((double)way.Z * way.Z));
        foreach (ref readonly Bounds box in boxes.AsSpan())
        {
            if (length * ShareInside(box, from, way) > MostInside)
                return true;
        }

        return false;
    }

    /// <summary>Number by number, so that it is the same on every machine.</summary>
    static double ShareInside(in Bounds box, Vector3 from, Vector3 way)
    {
        double enters = 0, leaves = 1;
        for (int axis = 0; axis < 3; axis++)
        {
            double least = (double)box.Least[axis] - from[axis], greatest = (double)box.Greatest[axis] - from[axis];
            if (way[axis] == 0)
            {
                if (least > 0 || greatest < 0)
                    return 0;
                continue;
            }

            double first = least / way[axis], second = greatest / way[axis];
            enters = Math.Max(enters, Math.Min(first, second));
            leaves = Math.Min(leaves, Math.Max(first, second));
        }

        return leaves - enters;
    }
}
