using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>Both ends of one client's line to a <see cref="MemoryRelay"/>. It can be cut and mended.</summary>
public sealed class MemoryLine : ITransport
{
    /// <summary>How long either end waits for a silent line.</summary>
    const double TimeoutSeconds = 5;

    readonly MemoryRelay relay;
    readonly Random random;
    readonly LineQuality quality;
    Connection? current;
    double cutAt;

    internal MemoryLine(MemoryRelay relay, int seed, LineQuality quality)
    {
        this.relay = relay;
        random = new Random(seed);
        this.quality = quality;
    }

    public bool IsCut { get; private set; }

    /// <summary>From now on nothing comes through. After a few seconds both ends notice.</summary>
    public void Cut()
    {
        if (IsCut)
            return;
        IsCut = true;
        cutAt = relay.Now;
        current?.ForEachPipe(p => p.Cut());
    }

    public void Mend()
    {
        if (!IsCut)
            return;
        IsCut = false;
        current?.ForEachPipe(p => p.Mend(relay.Now));
    }

    public void Connect(string address, int port)
    {
        Disconnect();
        current = new Connection(this, relay.Now);
        relay.Add(current);
        if (IsCut)
            current.ForEachPipe(p => p.Cut());
        current.ToServer.Send([], isReliable: true, relay.Now);
    }

    public void Send(ReadOnlySpan<byte> message, bool reliable)
    {
        if (!reliable && message.Length > Limits.DatagramBytes)
            throw new ArgumentException($"{message.Length} bytes do not fit into a datagram.");
        current?.ToServer.Send(message, reliable, relay.Now);
    }

    public void Flush()
    {
    }

    public void Poll(ITransportListener listener)
    {
        while (current is { } connection)
        {
            if (connection.ClosedByServer is { } cause && connection.ClosedAt <= relay.Now && !IsCut)
                End(listener, cause);
            else if (IsCut && relay.Now - Math.Max(cutAt, connection.OpenedAt) > TimeoutSeconds)
                End(listener, connection.IsOpen ? DisconnectCause.DisconnectByClientTimeout : DisconnectCause.ExceptionOnConnect);
            else if (connection.ToClient.TryTake(relay.Now, out var packet))
                Deliver(connection, packet, listener);
            else
                return;
        }
    }

    /// <summary>What was sent before still arrives: a goodbye would be lost with its first copy.</summary>
    public void Disconnect()
    {
        if (current == null)
            return;
        current.ClientLeftAt = Math.Max(relay.Now + quality.MaxDelaySeconds, current.ToServer.LastReliableDue);
        current = null;
    }

    /// <summary>The client is gone without a word: the relay notices only after a while.</summary>
    public void Crash()
    {
        current?.ForEachPipe(p => p.Cut());
        if (current != null)
            current.ClientLeftAt = relay.Now + TimeoutSeconds;
        current = null;
    }

    public void Dispose() => Disconnect();

    void End(ITransportListener listener, DisconnectCause cause)
    {
        if (current != null)
            current.ClientLeftAt = relay.Now;
        current = null;
        listener.OnDisconnected(cause);
    }

    void Deliver(Connection connection, MemoryPipe.Packet packet, ITransportListener listener)
    {
        if (packet.Length == 0)
        {
            connection.IsOpen = true;
            listener.OnConnected();
        }
        else
        {
            listener.OnMessage(packet.Message, packet.IsReliable, relay.TimestampOf(packet.Due));
        }

        MemoryPipe.Release(packet);
    }

    /// <summary>An empty message opens the connection; the relay's empty answer confirms it.</summary>
    internal sealed class Connection(MemoryLine line, double openedAt) : IClientLink
    {
        public MemoryPipe ToServer { get; } = new(new Random(line.random.Next()), line.quality);

        public MemoryPipe ToClient { get; } = new(new Random(line.random.Next()), line.quality);

        public double OpenedAt { get; } = openedAt;

        public bool IsOpen { get; set; }

        public Session? Session { get; set; }

        /// <summary>When the relay notices that the client has gone.</summary>
        public double ClientLeftAt { get; set; } = double.PositiveInfinity;

        public DisconnectCause? ClosedByServer { get; private set; }

        public double ClosedAt { get; private set; }

        public int Backlog => ToClient.Backlog;

        /// <summary>The relay has not heard of the client for too long, or has heard that it went.</summary>
        public bool IsGone(double now) => now >= ClientLeftAt || (line.current == this && line.IsCut && now - Math.Max(line.cutAt, OpenedAt) > TimeoutSeconds);

        public void ForEachPipe(Action<MemoryPipe> action)
        {
            action(ToServer);
            action(ToClient);
        }

        public void Send(ReadOnlySpan<byte> message, bool reliable) => ToClient.Send(message, reliable, line.relay.Now);

        public void Close(DisconnectCause cause)
        {
            ClosedByServer = cause;
            ClosedAt = line.relay.Now + line.quality.MaxDelaySeconds;
        }
    }
}
