using Quorvane.Engine;

namespace Quorvane.Zandrove.Match.Level;

/// <summary>
/// Who can play what in a level: one file of <c>assets/data/levels</c>, named like the level's folder in <c>assets/levels</c>,
/// which holds all the rest.
/// </summary>
public sealed record LevelData
{
    /// <summary>Names of files in <c>assets/data/modes</c>.</summary>
    [NotEmpty]
    public required string[] GameModes { get; init; }

    /// <summary>Names of models in <c>assets/models/arms</c>.</summary>
    [NotEmpty]
    public required string CtArms { get; init; }

    /// <summary>Names of files in <c>assets/data/characters</c>.</summary>
    [NotEmpty]
    public required string CtCharacters { get; init; }

    [NotEmpty]
    public required string TrArms { get; init; }

    [NotEmpty]
    public required string TrCharacters { get; init; }

    public static string PathOf(string level) => $"data/levels/{level}.json";

    /// <summary>What is wrong with the files, with the names in them, and levels without a file.</summary>
    [DataCheck("data/levels")]
    public static IEnumerable<string> FindProblems()
    {
        string[] files = [.. Assets.Files("data/levels", ".json")];
        foreach (string level in LevelObjects.Names.Where(n => !files.Contains(PathOf(n))))
            yield return $"assets/{PathOf(level)} is missing; write who can play what in \"{level}\".";

        foreach (string file in files)
        {
            IReadOnlyList<string> problems = DataFile.ProblemsOf<LevelData>(file);
            foreach (string problem in problems)
                yield return problem;
            if (problems.Count > 0)
                continue;

            LevelData data = DataFile.Read<LevelData>(file);
            string level = Path.GetFileNameWithoutExtension(file);
            LevelFile? built = Assets.Exists($"levels/{level}/level.json") ? LevelFile.Read(level) : null;
            SpawnZoneEntry[] zones = built?.SpawnZones ?? [];
            foreach (string problem in built == null ? [] : ProblemsOfZones(built, data.GameModes.Contains(GameModeNames.Defuse)))
                yield return $"assets/levels/{level}/level.json: {problem}";

            string[] needed =
            [
                $"levels/{level}/level.json",
                .. data.GameModes.Concat(zones.SelectMany(z => z.Modes)).Distinct().Select(m => $"data/modes/{m}.json"),
                $"models/arms/{data.CtArms}.glb", $"models/arms/{data.TrArms}.glb",
                $"data/characters/{data.CtCharacters}.json", $"data/characters/{data.TrCharacters}.json",
            ];
            foreach (string other in needed.Where(n => !File.Exists(AssetFolder.PathOf(n))))
                yield return $"assets/{file} needs assets/{other}, which doesn't exist; correct the name or add the file.";
        }
    }

    static IEnumerable<string> ProblemsOfZones(LevelFile level, bool hasBomb)
    {
        string[] sides = [nameof(Team.Tr), nameof(Team.Ct)];
        string[] sites = Enum.GetNames<BombSiteId>();
        foreach (string team in level.SpawnZones.Select(z => z.Team).Concat(level.BuyZones.Select(z => z.Team)).Except(sides))
            yield return $"a zone is for \"{team}\"; give Tr or Ct.";
        foreach (string site in level.BombSites.Select(s => s.Site).Except(sites))
            yield return $"there is a bomb site \"{site}\"; give A or B.";
        if (!hasBomb)
            yield break;
        foreach (string team in sides.Except(level.BuyZones.Select(z => z.Team)))
            yield return $"{team} can buy nowhere; add a buy zone, or take the mode Defuse from the level.";
        foreach (string site in sites.Except(level.BombSites.Select(s => s.Site)))
            yield return $"bomb site {site} is missing; add it, or take the mode Defuse from the level.";
    }
}
