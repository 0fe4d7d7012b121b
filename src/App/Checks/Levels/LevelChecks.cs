using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.App.Checks;

/// <summary>Whether the levels play as they should: their measures in a table, and what leaves its bounds.</summary>
static class LevelChecks
{
    [DataCheck]
    public static IEnumerable<string> FindProblems() => FindProblems([.. LevelObjects.Names.Order()]);

    public static IEnumerable<string> FindProblems(string[] levels)
    {
        var measures = new IReadOnlyList<LevelMeasure>[levels.Length];
        Parallel.For(0, levels.Length, i => measures[i] = LevelMeasures.Take(levels[i]));
        if (levels.Length == 1)
            PrintPlaces(measures[0]);
        else
            PrintTable(levels, measures);
        return
        [
            .. from i in Enumerable.Range(0, levels.Length)
               from measure in measures[i]
               where !measure.IsFine
               select $"{levels[i]}: {measure.Subject} is {measure.Text}, it should be {measure.Wanted}. {measure.Where}".TrimEnd(),
        ];
    }

    /// <summary>One level's figures with what is behind them.</summary>
    static void PrintPlaces(IReadOnlyList<LevelMeasure> measures)
    {
        foreach (LevelMeasure measure in measures)
            Console.WriteLine($"{measure.Subject,-34}{measure.Wanted,-12}{measure.Text,9}  {measure.Where}".TrimEnd());
    }

    static void PrintTable(string[] levels, IReadOnlyList<LevelMeasure>[] measures)
    {
        Console.WriteLine($"{"",-34}{"wanted",-12}{string.Concat(levels.Select(l => $"{l,13}"))}");
        foreach (string subject in measures.SelectMany(m => m).Select(m => m.Subject).Distinct())
        {
            string wanted = measures.SelectMany(m => m).First(m => m.Subject == subject).Wanted;
            var values = measures.Select(m => m.FirstOrDefault(v => v.Subject == subject)?.Text ?? "");
            Console.WriteLine($"{subject,-34}{wanted,-12}{string.Concat(values.Select(v => $"{v,13}"))}");
        }
    }
}
