using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.App.PlayedMatch;

/// <summary>What the player wants to play.</summary>
sealed record MatchWish
{
    public required string Scene { get; init; }

    public string Mode { get; init; } = GameModeNames.Deathmatch;

    /// <summary>Null for any.</summary>
    public LevelDefinition? Level { get; init; }

    /// <summary>Bots join until there are so many. 1 for a match among people.</summary>
    public int Players { get; init; } = 10;
}
