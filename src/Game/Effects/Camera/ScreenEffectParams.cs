using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Moments that change the colours of the whole picture: <c>assets/data/cameras/colors.json</c>.</summary>
[DataIn(Path)]
public sealed record ScreenEffectParams
{
    public const string Path = "data/cameras/colors.json";

    public required ScreenEffect Spawn { get; init; }

    public required ScreenEffect Explosion { get; init; }
}

public sealed record ScreenEffect
{
    /// <summary>A lookup texture; see <see cref="ColorGrading"/>.</summary>
    public required string Grading { get; init; }

    /// <summary>It is there at once, and takes so long to go.</summary>
    [Above(0)]
    public required float SecondsToFade { get; init; }

    /// <summary>Name of the camera's movement.</summary>
    public required string Movement { get; init; }
}
