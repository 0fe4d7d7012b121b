using Quorvane.Data;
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
            SpawnZoneEntry[] zones = Assets.Exists($"levels/{level}/level.json") ? LevelFile.Read(level).SpawnZones : [];
            foreach (SpawnZoneEntry zone in zones.Where(z => z.Team is not (nameof(Team.Tr) or nameof(Team.Ct))))
                yield return $"assets/levels/{level}/level.json: a spawn zone is for \"{zone.Team}\"; give Tr or Ct.";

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
}
