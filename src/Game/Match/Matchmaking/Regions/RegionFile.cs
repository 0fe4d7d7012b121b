/*
 * Loads the region list that the catalog starts from, and checks it for repeated codes once the
 * general data check finds nothing wrong.
 */
namespace Quorvane.Zandrove.Matchmaking;

/// <summary>Content of <c>assets/data/regions.json</c>.</summary>
public sealed record RegionFile
{
    const string Path = "data/regions.json";

    [NotEmpty]
    public required Region[] Regions { get; init; }

    public static RegionFile Read() => DataFile.Read<RegionFile>(Path);

    [DataCheck(Path)]
    public static IEnumerable<string> FindProblems()
    {
        var problems = DataFile.ProblemsOf<RegionFile>(Path);
        // FindByCode returns the first match, so a second "eu" could never be found again from the
        // settings.
        return problems.Count > 0
            ? problems
            : Read().Regions.CountBy(r => r.Code).Where(c => c.Value > 1).Select(c => $"assets/{Path}: {c.Value} regions have the code \"{c.Key}\"; give each its own.");
    }
}
