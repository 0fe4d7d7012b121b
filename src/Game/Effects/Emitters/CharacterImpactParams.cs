namespace Quorvane.Zandrove.Effects;

[DataIn("data/emitters/hits.json")]
public sealed record CharacterImpactParams
{
    public required EffectDetails Details { get; init; }

    /// <summary>Name of the effect of a hit on the head.</summary>
    public required string Head { get; init; }

    /// <summary>Of a hit anywhere else.</summary>
    public required string Body { get; init; }

    /// <summary>Of somebody else's hit, anywhere.</summary>
    public required string ByOthers { get; init; }

    /// <summary>Of somebody else's that brings down. Its pictures have a row for each side's killers, the attackers' first.</summary>
    public required string DeadlyByOthers { get; init; }

    /// <summary>Of the player's own one that brings somebody down, wherever it was.</summary>
    public required string Deadly { get; init; }
}
