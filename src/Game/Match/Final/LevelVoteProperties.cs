using Quorvane.Relay;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.Match;

/// <summary>What the room's table tells of the vote for the next level. Only the master client writes it.</summary>
public static class LevelVoteProperties
{
    public const string CandidatesKey = "candidates";
    public const string NextLevelKey = "nextLevel";

    /// <summary>Names of levels. None before the vote begins.</summary>
    public static string[] GetCandidates(this RelayRoom room) => room.CustomProperties.GetValueOrDefault(CandidatesKey) as string[] ?? [];

    public static void SetCandidates(this PropertyTable changes, string[] levels) => changes[CandidatesKey] = levels;

    /// <summary>The level that has won. When it can't be played, everybody stays where they are.</summary>
    public static LevelDefinition GetNextLevel(this RelayRoom room) =>
        Array.Find(LevelCatalog.ForMode(room.GetGameMode()), level => level.Name.Equals(room.CustomProperties.GetValueOrDefault(NextLevelKey)))
        ?? LevelCatalog.Get(room.GetLevelName());

    public static void SetNextLevel(this PropertyTable changes, string level) => changes[NextLevelKey] = level;
}
