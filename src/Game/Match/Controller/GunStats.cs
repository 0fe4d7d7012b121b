namespace Quorvane.Zandrove.Match;

/// <summary>What a player did with one gun in one match.</summary>
public sealed class GunStats
{
    public int Shots { get; set; }

    public int Hits { get; set; }

    public int Kills { get; set; }

    public int Headshots { get; set; }
}
