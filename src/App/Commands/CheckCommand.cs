/*
 * Collects the problems of the data checks, prints them to the error stream and returns 1 if there
 * are any. RunAsync picks the checks: all registered ones, or two about the levels named on the
 * command line. FindProblems runs one check and turns a failure to read an asset into ordinary
 * problems, so that the other checks still get their turn. Notes are printed as well but leave the
 * exit code alone.
 */
using Quorvane.Backend;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Checks;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Profile;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Reads every data file and asset as the game would, draws the levels where nobody sees it, and prints what is wrong with them.</summary>
static class CheckCommand
{
    public static readonly Command Command = new(
        "check",
        "check [LEVEL...] [--map Ct|Tr]",
        "checks that all data files and assets are sound; with names of levels, only how those play and look; --map draws their ground by seconds",
        RunAsync);

    /// <summary>Kinds of data register their checks themselves; see <see cref="DataInAttribute"/>.</summary>
    static IEnumerable<DataCheck> Checks => new[] { typeof(Assets), typeof(SeedData), typeof(ProfileSettings), typeof(GameScenes), typeof(CheckCommand) }.SelectMany(t => DataCheck.FindIn(t.Assembly));

    /// <summary>What works but could be better.</summary>
    static readonly (string Subject, Func<IEnumerable<string>> Notes)[] Notes =
    [
        ("terms", TermCheck.FindMissingTranslations),
        ("data", FindUnreadFiles),
        ("sounds", UnplayedClips.Find),
    ];

    static Task<int> RunAsync(Options options)
    {
        string[] levels = [.. options.Plain];
        // Null, and so no complaint, when every name is known or none was given.
        if (levels.FirstOrDefault(l => !LevelObjects.Names.Contains(l)) is { } unknown)
            throw new UsageException($"There is no level \"{unknown}\"; the levels are {string.Join(", ", LevelObjects.Names)}.");
        // With --map the maps are the whole output: neither checks nor notes run.
        if (options.Text("map") is { } team)
        {
            foreach (string level in levels)
                Console.WriteLine(LevelMeasures.DrawMap(level, team));
            return Task.FromResult(0);
        }

        DataCheck[] checks = levels.Length == 0
            ? [.. Checks]
            : [new DataCheck([], () => LevelChecks.FindProblems(levels)), new DataCheck([], () => LevelViews.FindProblems(levels))];
        // Several checks can stumble over the same broken file; Distinct prints and counts its
        // message once.
        string[] problems = [.. checks.SelectMany(FindProblems).Distinct()];
        foreach (string problem in problems)
            Console.Error.WriteLine(problem);

        foreach (var (subject, find) in Notes)
        {
            foreach (string note in find())
                Console.WriteLine($"{subject}: {note}");
        }

        Console.WriteLine(problems.Length == 0 ? $"{checks.Length} checks, no problems." : $"{problems.Length} problems.");
        return Task.FromResult(problems.Length == 0 ? 0 : 1);
    }

    /// <summary>A check may need files that are another one's business, and wrong.</summary>
    static string[] FindProblems(DataCheck check)
    {
        try
        {
            // The spread runs a lazy check to its end inside the try. Returning the sequence
            // itself would let its exceptions escape to the caller.
            return [.. check.FindProblems()];
        }
        catch (Exception e) when (FindCauses(e) is { Length: > 0 } causes)
        {
            // FindCauses digs through inner and aggregate exceptions: an AggregateException with
            // two AssetExceptions in it becomes two problems. A failure without any AssetException
            // beneath it is not caught and ends the command.
            return [.. causes.Select(static cause => cause.Message)];
        }
    }

    /// <summary>Some checks read several files at once, or build scenes of them.</summary>
    static AssetException[] FindCauses(Exception? failure) => failure switch
    {
        null => [],
        AssetException cause => [cause],
        AggregateException several => [.. several.InnerExceptions.SelectMany(FindCauses)],
        _ => FindCauses(failure.InnerException),
    };

    static IEnumerable<string> FindUnreadFiles()
    {
        // Kept in an array because the property searches the assemblies again whenever it is
        // enumerated, and the query below goes through the checks for every file.
        DataCheck[] checks = [.. Checks];
        return Assets.Files("data", ".json").Where(file => !checks.Any(check => check.Reads(file)))
            .Select(file => $"assets/{file} is read by no check; give its record a [DataIn], or delete the file.");
    }
}
