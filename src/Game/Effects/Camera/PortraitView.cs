using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>From where a portrait is taken: before somebody, with nothing between, and always as near to them in the picture.</summary>
/// <param name="Middle">Of the picture, on the body.</param>
readonly record struct PortraitView(Vector3 Eye, Vector3 Middle)
{
    /// <summary>What the picture shows of a body, from above the head to below the belt, in metres.</summary>
    const float ShownHeight = 1.6f;

    /// <summary>From the head's middle down to that of the picture, in metres.</summary>
    const float BelowHead = 0.3f;

    /// <summary>Metres from the eye to the body. Nearer, a gun would be larger than who holds it.</summary>
    const float Nearest = 2.2f, Farthest = 3.4f;

    /// <summary>Half of somebody's shoulders and hips, in metres.</summary>
    const float HalfShoulders = 0.26f, HalfHips = 0.18f;

    /// <summary>What is so near to a body may be a part of it, in metres.</summary>
    const float Touching = 0.3f;

    /// <summary>Farther than this from where they look, in degrees, less and less of a face is seen, and from behind nobody is known.</summary>
    const float SeesFace = 60;

    /// <summary>What a picture is worth in which a gun hides all of the face.</summary>
    const float WithoutFace = 0.3f;

    /// <summary>What a picture is worth that is taken out of a market stall: its counter and its roof filled half of it.</summary>
    const float WorthCovered = 0.2f;

    /// <summary>From here on it isn't worth looking for a better one.</summary>
    const float WellSeen = 0.9f;

    /// <summary>From where they look to where the camera stands, in degrees, the best ones first. From right before them, the gun hides the face.</summary>
    static ReadOnlySpan<float> Turns => [26, -26, 42, -42, 12, -12, 60, -60, 80, -80, 105, -105, 140, -140, 180];

    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView => float.RadiansToDegrees(2 * MathF.Atan(ShownHeight / 2 / Math.Max(0.1f, Vector3.Distance(Eye, Middle))));

    /// <param name="forward">Where they look.</param>
    /// <param name="height">Of their head, in metres above the feet.</param>
    /// <param name="seenPartOfFace">From a place, as far as they hide it themselves.</param>
    /// <returns>The first of the best places from which all of them is seen, or else the one from which most is.</returns>
    public static PortraitView Find(World world, Vector3 feet, Vector3 forward, float height, Func<Vector3, float>? seenPartOfFace = null)
    {
        Vector3 middle = feet + new Vector3(0, height - BelowHead, 0);
        forward = forward with { Y = 0 };
        forward = forward.Length() < 0.01f ? Vector3.UnitZ : Vector3.Normalize(forward);
        var best = new PortraitView(middle + forward, middle);
        float most = 0;
        foreach (float turn in Turns)
        {
            Vector3 way = Vector3.Transform(forward, Rotations.FromAngles(0, turn));
            float room = CameraRoom.FreeWay(world, middle, way, Farthest);
            var view = new PortraitView(middle + (way * room), middle);
            float worth = Math.Min(1, room / Nearest) * view.SeenPart(world, way, height) * Math.Min(1, SeesFace / MathF.Abs(turn));
            worth *= float.Lerp(WithoutFace, 1, seenPartOfFace?.Invoke(view.Eye) ?? 1);
            if (worth > most + 0.01f)
                worth *= float.Lerp(WorthCovered, 1, CameraRoom.ClearPart(world, view.Eye, middle, view.FieldOfView));
            if (worth > most + 0.01f)
                (best, most) = (view, worth);
            if (most >= WellSeen)
                break;
        }

        return best;
    }

    /// <summary>Of head, shoulders and hips.</summary>
    float SeenPart(World world, Vector3 way, float height)
    {
        var side = new Vector3(way.Z, 0, -way.X);
        Vector3 head = Middle + new Vector3(0, BelowHead, 0), hips = Middle - new Vector3(0, Math.Min(BelowHead, height - BelowHead), 0);
        ReadOnlySpan<Vector3> points = [head, Middle + (side * HalfShoulders), Middle - (side * HalfShoulders), hips + (side * HalfHips), hips - (side * HalfHips)];
        int seen = 0;
        foreach (Vector3 point in points)
        {
            if (CameraRoom.Sees(world, Eye, point, Touching))
                seen++;
        }

        return seen / (float)points.Length;
    }
}
