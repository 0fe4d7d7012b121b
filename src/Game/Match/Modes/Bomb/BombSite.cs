namespace Quorvane.Zandrove.Match;

/// <summary>Where the bomb can be planted.</summary>
public sealed class BombSite : BaseZone
{
    public required BombSiteId Type { get; init; }
}
