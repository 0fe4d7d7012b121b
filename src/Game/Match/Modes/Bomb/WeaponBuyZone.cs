namespace Quorvane.Zandrove.Match;

/// <summary>Where one side may buy weapons when a round begins.</summary>
public sealed class WeaponBuyZone : BaseZone
{
    public required Team Team { get; init; }
}
