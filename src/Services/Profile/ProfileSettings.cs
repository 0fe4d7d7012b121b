using Quorvane.Data;

namespace Quorvane.Zandrove.Profile;

/// <summary>The levels of players, and what they take: <c>assets/data/profile.json</c>. The server and the game count alike.</summary>
[DataIn(Path)]
public sealed record ProfileSettings
{
    public const string Path = "data/profile.json";

    /// <summary>What it takes to leave the first level.</summary>
    [Above(0)]
    public required int StartLevelUpXp { get; init; }

    /// <summary>What each further level takes more.</summary>
    [AtLeast(0)]
    public required int LevelUpXpK { get; init; }

    /// <summary>The index is the level.</summary>
    [NotEmpty]
    public required LevelDefinition[] Levels { get; init; }

    public int MaxLevel => Levels.Length - 1;

    /// <summary>The experience with which somebody has reached the last level.</summary>
    public long XpOfMaxLevel => Enumerable.Range(0, MaxLevel).Sum(level => (long)XpToNextLevel(level));

    public int XpToNextLevel(int level) => StartLevelUpXp + (level * LevelUpXpK);

    /// <summary>The level of a player, and what they have earned since they reached it. On the last one that counts no more once it is full.</summary>
    public (int Level, int Xp) LevelAt(long experience)
    {
        for (int level = 0; level < Levels.Length; level++)
        {
            if (experience < XpToNextLevel(level))
                return (level, (int)experience);
            experience -= XpToNextLevel(level);
        }

        return (MaxLevel, 0);
    }
}
