/*
 * Runs four crash simulations side by side, five kills each and each with its own seed, and
 * expects that none reports a problem.
 */
using Quorvane.Backend.Tests.Support;
using Xunit;

namespace Quorvane.Backend.Tests.Simulation;

public sealed class CrashTests
{
    [Fact]
    public async Task Nothing_that_was_confirmed_is_lost_when_the_server_dies()
    {
        // 20 kills, spread over four servers. On one of them, players trade.
        var results = await Task.WhenAll(
            [.. Enumerable.Range(1, 3).Select(seed => CrashSimulation.RunAsync(ServerProgram.File, kills: 5, seed)), TradeCrashSimulation.RunAsync(ServerProgram.File, kills: 5, seed: 4)]);

        Assert.All(results, result => Assert.Null(result.Problem));
        // Without this, servers that confirmed nothing would pass as well.
        Assert.True(results.Sum(result => result.Confirmed) > 20, "players got some work done");
    }
}
