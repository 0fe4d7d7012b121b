using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>A curve over a time that runs from 0 to 1, with what it takes to play it.</summary>
public sealed record CurveParameter
{
    public required Curve Curve { get; init; }

    /// <summary>Factor of every value.</summary>
    public float Scale { get; init; } = 1;

    /// <summary>Seconds from the curve's 0 to its 1.</summary>
    [Above(0)]
    public float Duration { get; init; } = 1;

    /// <summary>The scaled value at a point of the way from 0 to 1.</summary>
    public float At(float progress) => Curve.Evaluate(progress) * Scale;
}
