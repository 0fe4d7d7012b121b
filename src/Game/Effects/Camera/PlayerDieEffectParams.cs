/*
 * Holds the death camera's settings from JSON; none may be missing, and Duration must exceed zero.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

[DataIn("data/cameras/death.json")]
public sealed record PlayerDieEffectParams
{
    [Above(0)]
    public required float Duration { get; init; }

    public required Curve Look { get; init; }

    public required string Grading { get; init; }
}
