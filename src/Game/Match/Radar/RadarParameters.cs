using Quorvane.Engine;

namespace Quorvane.Zandrove.Match;

/// <summary>How long the radar remembers.</summary>
[DataIn("data/radar.json")]
public sealed record RadarParameters
{
    /// <summary>Seconds for which marks of the lost and the fallen stay.</summary>
    [Above(0)]
    public required float BalloonTimeout { get; init; }

    /// <summary>How opaque they are, by the part of that time that has passed.</summary>
    public required Curve BalloonColorCurve { get; init; }
}
