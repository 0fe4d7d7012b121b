/*
 * Checks how windows with the same ports hand the serving on to each other. A first server or a
 * bare socket takes ports that the system chose, and SharedServer.StartAsync is then given those
 * numbers. Disposing of the first holder forces a change, which shows in the answer to a RelayPing
 * or in the data folder that Store reports as in use.
 */
using System.Net;
using System.Net.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Backend;
using Quorvane.Relay;
using Quorvane.Zandrove.App.Server;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Server;

public sealed class SharedServerTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("shared-server").FullName;

    [Fact]
    public async Task When_the_first_window_closes_the_second_serves()
    {
        var options = new LocalServerOptions { DataFolder = folder, LoopbackOnly = true, RelayPort = 0, ServicesPort = 0 };
        var first = new LocalServer(options, NullLogger.Instance);
        // The second window needs the ports the first one really got; with 0 it would ask for new
        // ones and not meet it.
        options = options with { RelayPort = first.RelayPort, ServicesPort = first.ServicesPort };
        using SharedServer second = await SharedServer.StartAsync(options, NullLogger.Instance);
        first.Dispose();

        var ping = new RelayPing("127.0.0.1", options.RelayPort, TimeProvider.System);
        long start = TimeProvider.System.GetTimestamp();
        // A negative measurement counts as no answer. The loop ends with the first reply, and the
        // test fails if none has come after 20 seconds.
        while (await ping.MeasureAsync() < 0)
            Assert.True(TimeProvider.System.GetElapsedTime(start) < TimeSpan.FromSeconds(20), "Nobody has taken over.");
    }

    /// <summary>Two friends had an account each on the first one's server, and both found an empty one when its window was closed and opened again.</summary>
    [Fact]
    public async Task A_guest_leaves_the_place_to_the_server_where_their_things_are()
    {
        string theirs = Path.Combine(folder, "theirs"), own = Path.Combine(folder, "own");
        var options = new LocalServerOptions { DataFolder = theirs, LoopbackOnly = true, RelayPort = 0, ServicesPort = 0 };
        var host = new LocalServer(options, NullLogger.Instance);
        options = options with { RelayPort = host.RelayPort, ServicesPort = host.ServicesPort };
        using SharedServer guest = await SharedServer.StartAsync(options with { DataFolder = own }, NullLogger.Instance);
        Assert.True(guest.IsOfAnother);
        host.Dispose();

        await Task.Delay(TimeSpan.FromSeconds(2.5));   // whoever takes over looks every second
        using SharedServer back = await SharedServer.StartAsync(options, NullLogger.Instance);
        Assert.False(back.IsOfAnother);
        // The folder in use tells who serves: the returning window must have its own store open
        // again, and the guest must have let go of its.
        Assert.True(Store.IsInUse(theirs));
        Assert.False(Store.IsInUse(own));
    }

    /// <summary>Its port is still taken, and nobody answers there.</summary>
    [Fact]
    public async Task A_window_that_opens_while_the_first_one_ends_serves_itself()
    {
        // A bare UDP socket holds the relay port but answers no ping.
        using var ending = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        ending.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        int port = ((IPEndPoint)ending.LocalEndPoint!).Port;
        var options = new LocalServerOptions { DataFolder = folder, LoopbackOnly = true, RelayPort = port, ServicesPort = 0 };
        // Not awaited yet, so that the start begins while the port is taken. Awaiting it here
        // would keep the next line from freeing the port.
        Task<SharedServer> starting = SharedServer.StartAsync(options, NullLogger.Instance);
        ending.Dispose();
        using SharedServer own = await starting;
        Assert.True(await new RelayPing("127.0.0.1", port, TimeProvider.System).MeasureAsync() >= 0);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
