using System.Numerics;

namespace Quorvane.Engine;

/// <summary>What a curve does beyond its first and last point.</summary>
public enum CurveWrap
{
    /// <summary>Stays at the value of the nearest end.</summary>
    Hold,

    /// <summary>Begins again.</summary>
    Repeat,

    /// <summary>Runs back and forth.</summary>
    Mirror,
}

/// <summary>A number that depends on another one, usually on time. Data files draw it with a few points.</summary>
public sealed record Curve
{
    Vector2[]? slopes;

    /// <summary>Time and value of each point, the earliest first.</summary>
    [NotEmpty]
    [Rising]
    public required Vector2[] Points { get; init; }

    /// <summary>
    /// How steeply the curve comes to each point and leaves it again, in value per time. Without them it runs smoothly
    /// through the points and never beyond their values.
    /// </summary>
    public Vector2[]? Slopes { get; init; }

    public CurveWrap Wrap { get; init; }

    /// <summary>A curve that has the same value everywhere.</summary>
    public static Curve Constant(float value) => new() { Points = [new Vector2(0, value)] };

    /// <summary>A straight line between two points.</summary>
    public static Curve Line(Vector2 from, Vector2 to) => new() { Points = [from, to] };

    public float Evaluate(float time)
    {
        Vector2[] points = Points;
        time = Fold(time, points[0].X, points[^1].X);
        int next = 0;
        while (next < points.Length && points[next].X <= time)
            next++;
        if (next == 0)
            return points[0].Y;
        if (next == points.Length)
            return points[^1].Y;

        slopes ??= Slopes is { } given && given.Length == points.Length ? given : SmoothSlopes(points);
        Vector2 from = points[next - 1];
        Vector2 to = points[next];
        float length = to.X - from.X;
        float t = (time - from.X) / length;
        float left = 1 - t;
        return (from.Y * left * left * (1 + (2 * t)))
            + (to.Y * t * t * (3 - (2 * t)))
            + (length * t * left * ((slopes[next - 1].Y * left) - (slopes[next].X * t)));
    }

    float Fold(float time, float start, float end)
    {
        float length = end - start;
        if (Wrap == CurveWrap.Hold || length <= 0 || (time >= start && time <= end))
            return time;
        float turns = (time - start) / length;
        float whole = MathF.Floor(turns);
        float rest = turns - whole;
        bool isBackward = Wrap == CurveWrap.Mirror && whole % 2 != 0;
        return start + (length * (isBackward ? 1 - rest : rest));
    }

    /// <summary>Flat at peaks and ends of a rise, otherwise the harmonic mean of both sides, which can't overshoot.</summary>
    static Vector2[] SmoothSlopes(Vector2[] points)
    {
        var result = new Vector2[points.Length];
        for (int i = 0; i < points.Length; i++)
        {
            float before = i > 0 ? Steepness(points[i - 1], points[i]) : 0;
            float after = i < points.Length - 1 ? Steepness(points[i], points[i + 1]) : 0;
            float slope = i == 0 ? after
                : i == points.Length - 1 ? before
                : before * after <= 0 ? 0
                : 2 * before * after / (before + after);
            result[i] = new Vector2(slope);
        }

        return result;
    }

    static float Steepness(Vector2 from, Vector2 to) => (to.Y - from.Y) / (to.X - from.X);
}
