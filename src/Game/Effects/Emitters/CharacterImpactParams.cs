namespace Quorvane.Zandrove.Effects;

[DataIn("data/emitters/hits.json")]
public sealed record CharacterImpactParams
{
    public required EffectDetails Details { get; init; }

    /// <summary>Of the player's own hits. That of all others has the same name and "-outside".</summary>
    public required string Effect { get; init; }

    /// <summary>What players of each side are made of.</summary>
    public required Dictionary<Team, string> Colors { get; init; }
}
