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
        Assert.Contains("1000", Assert.Single(services.Log.Lines), StringComparison.Ordinal);

        // Far more than any version counts: nobody looks at them.
        foreach (int number in Enumerable.Range(1000, 5000))
            values[$"made up {number}"] = 1;
        Assert.Equal(Refusal.Invalid, await Refused.Why(services.Rules.Statistics.Keep(anna, values)));
        Assert.Single(services.Log.Lines);
    }
}
