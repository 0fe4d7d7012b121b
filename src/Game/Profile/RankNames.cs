using Quorvane.Engine;

namespace Quorvane.Zandrove.Profile;

/// <summary>Ranks in the player's language: "Veteran III" is the term for its word, and the same number after it.</summary>
public static class RankNames
{
    public static string ShownName(this LevelDefinition level)
    {
        ArgumentNullException.ThrowIfNull(level);
        string[] parts = level.Name.Split(' ', 2);
        parts[0] = LocalizedTerms.Get($"{nameof(LocalizedTerms.Ranks)}/{parts[0]}");
        return string.Join(' ', parts);
    }

    /// <summary>A line for each rank that would be shown in English to everybody.</summary>
    [DataCheck(ProfileSettings.Path)]
    public static IEnumerable<string> FindProblems() =>
        from word in Assets.Load<ProfileSettings>(ProfileSettings.Path).Levels.Select(static level => level.Name.Split(' ')[0]).Distinct()
        where typeof(LocalizedTerms.Ranks).GetProperty(word) == null
        select $"assets/{ProfileSettings.Path}: the rank \"{word}\" has no term; add it to Ranks in assets/data/terms and in LocalizedTerms.";
}
