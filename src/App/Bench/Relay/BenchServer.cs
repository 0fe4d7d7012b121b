using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RelayServer;

namespace Quorvane.Zandrove.App.Bench.Relay;

/// <summary>
/// A server in a process of its own, so that its processor time and memory can be told from those of the clients. Its first line is its port;
/// each line that it reads is answered with what it has used so far.
/// </summary>
static class BenchServer
{
    public const int Cores = 4;

    public static readonly Command Command = new("bench-server", "bench-server relay|forwarder", "", Run);

    static Task<int> Run(Options options)
    {
        using var process = Process.GetCurrentProcess();
        if (OperatingSystem.IsLinux() || OperatingSystem.IsWindows())
            process.ProcessorAffinity = (1 << Math.Min(Cores, Environment.ProcessorCount)) - 1;

        using IDisposable server = options.Plain is ["forwarder"]
            ? new Forwarder()
            : new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
        Console.WriteLine(server is UdpRelay relay ? relay.Port : ((Forwarder)server).Port);
        while (Console.ReadLine() != null)
        {
            process.Refresh();
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{process.TotalProcessorTime.TotalMicroseconds} {GC.GetTotalAllocatedBytes()}"));
        }

        return Task.FromResult(0);
    }

    /// <summary>The least that any relay must do: whatever comes in goes to the nine others of the sender's ten.</summary>
    sealed class Forwarder : ILiteNetEventListener, IDisposable
    {
        readonly LiteNetManager manager;
        readonly LiteNetPeer?[] peers = new LiteNetPeer?[4096];

        public Forwarder()
        {
            manager = new LiteNetManager(this) { UnsyncedEvents = true, AutoRecycle = true, UpdateTime = 5, PacketPoolSize = 20_000 };
            manager.Start(IPAddress.Loopback, IPAddress.IPv6Loopback, 0);
        }

        public int Port => manager.LocalPort;

        public void Dispose() => manager.Stop();

        public void OnConnectionRequest(LiteConnectionRequest request) => request.Accept();

        public void OnPeerConnected(LiteNetPeer peer) => peers[peer.Id] = peer;

        public void OnPeerDisconnected(LiteNetPeer peer, DisconnectInfo disconnectInfo) => peers[peer.Id] = null;

        public void OnNetworkReceive(LiteNetPeer peer, NetPacketReader reader, DeliveryMethod deliveryMethod)
        {
            var message = reader.GetRemainingBytesSpan();
            int first = peer.Id - peer.Id % LoadClients.RoomSize;
            for (int i = first; i < first + LoadClients.RoomSize; i++)
            {
                if (i != peer.Id)
                    peers[i]?.Send(message, DeliveryMethod.Unreliable);
            }

            manager.TriggerUpdate();
        }

        public void OnNetworkError(IPEndPoint endPoint, SocketError socketError)
        {
        }

        public void OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType)
        {
        }

        public void OnNetworkLatencyUpdate(LiteNetPeer peer, int latency)
        {
        }
    }
}
