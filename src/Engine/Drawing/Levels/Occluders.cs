using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// Finds what a level hides from an eye: what nobody sees from its place, and what lies wholly behind one of the solid boxes, such as a house.
/// </summary>
sealed class Occluders
{
    /// <summary>A box hides little when it looks smaller than this: its longest side against its distance.</summary>
    const float LeastSize = 0.15f;

    /// <summary>Corners of the boxes, seen from the eye.</summary>
    readonly List<(float Distance, Vector3 Least, Vector3 Greatest)> boxes = [];
    Vector3 eye;
    LevelSight? sight;

    /// <summary>From where the eye was seen to be last. It may leave all known places for a moment, in a jump.</summary>
    LevelSight.Cube? known;

    /// <summary>What is seen from the eye's place. Null if that isn't known: then only boxes hide something.</summary>
    public LevelSight.Cube? Seen { get; private set; }

    /// <summary>Takes the boxes in sight, nearest first.</summary>
    public void Begin(BakedLevel? level, Vector3 newEye, in Frustum frustum)
    {
        boxes.Clear();
        eye = newEye;
        if (sight != level?.Sight)
            known = null;
        sight = level?.Sight;
        Seen = sight?.From(eye, known);
        known = Seen ?? known;
        if (level == null)
            return;
        foreach (Bounds box in level.Occluders)
        {
            float distance = Vector3.Distance(box.Nearest(eye), eye);
            Vector3 size = box.Greatest - box.Least;

            // From within, all of the world would lie behind it.
            if (distance > 0 && Math.Max(size.X, Math.Max(size.Y, size.Z)) > distance * LeastSize && frustum.Touches(box))
                boxes.Add((distance, box.Least - eye, box.Greatest - eye));
        }

        boxes.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
    }

    public bool Hide(in Bounds bounds)
    {
        if (Seen != null && !sight!.MayShow(Seen, bounds))
            return true;
        Vector3 least = bounds.Least - eye, greatest = bounds.Greatest - eye;
        float farthest = Vector3.Max(Vector3.Abs(least), Vector3.Abs(greatest)).Length();
        foreach (ref readonly var box in CollectionsMarshal.AsSpan(boxes))
        {
            if (box.Distance > farthest)
                return false;
            if (IsBehind(box.Least, box.Greatest, least, greatest))
                return true;
        }

        return false;
    }

    /// <summary>What lies behind a box, seen from one point, has no dents: a second box is in it when its corners are.</summary>
    static bool IsBehind(Vector3 boxLeast, Vector3 boxGreatest, Vector3 least, Vector3 greatest)
    {
        for (int corner = 0; corner < 8; corner++)
        {
            var way = new Vector3(
                (corner & 1) == 0 ? least.X : greatest.X, (corner & 2) == 0 ? least.Y : greatest.Y, (corner & 4) == 0 ? least.Z : greatest.Z);
            Vector3 first = boxLeast / way, second = boxGreatest / way;
            Vector3 enters = Vector3.Min(first, second), leaves = Vector3.Max(first, second);
            float enter = Math.Max(enters.X, Math.Max(enters.Y, enters.Z));

            // Written so that a number that isn't one, from a way along an edge, means seen.
            if (!(enter > 0 && enter <= 1 && enter <= Math.Min(leaves.X, Math.Min(leaves.Y, leaves.Z))))
                return false;
        }

        return true;
    }
}
