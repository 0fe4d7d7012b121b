/*
 * Checks how statistics are kept and totalled by the rules inside a TestServices. A test gets its
 * players from Join, stores values with Keep, and reads them back for one player with Of or for
 * all players with OfEverybody. Refusals, the lines in the log and a clock moved by hand are part
 * of what is checked. xUnit creates a new instance for each test, so no statistics carry over.
 */
using Quorvane.Backend.Tests.Support;
using Xunit;

namespace Quorvane.Backend.Tests.Records;

public sealed class StatisticsTests : IDisposable
{
    readonly TestServices services = new();

    public void Dispose() => services.Dispose();

    [Fact]
    public async Task Unknown_names_cost_one_line_and_no_value()
    {
        string anna = await services.Join("Anna");
        var values = Enumerable.Range(0, 1000).ToDictionary(number => $"made up {number}", _ => 1.0);
        values["level"] = 7;

        await services.Rules.Statistics.Keep(anna, values);

        Assert.Equal(7, services.Rules.Statistics.Of(anna).Single(statistic => statistic.Definition.Name == "level").Value);
        // The thousand unknown names share one line that gives their number.
        Assert.Contains("1000", Assert.Single(services.Log.Lines), StringComparison.Ordinal);

        // Far more than any version counts: nobody looks at them.
        foreach (int number in Enumerable.Range(1000, 5000))
            values[$"made up {number}"] = 1;
        // Now 6000 names are made up. The call is refused as a whole, and the refusal adds no
        // second line.
        Assert.Equal(Refusal.Invalid, await Refused.Why(services.Rules.Statistics.Keep(anna, values)));
        Assert.Single(services.Log.Lines);
    }

    [Fact]
    public async Task What_everybody_has_counted_is_added_up_and_counted_anew_after_some_minutes()
    {
        Statistics statistics = services.Rules.Statistics;
        string anna = await services.Join("Anna"), boris = await services.Join("Boris");
        await statistics.Keep(anna, new Dictionary<string, double> { ["xp"] = int.MaxValue, ["level"] = 7 });
        await statistics.Keep(boris, new Dictionary<string, double> { ["xp"] = 1, ["level"] = 3 });
        // The sum of xp would be int.MaxValue + 1, so the total stops at int.MaxValue. Nobody has
        // sent kills, yet it is listed with 0.
        Assert.Equal((int.MaxValue, 10, 0), (Total("xp"), Total("level"), Total("kills")));

        await statistics.Keep(boris, new Dictionary<string, double> { ["level"] = 4 });
        // Still the earlier 7 + 3. Only after six minutes on the clock does it become 7 + 4.
        Assert.Equal(10, Total("level"));
        services.Clock.Advance(TimeSpan.FromMinutes(6));
        Assert.Equal(11, Total("level"));
        Assert.Empty(statistics.OfEverybody(StatisticKind.Average));
        Assert.Equal(Refusal.Invalid, Assert.Throws<RefusedException>(() => statistics.OfEverybody((StatisticKind)7)).Reason);

        double Total(string name) => statistics.OfEverybody(null).Single(statistic => statistic.Definition.Name == name).Value;
    }
}
