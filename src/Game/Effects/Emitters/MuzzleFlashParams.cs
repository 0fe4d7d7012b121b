using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Effects;

[DataIn("data/emitters/flashes.json")]
public sealed record MuzzleFlashParams
{
    public required EffectDetails Details { get; init; }

    /// <summary>What the shooter sees. What the others see has the same name and "-outside".</summary>
    public required Dictionary<MuzzleFlashType, string> Effects { get; init; }
}
