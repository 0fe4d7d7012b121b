using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RpcSupport;
using Xunit;

namespace Quorvane.Services.Tests.Client;

public sealed class RemoteServicesTests
{
    /// <summary>A proxy checks its declarations when it is made, and some are made by nobody yet.</summary>
    [Fact]
    public void Every_remote_service_is_declared_so_that_it_can_be_called()
    {
        var connection = new RpcConnection(NullLogger.Instance);
        Type[] proxies = [.. typeof(RemoteServiceProxy).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(RemoteServiceProxy)))];

        Assert.Contains(typeof(Vorn.ClanRemoteService), proxies);
        Assert.All(proxies, proxy => Activator.CreateInstance(proxy, connection));
    }
}
