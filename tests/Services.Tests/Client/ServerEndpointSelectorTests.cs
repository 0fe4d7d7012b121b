/*
 * Checks that ServerEndpointSelector picks at random among healthy servers and returns null while
 * it has no list.
 */
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Services.Tests.Client;

public sealed class ServerEndpointSelectorTests
{
    [Fact]
    public void Every_healthy_server_is_chosen_sometimes_and_a_failing_one_never()
    {
        var selector = new ServerEndpointSelector(new Random(1));
        Assert.Null(selector.SelectEndpoint());
        // No checks at all counts as healthy, as "a" shows, while one "critical" rules out "c"
        // despite its "passing". The fixed seed makes the 100 draws repeatable.
        selector.ServerList = new ServerList { Entries = [Entry("a"), Entry("b", "passing"), Entry("c", "passing", "critical")] };

        string?[] chosen = [.. Enumerable.Range(0, 100).Select(_ => selector.SelectEndpoint()).Distinct().Order()];

        Assert.Equal(["tcp://a:2222", "tcp://b:2222"], chosen);
    }

    static ServerEntry Entry(string address, params string[] checks) => new()
    {
        Service = new ServerService { Address = address, Port = 2222 },
        Checks = [.. checks.Select(status => new HealthCheck { Status = status })],
    };
}
