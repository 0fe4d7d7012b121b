using Quorvane.Backend.Simulation;
using Quorvane.Backend.Tests.Support;
using Xunit;

namespace Quorvane.Backend.Tests.Simulation;

public sealed class CrashTests
{
    [Fact]
    public async Task Nothing_that_was_confirmed_is_lost_when_the_server_dies()
    {
        // 20 kills, spread over four servers.
        var results = await Task.WhenAll(Enumerable.Range(1, 4).Select(seed => CrashSimulation.RunAsync(ServerProgram.File, kills: 5, seed)));

        Assert.All(results, result => Assert.Null(result.Problem));
        Assert.True(results.Sum(result => result.Confirmed) > 20, "players got some work done");
    }
}
