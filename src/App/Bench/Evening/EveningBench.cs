using System.Diagnostics;
using System.Globalization;
using System.Text.Json;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.App.Bench.Evening;

/// <summary>
/// Match after match on all levels, in a game that is started as players start it: none of its frames may be long, and its memory must not grow.
/// </summary>
static class EveningBench
{
    /// <param name="matches">Each takes about a minute.</param>
    public static async Task Measure(FigureReport report, int matches)
    {
        DirectoryInfo data = Directory.CreateTempSubdirectory("zandrove-evening-");
        EveningFigures figures;
        try
        {
            figures = await Play(matches, data.FullName);
        }
        finally
        {
            data.Delete(recursive: true);
        }

        foreach (PlaceFigures place in figures.Places)
        {
            report.Note($"frames {place.Name}", place.Frames, "");
            report.Note("  of them longer than 30 ms by the clock", place.LongOnes, "");
            report.Note("  the median one", place.Median, "ms");
            report.Note("  99 of 100 take less than", place.NinetyNine, "ms");
            SlowFrames.Print(report, place.Slowest, place.Heaviest);
        }

        // Each level that is seen for the first time takes some.
        double[] memory = figures.Megabytes;
        int settled = Math.Min(LevelCatalog.All.Count, memory.Length) - 1;
        report.Note($"memory in the menu after match {settled + 1}", memory[settled], "MB");
        if (memory.Length > settled + 1)
            report.AtMost($"  after match {memory.Length}, of that", 100 * memory[^1] / memory[settled], "%", 103);
        report.NoteLoadOfMachine();
    }

    static async Task<EveningFigures> Play(int matches, string data)
    {
        string[] words =
        [
            typeof(EveningBench).Assembly.Location, $"--{EveningWatch.Option}", matches.ToString(CultureInfo.InvariantCulture),
            "--data", data, "--relay-port", "7955", "--services-port", "7922",
        ];
        using Process game = Process.Start(new ProcessStartInfo("dotnet", words) { RedirectStandardOutput = true })!;
        string told = await game.StandardOutput.ReadToEndAsync();
        await game.WaitForExitAsync();
        return told.StartsWith('{') ? JsonSerializer.Deserialize<EveningFigures>(told)! : throw new InvalidOperationException($"The evening ended early. {told}");
    }
}
