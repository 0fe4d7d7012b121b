using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.Effects;

/// <summary>How many effects of one emitter may be seen at once, by the quality of effects: enough for ten players who fire in sight.</summary>
public sealed record EffectDetails
{
    public required int High { get; init; }

    public required int Medium { get; init; }

    public required int Low { get; init; }

    public required int VeryLow { get; init; }

    public int CountFor(QualityLevel quality) => quality switch
    {
        > QualityLevel.Medium => High,
        QualityLevel.Medium => Medium,
        QualityLevel.Low => Low,
        QualityLevel.VeryLow => VeryLow,
        _ => 0,
    };
}
