/*
 * Runs the UDP relay and its clients over loopback sockets in real time, to check a connection
 * that is lost and regained and a relay that is restarted on its port. Join puts a UdpProxy
 * between a client and the relay, so that one line can be cut without touching the others; Open
 * makes a client that the test connects itself. RunUntil then plays the game loop for the clients
 * it is given, and those left out get no frames. What Open and Join create is kept for Dispose,
 * which ends the relay last.
 */
using System.Diagnostics;
using System.Numerics;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RelayServer;
using Quorvane.RelayServer.Simulation;
using Xunit;

namespace Quorvane.Relay.Tests;

/// <summary>Real sockets, threads and time.</summary>
public sealed class UdpRelayTests : IDisposable
{
    /// <summary>
    /// With port 0 the system picks a free one, so tests can run side by side; relay.Port tells
    /// which.
    /// </summary>
    readonly UdpRelay relay = new(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
    readonly List<IDisposable> opened = [];

    public void Dispose()
    {
        foreach (var item in opened)
            item.Dispose();
        relay.Dispose();
    }

    [Fact]
    public void A_player_cut_off_for_ten_seconds_gets_the_place_back_and_a_late_joiner_sees_the_same_room()
    {
        var (first, _) = Join("first");
        var (lost, line) = Join("lost");
        var (third, _) = Join("third");
        RelayClient[] all = [first, lost, third];
        int number = lost.LocalPlayer.ActorNumber;
        foreach (var client in all)
        {
            var own = client.Instantiate("soldier", new Vector3(client.LocalPlayer.ActorNumber), Quaternion.Identity, [client.PlayerName])!;
            client.Call(own, "Hit", CallKeeping.WithObject, 7);
            client.LocalPlayer.SetCustomProperties(new PropertyTable { ["team"] = (byte)1, ["picture"] = new byte[8000] });
        }

        RunUntil(() => all.All(c => c.AllObjects.Count == 3), all);
        line.IsCut = true;
        var clock = Stopwatch.StartNew();

        // The third one loads a level meanwhile and has no frames; its connection stands all the same.
        RunUntil(() => clock.Elapsed.TotalSeconds >= 10, first, lost);
        Assert.Equal([false, true, false], first.Room!.Players.Select(p => p.IsInactive));
        // Made while the second player is cut off, so that client has to catch up on it after the
        // rejoin, and the late joiner gets it as a replay: "Hit(8) by 3, earlier".
        third.Call(third.FindObject(1001)!, "Hit", CallKeeping.WithObject, 8);

        line.IsCut = false;
        RunUntil(() => lost.InRoom, all);
        Assert.Equal(number, lost.LocalPlayer.ActorNumber);
        Assert.True(line.Sockets > 1, "A new connection over the old socket may never be answered.");

        var (late, _) = Join("late");
        all = [.. all, late];
        // Agreement alone would also hold if the clients had lost the same objects, so the count
        // is checked too. The late one creates none, hence still three.
        RunUntil(() => all.Select(Describe).Distinct().Count() == 1 && lost.AllObjects.Count == 3, all);
        Assert.Contains("+soldier 2001", ((RecordingHost)late.Objects!).Events);
        Assert.Contains("Hit(8) by 3, earlier", ((RecordingHost)late.Objects!).Events);
    }

    [Fact]
    public void A_relay_that_was_started_anew_sets_the_clock()
    {
        int port = relay.Port;
        var client = Open("client");
        client.Connect("127.0.0.1", port, "", "");
        RunUntil(() => client.IsConnected, client);
        client.JoinOrCreateRoom("room", new RoomOptions(), TypedLobby.Default);
        RunUntil(() => client.InRoom && client.ServerTime > 102, client);

        relay.Dispose();
        var sinceStart = Stopwatch.StartNew();
        // Takes the same port, so the client finds it by reconnecting. It does not know the old
        // room, which is why the wait is for a connection without one.
        using var another = new UdpRelay(new RelayServerOptions { Port = port, LoopbackOnly = true }, NullLogger.Instance);
        RunUntil(() => client.IsConnected && client.Room == null, client);
        // The stopwatch started before the new relay, whose clock begins near 100, so the time
        // cannot be much beyond 100 plus what has elapsed. One second is slack: after 0.5 s the
        // limit is 101.5.
        Assert.InRange(client.ServerTime, 100, 101 + sinceStart.Elapsed.TotalSeconds);   // the old one would be beyond 102 by now
    }

    RelayClient Open(string name)
    {
        var client = new RelayClient(new UdpTransport(TimeProvider.System), TimeProvider.System, NullLogger.Instance)
        {
            UserId = name,
            PlayerName = name,
            Objects = new RecordingHost(),
        };
        opened.Add(client);
        return client;
    }

    (RelayClient Client, UdpProxy Line) Join(string name)
    {
        var line = new UdpProxy(relay.Port);
        opened.Add(line);
        var client = Open(name);
        client.Connect("127.0.0.1", line.Port, "", "");
        RunUntil(() => client.IsConnected, client);
        client.JoinOrCreateRoom("room", new RoomOptions(), TypedLobby.Default);
        RunUntil(() => client.InRoom, client);
        return (client, line);
    }

    /// <summary>
    /// Frames of a game that goes back to its match when the connection is lost. All takes half a second; the limit leaves room for a
    /// machine that is busy with all other tests.
    /// </summary>
    static void RunUntil(Func<bool> condition, params RelayClient[] clients)
    {
        var clock = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(clock.Elapsed.TotalSeconds < 30,
                $"Not within 30 s: {string.Join("\n", clients.Select(c => $"{c.PlayerName} is {c.ConnectionState} and sees\n{(c.Room == null ? "" : Describe(c))}"))}");
            foreach (var client in clients)
            {
                // Brings a dropped client back without the test asking for it; both tests rely on
                // this.
                if (client.ConnectionState == ConnectionState.Disconnected)
                    client.ReconnectAndRejoin();
                client.Receive();
                client.Send();
            }

            Thread.Sleep(5);
        }
    }

    /// <summary>
    /// Sorts property keys and objects, since clients may hold them in different order, and the
    /// texts are compared as a whole. Of the properties it shows keys and not values.
    /// </summary>
    static string Describe(RelayClient client) => string.Join("\n",
        [.. client.Room!.Players.Select(p => $"{p} {string.Join(" ", p.CustomProperties.Keys.Cast<string>().Order())}"), .. client.AllObjects.OrderBy(o => o.ViewId)]);
}
