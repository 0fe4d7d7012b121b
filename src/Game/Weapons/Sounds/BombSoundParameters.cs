namespace Quorvane.Zandrove.Weapons;

/// <summary>What else is heard of a planted bomb.</summary>
public sealed record BombSoundParameters : WeaponSoundParameters
{
    /// <summary>The beep's parameter: the number of the step in <see cref="BombParameters.BeepSteps"/>.</summary>
    public const string ElementParameter = "element";

    /// <summary>The long tone of the last moment.</summary>
    public const int FinalElementIndex = 9;

    public string BeepSoundEvent { get; init; } = "bomb/beep";

    public string DefusedEvent { get; init; } = "bomb/defused";

    public string DetonatedEvent { get; init; } = "bomb/explosion";
}
