using System.Net;
using System.Net.Sockets;
using Quorvane.RpcSupport;
using Xunit;

namespace Quorvane.Services.Tests.Rpc;

public sealed class ServerLineTests
{
    static readonly IPAddress Silent = IPAddress.Parse("127.0.0.2");

    /// <summary>As with a router that lets nobody in over IPv6.</summary>
    [Fact]
    public async Task An_address_that_keeps_silent_does_not_hold_up_the_next_one()
    {
        if (!OperatingSystem.IsLinux())
            return;   // others refuse a caller who has to wait, or have but one address of their own
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        int port = ((IPEndPoint)server.LocalEndpoint).Port;

        // Its line of callers is full, so whoever calls now waits.
        using var full = new TcpListener(Silent, port);
        full.Start(backlog: 0);
        using var caller = new TcpClient();
        await caller.ConnectAsync(Silent, port);

        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(20));
        using Socket line = await ServerLine.Connect([Silent, IPAddress.Loopback], port, limit.Token);
        Assert.Equal(IPAddress.Loopback, ((IPEndPoint)line.RemoteEndPoint!).Address);
    }

    [Fact]
    public async Task A_host_that_refuses_everywhere_says_so()
    {
        using var unused = new TcpListener(IPAddress.Loopback, 0);
        unused.Start();
        int port = ((IPEndPoint)unused.LocalEndpoint).Port;
        unused.Stop();
        var failure = await Assert.ThrowsAsync<SocketException>(() => ServerLine.Connect([IPAddress.Loopback, IPAddress.Loopback], port, default));
        Assert.Equal(SocketError.ConnectionRefused, failure.SocketErrorCode);
    }
}
