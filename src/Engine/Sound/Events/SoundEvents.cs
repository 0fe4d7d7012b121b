/*
 * Gathers the JSON files under the sounds folder into one frozen dictionary from event path to
 * data, which serves both Find and AllClips. The first use of either sets off the reading, and
 * later ones share its result. FindProblems goes its own way: it walks the files again without
 * that dictionary, so its report doesn't depend on Read having succeeded.
 */
using System.Collections.Frozen;

namespace Quorvane.Engine;

/// <summary>All sound events by their paths: <c>weapons/rifle/shot</c>.</summary>
public static class SoundEvents
{
    const string Folder = "data/sounds";

    /// <summary>
    /// One thread reads while others wait. An exception from Read is kept too, so each later use
    /// throws it again.
    /// </summary>
    [SharedByWorlds("Read once.")]
    static readonly Lazy<FrozenDictionary<string, SoundEventData>> All = new(Read);

    /// <summary>Null for a path that no file defines.</summary>
    public static SoundEventData? Find(string path) => All.Value.GetValueOrDefault(path);

    /// <summary>The names of all clips that any event may play.</summary>
    public static IEnumerable<string> AllClips => All.Value.Values.SelectMany(static data => data.AllClips).Distinct();

    /// <summary>What is wrong with the files and the clips that they name.</summary>
    [DataCheck(Folder)]
    public static IEnumerable<string> FindProblems()
    {
        foreach (string file in Assets.Files(Folder, ".json"))
        {
            IReadOnlyList<string> problems = DataFile.ProblemsOf<Dictionary<string, SoundEventData>>(file);
            if (problems.Count > 0)
            {
                foreach (string problem in problems)
                    yield return problem;
                // Single entries are looked at only in a file that has no problems as a whole.
                continue;
            }

            foreach (var (path, data) in DataFile.Read<Dictionary<string, SoundEventData>>(file))
            {
                foreach (string problem in FindProblems(path, data))
                    yield return $"assets/{file}: \"{path}\" {problem}";
            }
        }
    }

    static IEnumerable<string> FindProblems(string path, SoundEventData data)
    {
        if (data.Clips.Length == 0 && data.Variants.Length == 0)
            yield return "has no clips; name at least one.";
        // True when just one of the two is there: two variants without a parameter give true !=
        // false.
        if (data.Variants.Length > 0 != (data.VariantParameter != null))
            yield return "needs both variantParameter and variants, or neither.";
        // With both at 40, SoundInstance.Audibility would give 1 at 39 m and 0 at 40 m, with no
        // fade between.
        if (data.Far <= data.Near)
            yield return $"is silent from {data.Far} m but loud up to {data.Near} m; give a larger far.";
        foreach (string clip in data.AllClips)
        {
            string file = SoundClip.PathOf(clip);
            if (!Assets.Exists(file))
                yield return $"names the clip \"{clip}\", but assets/{file} is missing; correct the name, or make it with content/build.";
        }
    }

    static FrozenDictionary<string, SoundEventData> Read()
    {
        var events = new Dictionary<string, SoundEventData>();
        foreach (string file in Assets.Files(Folder, ".json"))
        {
            foreach (var (path, data) in DataFile.Read<Dictionary<string, SoundEventData>>(file))
            {
                // Refusing a second definition keeps the order of the files from deciding which
                // one counts.
                if (!events.TryAdd(path, data))
                    throw new AssetException($"assets/{file}: \"{path}\" is defined in another file already; keep one.");
            }
        }

        return events.ToFrozenDictionary();
    }
}
