using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// The part of a straight way that lies in the picture. Whoever walks it evenly crosses the picture evenly, however deep it leads: a bullet that
/// flies through the world towards the eye stands still in the muzzle, and in the last picture it is everywhere.
/// </summary>
readonly struct SeenWay
{
    /// <summary>Metres before the eye. What is nearer is cut off.</summary>
    const float Nearest = 0.3f;

    /// <summary>Of the picture, so that what leaves it is gone.</summary>
    const float Beyond = 1.2f;

    /// <summary>To the right and up on a pane one metre before the eye, and one part of the depth: between two points of a straight line, each of the three changes evenly.</summary>
    readonly Vector3 from, to;

    SeenWay(Vector3 from, Vector3 to, float length) => (this.from, this.to, Length) = (from, to, length);

    /// <summary>In heights of the picture. Never 0.</summary>
    public float Length { get; }

    /// <summary>Across it on that pane, one metre long.</summary>
    public Vector3 Aside
    {
        get
        {
            var along = new Vector2(to.X - from.X, to.Y - from.Y);
            float length = along.Length();
            return length < 1e-5f ? Vector3.UnitX : new Vector3(-along.Y, along.X, 0) / length;
        }
    }

    public static SeenWay? Find(Camera eyes, Vector3 start, Vector3 end)
    {
        Vector3 from = eyes.Transform.InversePoint(start), to = eyes.Transform.InversePoint(end);
        if (Math.Max(from.Z, to.Z) <= Nearest)
            return null;
        if (from.Z < Nearest)
            from = Vector3.Lerp(to, from, (to.Z - Nearest) / (to.Z - from.Z));
        else if (to.Z < Nearest)
            to = Vector3.Lerp(from, to, (from.Z - Nearest) / (from.Z - to.Z));

        (from, to) = (OnPane(from), OnPane(to));
        float height = HeightOfPicture(eyes), above = height * Beyond / 2, aside = above * eyes.World.Drawing.Width / eyes.World.Drawing.Height;
        float first = 0, last = 1;
        Cut(from.X, to.X, aside, ref first, ref last);
        Cut(from.Y, to.Y, above, ref first, ref last);
        if (first >= last)
            return null;
        (from, to) = (Vector3.Lerp(from, to, first), Vector3.Lerp(from, to, last));
        return new SeenWay(from, to, Math.Max(1e-3f, new Vector2(to.X - from.X, to.Y - from.Y).Length() / height));
    }

    /// <summary>On that pane.</summary>
    public static float HeightOfPicture(Camera eyes) => 2 * MathF.Tan(float.DegreesToRadians(eyes.FieldOfView / 2));

    /// <returns>As the eye sees it: to the right, up and forward.</returns>
    public Vector3 At(float share)
    {
        Vector3 place = Vector3.Lerp(from, to, share);
        return new Vector3(place.X, place.Y, 1) / place.Z;
    }

    static Vector3 OnPane(Vector3 seen) => new Vector3(seen.X, seen.Y, 1) / seen.Z;

    /// <summary>Leaves what lies no farther from the middle than the edge.</summary>
    static void Cut(float from, float to, float edge, ref float first, ref float last)
    {
        if (MathF.Abs(to - from) < 1e-6f)
        {
            last = MathF.Abs(from) > edge ? -1 : last;
            return;
        }

        float low = (-edge - from) / (to - from), high = (edge - from) / (to - from);
        (first, last) = (Math.Max(first, Math.Min(low, high)), Math.Min(last, Math.Max(low, high)));
    }
}
