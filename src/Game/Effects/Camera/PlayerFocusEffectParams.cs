/*
 * Holds the focus camera's settings from JSON; Duration is a curve, so it varies with its input,
 * unlike Height.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

[DataIn("data/cameras/focus.json")]
public sealed record PlayerFocusEffectParams
{
    public required float Height { get; init; }

    public required Curve Way { get; init; }

    public required Curve Duration { get; init; }

    public required Curve Straight { get; init; }
}
