using System.Buffers;
using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Quorvane.Relay;

/// <summary>
/// A line over UDP. Its threads confirm, send again and keep the connection alive whatever the game's own thread is busy with; what arrives is
/// stamped at once and waits for the next poll.
/// </summary>
public sealed class UdpTransport : ITransport, ILiteNetEventListener
{
    readonly TimeProvider time;
    readonly bool hasThreads;
    readonly ConcurrentQueue<Arrival> arrivals = new();

    LiteNetManager manager;
    LiteNetPeer? peer;
    int attempt;
    long lastUpdate;

    /// <param name="hasThreads">Without threads the connection lives only while it is polled: for hundreds of clients in one process.</param>
    public UdpTransport(TimeProvider time, bool hasThreads = true)
    {
        this.time = time;
        this.hasThreads = hasThreads;
        manager = CreateManager();
    }

    public void Connect(string address, int port)
    {
        Disconnect();
        if (manager.IsRunning)
            Renew();
        if (hasThreads)
            manager.Start();
        else
            manager.StartInManualMode(0);

        lastUpdate = time.GetTimestamp();
        if (IPAddress.TryParse(address, out var ip))
            peer = manager.Connect(new IPEndPoint(ip, port), []);
        else
            _ = ResolveAsync(address, port, ++attempt);
    }

    public void Send(ReadOnlySpan<byte> message, bool reliable) =>
        peer?.Send(message, reliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);

    public void Flush()
    {
        if (hasThreads)
            manager.TriggerUpdate();
        else
            Update();
    }

    public void Poll(ITransportListener listener)
    {
        if (!hasThreads && manager.IsRunning)
        {
            manager.PollEvents();
            Update();
        }

        while (arrivals.TryDequeue(out var arrival))
        {
            if (arrival.IsFrom(peer, attempt))
                Deliver(arrival, listener);
            if (arrival.Buffer != null)
                ArrayPool<byte>.Shared.Return(arrival.Buffer);
        }
    }

    public void Disconnect()
    {
        attempt++;
        if (peer != null)
            manager.DisconnectPeer(peer);
        peer = null;
    }

    /// <summary>The relay hears of it at once: the program may end before the threads do.</summary>
    public void Dispose()
    {
        Disconnect();
        Stop(manager);
    }

    void ILiteNetEventListener.OnPeerConnected(LiteNetPeer connected)
    {
        UdpSettings.Apply(connected);
        arrivals.Enqueue(new Arrival(connected, ArrivalKind.Connected));
    }

    void ILiteNetEventListener.OnPeerDisconnected(LiteNetPeer disconnected, DisconnectInfo info)
    {
        var cause = info.Reason switch
        {
            DisconnectReason.RemoteConnectionClose or DisconnectReason.ConnectionRejected => ReadCause(info.AdditionalData),
            DisconnectReason.Timeout => DisconnectCause.DisconnectByClientTimeout,
            DisconnectReason.ConnectionFailed or DisconnectReason.HostUnreachable or DisconnectReason.NetworkUnreachable or DisconnectReason.UnknownHost => DisconnectCause.ExceptionOnConnect,
            _ => DisconnectCause.Exception,
        };
        arrivals.Enqueue(new Arrival(disconnected, ArrivalKind.Disconnected) { Cause = cause });
    }

    void ILiteNetEventListener.OnNetworkReceive(LiteNetPeer sender, NetPacketReader reader, DeliveryMethod method)
    {
        var message = reader.GetRemainingBytesSpan();
        byte[] copy = ArrayPool<byte>.Shared.Rent(message.Length);
        message.CopyTo(copy);
        arrivals.Enqueue(new Arrival(sender, ArrivalKind.Message)
        {
            Buffer = copy,
            Length = message.Length,
            IsReliable = method == DeliveryMethod.ReliableOrdered,
            At = time.GetTimestamp(),
        });
    }

    void ILiteNetEventListener.OnConnectionRequest(LiteConnectionRequest request) => request.RejectForce();

    void ILiteNetEventListener.OnNetworkError(IPEndPoint endPoint, SocketError socketError)
    {
        // A datagram that could not be sent is one that was lost; a line that stays broken ends with a time-out.
    }

    void ILiteNetEventListener.OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType)
    {
    }

    void ILiteNetEventListener.OnNetworkLatencyUpdate(LiteNetPeer measured, int latency)
    {
    }

    async Task ResolveAsync(string host, int port, int forAttempt)
    {
        try
        {
            var found = await Dns.GetHostAddressesAsync(host, AddressFamily.InterNetwork).ConfigureAwait(false);
            arrivals.Enqueue(new Arrival(null, ArrivalKind.Resolved) { Attempt = forAttempt, EndPoint = new IPEndPoint(found[0], port) });
        }
        catch (Exception e) when (e is SocketException or ArgumentException or IndexOutOfRangeException)
        {
            arrivals.Enqueue(new Arrival(null, ArrivalKind.Disconnected) { Attempt = forAttempt, Cause = DisconnectCause.ExceptionOnConnect });
        }
    }

    void Deliver(Arrival arrival, ITransportListener listener)
    {
        switch (arrival.Kind)
        {
            case ArrivalKind.Resolved:
                peer = manager.Connect(arrival.EndPoint!, []);
                break;
            case ArrivalKind.Connected:
                listener.OnConnected();
                break;
            case ArrivalKind.Disconnected:
                peer = null;
                listener.OnDisconnected(arrival.Cause);
                break;
            default:
                listener.OnMessage(arrival.Buffer.AsSpan(0, arrival.Length), arrival.IsReliable, arrival.At);
                break;
        }
    }

    LiteNetManager CreateManager()
    {
        var created = UdpSettings.Apply(new LiteNetManager(this));
        created.AutoRecycle = true;
        return created;
    }

    /// <summary>
    /// Every connection gets a socket of its own. In one that had a connection to the same relay before, the library's own thread may take
    /// the new one for the old one that it is about to forget, and then no answer arrives, however often the client tries.
    /// </summary>
    void Renew()
    {
        Stop(manager);
        manager = CreateManager();
    }

    /// <summary>Its threads take up to 50 ms to end, and it waits for them: the menu stood still for each bot of the last match.</summary>
    void Stop(LiteNetManager old)
    {
        if (hasThreads)
            _ = Task.Run(old.Stop);
        else
            old.Stop();
    }

    void Update()
    {
        long now = time.GetTimestamp();
        manager.ManualUpdate((float)time.GetElapsedTime(lastUpdate, now).TotalMilliseconds);
        lastUpdate = now;
    }

    static DisconnectCause ReadCause(NetPacketReader? data) =>
        data is { AvailableBytes: 4 } ? (DisconnectCause)BinaryPrimitives.ReadInt32LittleEndian(data.GetRemainingBytesSpan()) : DisconnectCause.DisconnectByServerLogic;

    enum ArrivalKind : byte
    {
        Message,
        Connected,
        Disconnected,
        Resolved,
    }

    readonly record struct Arrival(LiteNetPeer? Peer, ArrivalKind Kind)
    {
        public byte[]? Buffer { get; init; }

        public int Length { get; init; }

        public bool IsReliable { get; init; }

        public long At { get; init; }

        public DisconnectCause Cause { get; init; }

        public int Attempt { get; init; }

        public IPEndPoint? EndPoint { get; init; }

        /// <summary>What still comes in of an earlier connection is of no interest.</summary>
        public bool IsFrom(LiteNetPeer? current, int attempt) => Peer == null ? Attempt == attempt : Peer == current;
    }
}
