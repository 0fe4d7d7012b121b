using Quorvane.Backend;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Checks;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Reads every data file and asset as the game would, without a window, and prints what is wrong with them.</summary>
static class CheckCommand
{
    public static readonly Command Command = new(
        "check",
        "check",
        "checks that all data files and assets are sound",
        RunAsync);

    /// <summary>Each check returns one line for each problem: which file, what is wrong, what to do.</summary>
    static readonly (string Subject, Func<IEnumerable<string>> Problems)[] Checks =
    [
        ("services", SeedData.Check),
        ("pictures", AssetChecks.Pictures),
        ("models", AssetChecks.Models),
        ("colliders", AssetChecks.LevelSolids),
        ("levels", AssetChecks.Levels),
        ("levels", LevelData.FindProblems),
        ("animators", AssetChecks.Animators),
        ("effects", AssetChecks.Effects),
        ("players", AssetChecks.Players),
        ("sounds", SoundEvents.FindProblems),
        ("players", PlayerChecks.Data),
        ("weapons", WeaponChecks.FindProblems),
        ("regions", RegionFile.FindProblems),
        ("services client", VornSettings.FindProblems),
        ("terms", TermCheck.FindProblems),
    ];

    /// <summary>What works but could be better.</summary>
    static readonly (string Subject, Func<IEnumerable<string>> Notes)[] Notes =
    [
        ("terms", TermCheck.FindMissingTranslations),
    ];

    static Task<int> RunAsync(Options options)
    {
        int problems = 0;
        foreach (var (subject, find) in Checks)
        {
            foreach (string problem in find())
            {
                Console.Error.WriteLine($"{subject}: {problem}");
                problems++;
            }
        }

        foreach (var (subject, find) in Notes)
        {
            foreach (string note in find())
                Console.WriteLine($"{subject}: {note}");
        }

        Console.WriteLine(problems == 0 ? $"{Checks.Length} checks, no problems." : $"{problems} problems.");
        return Task.FromResult(problems == 0 ? 0 : 1);
    }
}
