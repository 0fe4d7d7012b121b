namespace Quorvane.Backend;

/// <summary>What a player did with one gun.</summary>
public sealed record GunCounts(int Shots, int Hits, int Kills, int Headshots);
