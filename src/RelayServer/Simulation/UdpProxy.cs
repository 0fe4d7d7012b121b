/*
 * Passes datagrams between clients and a server on the loopback address, with loss and random
 * delay. Each client end point gets its own socket towards the server, so the server sees separate
 * peers, and the socket on which an answer arrives tells whose it is. On one worker thread, Work
 * reads the sockets, Pass drops a datagram or queues it with a due time, and Work sends what is
 * due.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Quorvane.RelayServer.Simulation;

/// <summary>Stands between clients and a relay on real sockets: delays, loses, and can be cut.</summary>
public sealed class UdpProxy : IDisposable
{
    readonly EndPoint server;
    readonly LineQuality quality;
    readonly Socket front;
    readonly Dictionary<EndPoint, Socket> backs = [];
    /// <summary>
    /// Ordered by due time, so datagrams with different delays can overtake one another.
    /// </summary>
    readonly PriorityQueue<(Socket From, EndPoint To, byte[] Data), long> delayed = new();
    readonly Random random = new(1);
    readonly byte[] buffer = new byte[65536];
    readonly Thread worker;
    volatile bool isStopping;

    /// <param name="port">For the clients; 0 takes any free one.</param>
    /// <param name="loopbackOnly">Only clients on this machine reach it.</param>
    /// <exception cref="RelayStartException">The port is taken.</exception>
    public UdpProxy(int serverPort, LineQuality? quality = null, int port = 0, bool loopbackOnly = true)
    {
        try
        {
            front = Open(loopbackOnly ? IPAddress.Loopback : IPAddress.Any, port);
        }
        catch (SocketException)
        {
            throw new RelayStartException($"The relay cannot open UDP port {port}. Another program uses it; choose another port or end that program.");
        }

        this.quality = quality ?? new LineQuality(0.02, 0.04, 0.05);
        server = new IPEndPoint(IPAddress.Loopback, serverPort);
        worker = new Thread(Work) { IsBackground = true };
        worker.Start();
    }

    public int Port => ((IPEndPoint)front.LocalEndPoint!).Port;

    public bool IsCut { get; set; }

    /// <summary>How many sockets of clients have sent something.</summary>
    public int Sockets => backs.Count;

    public void Dispose()
    {
        isStopping = true;
        // The sockets are closed only after the worker has ended, as it would otherwise use closed
        // ones. Datagrams still in delayed are dropped.
        worker.Join();
        front.Dispose();
        foreach (var back in backs.Values)
            back.Dispose();
    }

    static Socket Open(IPAddress address, int port)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(address, port));
        return socket;
    }

    void Work()
    {
        while (!isStopping)
        {
            while (front.Available > 0)
            {
                EndPoint client = new IPEndPoint(IPAddress.Any, 0);
                int length = front.ReceiveFrom(buffer, ref client);
                // Sockets are added in this loop only, so the dictionary does not change while the
                // next loop walks through it.
                if (!backs.TryGetValue(client, out var back))
                    backs.Add(client, back = Open(IPAddress.Loopback, 0));
                Pass(back, server, length);
            }

            foreach (var (client, back) in backs)
            {
                while (back.Available > 0)
                    Pass(front, client, back.Receive(buffer));
            }

            while (delayed.TryPeek(out var packet, out long due) && due <= Stopwatch.GetTimestamp())
            {
                delayed.Dequeue();
                packet.From.SendTo(packet.Data, packet.To);
            }

            Thread.Sleep(1);
        }
    }

    void Pass(Socket from, EndPoint to, int length)
    {
        // A cut drops what comes in from now on; what is already in delayed still goes out.
        if (IsCut || random.NextDouble() < quality.Loss)
            return;
        double seconds = quality.MinDelaySeconds + random.NextDouble() * (quality.MaxDelaySeconds - quality.MinDelaySeconds);
        // The range makes a copy, since the next receive overwrites buffer. With delays of 0.02 to
        // 0.04 s and a draw of 0.5, the datagram is due after 0.03 s.
        delayed.Enqueue((from, to, buffer[..length]), Stopwatch.GetTimestamp() + (long)(seconds * Stopwatch.Frequency));
    }
}
