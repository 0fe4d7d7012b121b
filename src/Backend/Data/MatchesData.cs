using Quorvane.Data;

namespace Quorvane.Backend;

/// <summary>What a match may bring a player: <c>assets/data/backend/matches.json</c>. Games report it, so it has bounds.</summary>
public sealed record MatchesData
{
    /// <summary>A match that brings something lasts so long at least, and so does the way to the next one.</summary>
    [AtLeast(0)]
    public required int SecondsAtLeast { get; init; }

    [Above(0)]
    public required int MostExperience { get; init; }

    /// <summary>Of one gun.</summary>
    [Above(0)]
    public required int MostShots { get; init; }

    /// <summary>Of one gun; deaths and assists have the same limit.</summary>
    [Above(0)]
    public required int MostKills { get; init; }

    /// <summary>For a good place, and once more for playing to the end.</summary>
    public required RewardData Reward { get; init; }

    /// <summary>In the place of the others, when the match brought a new level.</summary>
    public required RewardData LevelReward { get; init; }
}
