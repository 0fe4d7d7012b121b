using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>How far the hands are thrown back after a shot, for the animator's parameter "Recoil".</summary>
public sealed record RecoilAnimationCurve
{
    /// <summary>From 0 to 1 along both axes: the share of the time, and that of the blow.</summary>
    public Curve Curve { get; init; } = Curve.Constant(0);

    /// <summary>Seconds that the whole curve takes.</summary>
    [Above(0)]
    public float Duration { get; init; } = 0.2f;

    /// <summary>Seconds of the curve that are left out at its beginning.</summary>
    public float Offset { get; init; }

    /// <summary>Seconds in which a new blow grows to its full strength.</summary>
    [Above(0)]
    public float BlendTime { get; init; } = 0.01f;

    public float Evaluate(float secondsSinceShot)
    {
        float share = Math.Clamp(secondsSinceShot / BlendTime, 0, 1);
        return Curve.Evaluate((secondsSinceShot + Offset) * share / Duration);
    }
}
