/*
 * Tries pings, connections and the start of a relay over real UDP on loopback. The relay's own
 * port stands for an address that answers. A proxy before it stands for a silent one: it lets
 * nothing through while it is cut, and can be opened in the middle of a test.
 */
using System.Diagnostics;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RelayServer;
using Quorvane.RelayServer.Simulation;
using Xunit;

namespace Quorvane.Relay.Tests;

/// <summary>What a client learns of an address at which there is a relay, or none.</summary>
public sealed class AddressTests : IDisposable
{
    readonly UdpRelay relay = new(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
    readonly UdpProxy silent;

    /// <summary>
    /// The proxy needs the port that the relay was given, and a field initializer cannot read
    /// another field.
    /// </summary>
    public AddressTests() => silent = new UdpProxy(relay.Port) { IsCut = true };

    public void Dispose()
    {
        silent.Dispose();
        relay.Dispose();
    }

    [Fact]
    public async Task The_relays_own_port_answers_pings()
    {
        Assert.InRange(await new RelayPing("127.0.0.1", relay.Port, TimeProvider.System).MeasureAsync(), 0, 1999);
        // A negative result means that no answer came.
        Assert.True(await new RelayPing("127.0.0.1", silent.Port, TimeProvider.System).MeasureAsync() < 0);
    }

    [Fact]
    public async Task A_lost_ping_does_not_mean_that_nobody_is_there()
    {
        // Not awaited yet, so that the first ping is lost while the line is cut. The measurement
        // succeeds only if another follows after the 200 ms.
        Task<int> measuring = new RelayPing("127.0.0.1", silent.Port, TimeProvider.System).MeasureAsync();
        await Task.Delay(200);
        silent.IsCut = false;
        Assert.InRange(await measuring, 0, 1999);
    }

    [Fact]
    public void Nobody_there_ends_with_a_failure()
    {
        using var client = new RelayClient(new UdpTransport(TimeProvider.System), TimeProvider.System, NullLogger.Instance);
        var heard = new List<RelayCallback>();
        client.Callback = (kind, _) => heard.Add(kind);
        client.Connect("127.0.0.1", silent.Port, "", "");
        // The client gets on only through Receive and Send, so the loop has to call them. The
        // limit of 20 seconds turns an endless attempt into a failed test.
        for (var clock = Stopwatch.StartNew(); client.ConnectionState != ConnectionState.Disconnected; Thread.Sleep(5))
        {
            Assert.True(clock.Elapsed.TotalSeconds < 20, "It still tries.");
            client.Receive();
            client.Send();
        }

        Assert.Equal([RelayCallback.ConnectFailed, RelayCallback.Disconnected], heard);
    }

    [Fact]
    public void A_taken_port_says_so()
    {
        // The relay of this test already holds the port.
        var error = Assert.Throws<RelayStartException>(() => new UdpRelay(new RelayServerOptions { Port = relay.Port, LoopbackOnly = true }, NullLogger.Instance));
        Assert.Contains($"{relay.Port}", error.Message, StringComparison.Ordinal);
    }
}
