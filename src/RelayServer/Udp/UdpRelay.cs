/*
 * Runs the relay's rules on a UDP port through LiteNetLib. Events about peers and their messages
 * are only queued as an Arrival and wake the worker; Work takes them in order, and Handle passes
 * them to the rules and keeps the resulting session in the peer's Tag. Work also ticks the rules
 * and closes them when it ends. Dispose ends the worker before the manager, so the network still
 * runs while the rules close.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using LiteNetLib;
using Microsoft.Extensions.Logging;
using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>
/// A running relay on a UDP port. One thread works through everything that comes in, so the rules need no locks; what a batch caused is
/// sent when the batch is done.
/// </summary>
public sealed class UdpRelay : ILiteNetEventListener, IDisposable
{
    /// <summary>
    /// The smallest gap between two ticks and also the longest wait for an arrival, so ticks go on
    /// when nobody sends.
    /// </summary>
    const int TickMilliseconds = 100;

    /// <summary>
    /// After a round with many messages the next ones gather for a moment. Each round costs a look at every connection, and what leaves
    /// together shares datagrams. A relay with little to do answers at once.
    /// </summary>
    const int BusyRound = 10;
    const int GatherMilliseconds = 2;

    readonly RelayServerOptions options;
    readonly ILogger logger;
    readonly LiteNetManager manager;
    readonly RoomServer rules;
    readonly Thread worker;
    readonly ConcurrentQueue<Arrival> arrivals = new();
    readonly AutoResetEvent wake = new(false);
    /// <summary>
    /// Set to 1 by the first arrival of a burst, so that the others need not set the event; the
    /// worker puts it back to 0 when it finds the queue empty.
    /// </summary>
    int isAwake;
    volatile bool isStopping;

    /// <summary>Starts the relay.</summary>
    /// <exception cref="RelayStartException">The port is taken.</exception>
    public UdpRelay(RelayServerOptions options, ILogger logger)
    {
        this.options = options;
        this.logger = logger;
        rules = new RoomServer(options, TimeProvider.System, RandomNumberGenerator.GetBytes, logger);
        manager = UdpSettings.Apply(new LiteNetManager(this));
        manager.UnconnectedMessagesEnabled = true;
        manager.PacketPoolSize = 20_000;
        var any = options.LoopbackOnly ? IPAddress.Loopback : IPAddress.Any;
        var any6 = options.LoopbackOnly ? IPAddress.IPv6Loopback : IPAddress.IPv6Any;
        // Events can come before the worker runs; they wait in arrivals, which exists from the
        // start.
        if (!manager.Start(any, any6, options.Port))
            throw new RelayStartException($"The relay cannot open UDP port {options.Port}. Another program uses it; choose another port or end that program.");
        worker = new Thread(Work) { IsBackground = true, Name = "relay" };
        worker.Start();
        logger.LogInformation("The relay listens on UDP port {Port}.", Port);
    }

    public int Port => manager.LocalPort;

    public void Dispose()
    {
        if (isStopping)
            return;
        isStopping = true;
        // Ends the worker's wait at once. The event itself is disposed last, because arrivals can
        // still set it until the manager has stopped.
        wake.Set();
        worker.Join();
        manager.Stop(sendDisconnectMessages: true);
        wake.Dispose();
    }

    /// <summary>
    /// With 100 users allowed, 120 connections get in: 100, a tenth of that, and 10. With 5 it is
    /// 15, as the division drops the rest.
    /// </summary>
    void ILiteNetEventListener.OnConnectionRequest(LiteConnectionRequest request)
    {
        // A few more than users, so that those above the limit can be told.
        if (manager.ConnectedPeersCount < options.MaxUsers + options.MaxUsers / 10 + 10)
            request.Accept();
        else
            request.RejectForce();
    }

    void ILiteNetEventListener.OnPeerConnected(LiteNetPeer peer)
    {
        UdpSettings.Apply(peer);
        Add(new Arrival(peer, ArrivalKind.Connected, null, false));
    }

    void ILiteNetEventListener.OnPeerDisconnected(LiteNetPeer peer, DisconnectInfo disconnectInfo) =>
        Add(new Arrival(peer, ArrivalKind.Disconnected, null, false));

    /// <summary>
    /// The reader stays in use after this returns; Handle recycles it on the worker.
    /// </summary>
    void ILiteNetEventListener.OnNetworkReceive(LiteNetPeer peer, NetPacketReader reader, DeliveryMethod deliveryMethod) =>
        Add(new Arrival(peer, ArrivalKind.Message, reader, deliveryMethod == DeliveryMethod.ReliableOrdered));

    void ILiteNetEventListener.OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType)
    {
        // Answering with as many bytes as came, the port is of no use for multiplying somebody's flood.
        var message = reader.GetRemainingBytesSpan();
        if (message.Length == UdpSettings.PingBytes && message.StartsWith(UdpSettings.PingMark))
            manager.SendUnconnectedMessage(message, remoteEndPoint);
        // Recycled only after the answer, since message points into the reader's bytes.
        reader.Recycle();
    }

    void ILiteNetEventListener.OnNetworkError(IPEndPoint endPoint, SocketError socketError) =>
        logger.LogDebug("Network error {Error} of {EndPoint}.", socketError, endPoint);

    void ILiteNetEventListener.OnNetworkLatencyUpdate(LiteNetPeer peer, int latency)
    {
    }

    void Add(Arrival arrival)
    {
        // Queued before the signal, or the worker could wake, find nothing and wait again.
        arrivals.Enqueue(arrival);
        if (Interlocked.Exchange(ref isAwake, 1) == 0)
            wake.Set();
    }

    void Work()
    {
        long nextTick = 0;
        int handled = 0;
        while (!isStopping)
        {
            if (arrivals.IsEmpty)
            {
                // An arrival that was queued after the first look but before this reset found
                // isAwake at 1 and set nothing, so the queue is looked at again before waiting.
                Volatile.Write(ref isAwake, 0);
                if (arrivals.IsEmpty)
                    wake.WaitOne(TickMilliseconds);
            }

            // handled still counts the round before: 11 arrivals cause a pause, 10 do not.
            if (handled > BusyRound)
                Thread.Sleep(GatherMilliseconds);
            for (handled = 0; arrivals.TryDequeue(out var arrival); handled++)
                Handle(arrival);

            if (Environment.TickCount64 >= nextTick)
            {
                nextTick = Environment.TickCount64 + TickMilliseconds;
                rules.Tick();
            }

            // Has LiteNetLib send what the round caused now, without waiting for its next regular
            // update.
            if (handled > 0)
                manager.TriggerUpdate();
        }

        rules.Close();
    }

    void Handle(Arrival arrival)
    {
        try
        {
            switch (arrival.Kind)
            {
                case ArrivalKind.Connected:
                    // The queue keeps the order of events, so Tag is set before the peer's
                    // messages are handled. Arrivals of a peer without a session are passed over.
                    arrival.Peer.Tag = rules.Connect(new UdpLink(manager, arrival.Peer));
                    break;
                case ArrivalKind.Disconnected when arrival.Peer.Tag is Session session:
                    rules.Disconnected(session);
                    break;
                case ArrivalKind.Message when arrival.Peer.Tag is Session session:
                    rules.Receive(session, arrival.Reader!.GetRemainingBytesSpan(), arrival.IsReliable);
                    break;
            }
        }
        catch (Exception e)
        {
            // A failure costs this one peer the connection, and the worker goes on with the rest.
            logger.LogError(e, "The relay failed to handle something of {Peer}, who is cut off.", arrival.Peer);
            manager.DisconnectPeer(arrival.Peer);
        }
        finally
        {
            // The reader's bytes may be reused from here on, so the rules must not count on them
            // after Receive returns.
            arrival.Reader?.Recycle();
        }
    }

    enum ArrivalKind : byte
    {
        Message,
        Connected,
        Disconnected,
    }

    /// <summary>
    /// Reader is null except for messages, and only for them does IsReliable mean anything.
    /// </summary>
    readonly record struct Arrival(LiteNetPeer Peer, ArrivalKind Kind, NetPacketReader? Reader, bool IsReliable);
}
