using System.Diagnostics.CodeAnalysis;
using Microsoft.Extensions.Logging;
using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>
/// A relay without sockets or threads, for tests and simulated matches. The rules and the encoder are the real ones. Time is the clock that it
/// is given, and the same seed repeats a run exactly.
/// </summary>
public sealed class MemoryRelay
{
    const double TickSeconds = 0.1;

    readonly RelayServerOptions options;
    readonly ILogger logger;
    readonly TimeProvider time;
    readonly LineQuality quality;
    readonly Random random;
    readonly List<MemoryLine.Connection> connections = [];
    readonly long startedAt;
    double nextTick;

    public MemoryRelay(RelayServerOptions options, TimeProvider time, int seed, LineQuality quality, ILogger logger)
    {
        this.options = options;
        this.logger = logger;
        this.time = time;
        this.quality = quality;
        random = new Random(seed);
        startedAt = time.GetTimestamp();
        Begin();
    }

    public RoomServer Rules { get; private set; }

    internal double Now => time.GetElapsedTime(startedAt).TotalSeconds;

    /// <summary>A line for one client, who connects to any address.</summary>
    public MemoryLine CreateLine() => new(this, random.Next(), quality);

    /// <summary>Hands the relay everything that has arrived, in the order of its arrival. To be called once a frame.</summary>
    public void Step()
    {
        double now = Now;
        while (FindFirstDue() is { } connection && connection.ToServer.TryTake(now, out var packet))
        {
            Receive(connection, packet);
            MemoryPipe.Release(packet);
        }

        for (int i = connections.Count - 1; i >= 0; i--)
        {
            if (!connections[i].IsGone(now) && connections[i].ClosedByServer == null)
                continue;
            if (connections[i].Session is { } session)
                Rules.Disconnected(session);
            connections.RemoveAt(i);
        }

        if (now < nextTick)
            return;
        nextTick = now + TickSeconds;
        Rules.Tick();
    }

    /// <summary>As if its program had ended and another one served in its place: all lines are closed, and there is no room any more.</summary>
    public void Restart()
    {
        foreach (var connection in connections)
            connection.Close(DisconnectCause.DisconnectByServerLogic);
        connections.Clear();
        Begin();
    }

    internal void Add(MemoryLine.Connection connection) => connections.Add(connection);

    internal long TimestampOf(double seconds) => startedAt + (long)(seconds * time.TimestampFrequency);

    MemoryLine.Connection? FindFirstDue()
    {
        MemoryLine.Connection? first = null;
        foreach (var connection in connections)
        {
            if (connection.ClosedByServer == null && (first == null || connection.ToServer.NextDue < first.ToServer.NextDue))
                first = connection;
        }

        return first;
    }

    void Receive(MemoryLine.Connection connection, MemoryPipe.Packet packet)
    {
        if (connection.Session is { } session)
        {
            Rules.Receive(session, packet.Message, packet.IsReliable);
        }
        else if (packet.Length == 0)
        {
            connection.Session = Rules.Connect(connection);
            connection.Send([], reliable: true);
        }
    }

    [MemberNotNull(nameof(Rules))]
    void Begin() => Rules = new RoomServer(options, time, NewSecret, logger);

    byte[] NewSecret(int length)
    {
        byte[] secret = new byte[length];
        random.NextBytes(secret);
        return secret;
    }
}
