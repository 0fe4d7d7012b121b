using System.Buffers.Binary;
using System.Diagnostics;
using System.Numerics;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Relay;

namespace Quorvane.Zandrove.App.Bench.Relay;

/// <summary>Hundreds of clients that each send what a soldier's state takes, and time what they get from the others.</summary>
sealed class LoadClients : IDisposable
{
    public const int RoomSize = 10;
    public const int StateBytes = 250;
    public const int StatesPerSecond = 15;

    const int Threads = 4;
    static readonly TimeSpan PollEvery = TimeSpan.FromMilliseconds(5);

    readonly Client[] clients;
    readonly Thread[] threads;
    volatile bool isStopping;
    volatile bool isSending;
    int sent;

    public LoadClients(int count, int port, bool throughRelay)
    {
        clients = new Client[count];
        for (int i = 0; i < count; i++)
            clients[i] = throughRelay ? new RelayUser(this, i, port) : new BareUser(this, port);
        threads = [.. Enumerable.Range(0, Threads).Select(part => new Thread(() => Work(part)) { IsBackground = true })];
        foreach (var thread in threads)
            thread.Start();
    }

    public LatencyRecord Latency { get; } = new();

    public int Sent => sent;

    public bool AreReady => Array.TrueForAll(clients, c => c.IsReady);

    /// <summary>States are sent while this is set.</summary>
    public bool IsSending
    {
        get => isSending;
        set => isSending = value;
    }

    public void Clear()
    {
        sent = 0;
        Latency.Clear();
    }

    public void Dispose()
    {
        isStopping = true;
        foreach (var thread in threads)
            thread.Join();
        foreach (var client in clients)
            client.Dispose();
    }

    void Work(int part)
    {
        while (!isStopping)
        {
            long began = Stopwatch.GetTimestamp();
            for (int i = part; i < clients.Length; i += Threads)
                clients[i].Step();
            var left = PollEvery - Stopwatch.GetElapsedTime(began);
            if (left > TimeSpan.Zero)
                Thread.Sleep(left);
        }
    }

    void Stamp(Span<byte> state)
    {
        BinaryPrimitives.WriteInt64LittleEndian(state, Stopwatch.GetTimestamp());
        Interlocked.Increment(ref sent);
    }

    void Read(ReadOnlySpan<byte> state) => Latency.Add(BinaryPrimitives.ReadInt64LittleEndian(state));

    abstract class Client : IDisposable
    {
        public abstract bool IsReady { get; }

        public abstract void Step();

        public abstract void Dispose();
    }

    sealed class RelayUser : Client, IObjectHost
    {
        readonly LoadClients load;
        readonly RelayClient client;
        readonly byte[] state = new byte[StateBytes];
        RelayObject? soldier;

        public RelayUser(LoadClients load, int number, int port)
        {
            this.load = load;
            client = new RelayClient(new UdpTransport(TimeProvider.System, hasThreads: false), TimeProvider.System, NullLogger.Instance)
            {
                UserId = $"load{number}",
                Objects = this,
                StreamRate = StatesPerSecond,
            };
            client.Callback = (kind, _) =>
            {
                if (kind == RelayCallback.ConnectedToMaster)
                    client.JoinOrCreateRoom($"load{number / RoomSize}", new RoomOptions(), TypedLobby.Default);
                else if (kind == RelayCallback.JoinedRoom)
                    soldier = client.Instantiate("soldier", Vector3.Zero, Quaternion.Identity);
            };
            client.Connect("127.0.0.1", port, "", "");
        }

        public override bool IsReady => client.AllObjects.Count == RoomSize;

        public override void Step()
        {
            soldier?.StreamEnabled = load.IsSending;
            client.Receive();
            client.Send();
        }

        public override void Dispose() => client.Dispose();

        public object? Take(RelayObject created) => this;

        public void Return(RelayObject destroyed)
        {
        }

        public bool Call(string method, object?[] arguments, MessageInfo info) => true;

        public bool WriteStream(RelayObject owned, out ReadOnlySpan<byte> update)
        {
            load.Stamp(state);
            update = state;
            return true;
        }

        public void ReadStream(RelayObject changed, ReadOnlySpan<byte> update, double time) => load.Read(update);
    }

    sealed class BareUser : Client, ITransportListener
    {
        readonly LoadClients load;
        readonly UdpTransport transport = new(TimeProvider.System, hasThreads: false);

        // The relay's own header in front of each state.
        readonly byte[] message = new byte[StateBytes + 13];
        long sentAt;
        bool isReady;

        public BareUser(LoadClients load, int port)
        {
            this.load = load;
            transport.Connect("127.0.0.1", port);
        }

        public override bool IsReady => isReady;

        public override void Step()
        {
            transport.Poll(this);
            if (load.IsSending && Stopwatch.GetElapsedTime(sentAt).TotalSeconds > 1.0 / StatesPerSecond)
            {
                sentAt = sentAt == 0 ? Stopwatch.GetTimestamp() : sentAt + Stopwatch.Frequency / StatesPerSecond;
                load.Stamp(message);
                transport.Send(message, reliable: false);
            }

            transport.Flush();
        }

        public override void Dispose() => transport.Dispose();

        public void OnConnected() => isReady = true;

        public void OnDisconnected(DisconnectCause cause) => isReady = false;

        public void OnMessage(ReadOnlySpan<byte> message, bool reliable, long arrivedAt) => load.Read(message);
    }
}
