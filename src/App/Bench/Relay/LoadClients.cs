/*
 * Puts load on a relay or on a bare forwarder and measures how long messages take. A few threads
 * each step their own share of the clients about every 5 ms. A sender writes the current timestamp
 * into the first eight bytes of a message, and the receiving client reads it back into Latency,
 * which works because both are in one process. RelayUser sends states of one size, MatchPlayer
 * repeats recorded traffic, and BareUser uses the transport alone. A caller waits for AreReady,
 * sets IsSending, reads the figures and finally disposes.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.Numerics;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Relay;

namespace Quorvane.Zandrove.App.Bench.Relay;

/// <summary>Hundreds of clients that each send what a soldier's state takes, or what players of a match did, and time what they get from the others.</summary>
sealed class LoadClients : IDisposable
{
    /// <summary>
    /// Also the size of the groups that the forwarder sends to. The number of relay clients has to
    /// be a multiple of it, or the last room never fills and AreReady stays false.
    /// </summary>
    public const int RoomSize = 10;
    public const int StateBytes = 250;
    public const int StatesPerSecond = 15;

    /// <summary>The relay's own head in front of each state.</summary>
    const int StateHeadBytes = 13;

    /// <summary>Of a call beside what it carries: its target, its name, how it is kept.</summary>
    const int CallHeadBytes = 14;

    static readonly TimeSpan PollEvery = TimeSpan.FromMilliseconds(5);

    readonly Client[] clients;
    readonly Thread[] threads;
    readonly string rooms;
    /// <summary>
    /// Both flags are set by the caller and read by the worker threads, hence volatile.
    /// </summary>
    volatile bool isStopping;
    volatile bool isSending;
    int sent;

    /// <param name="traffic">What the players of each room send through the relay; without it, states of one size.</param>
    /// <param name="rooms">Begins the names of their rooms.</param>
    public LoadClients(int count, int port, bool throughRelay, MatchTraffic? traffic = null, string rooms = "load", int threads = 4)
    {
        // Set before the clients are made, because their constructors read it. The threads start
        // last, when the array is complete.
        this.rooms = rooms;
        clients = new Client[count];
        for (int i = 0; i < count; i++)
            clients[i] = !throughRelay ? new BareUser(this, port) : traffic == null ? new RelayUser(this, i, port) : new MatchPlayer(this, i, port, traffic);
        // With 4 threads, thread 1 steps clients 1, 5, 9 and so on. No client is stepped by two
        // threads, so clients need no locks for their own state.
        this.threads = [.. Enumerable.Range(0, threads).Select(part => new Thread(() => Work(part, threads)) { IsBackground = true })];
        foreach (var thread in this.threads)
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

    /// <summary>
    /// A message that was sent before this call and arrives after it is in Latency but not in Sent.
    /// </summary>
    public void Clear()
    {
        sent = 0;
        Latency.Clear();
    }

    public void Dispose()
    {
        // The threads are waited for first, so that no client is disposed in the middle of its
        // step.
        isStopping = true;
        foreach (var thread in threads)
            thread.Join();
        foreach (var client in clients)
            client.Dispose();
    }

    void Work(int part, int parts)
    {
        while (!isStopping)
        {
            long began = Stopwatch.GetTimestamp();
            for (int i = part; i < clients.Length; i += parts)
                clients[i].Step();
            // Only the rest of the 5 ms is slept: a round of 2 ms sleeps 3, and one that took
            // longer is followed at once by the next.
            var left = PollEvery - Stopwatch.GetElapsedTime(began);
            if (left > TimeSpan.Zero)
                Thread.Sleep(left);
        }
    }

    /// <summary>
    /// Needs at least eight bytes and throws on fewer, which is why the sizes in MatchPlayer are
    /// raised to sizeof(long).
    /// </summary>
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

    class RelayUser : Client, IObjectHost
    {
        readonly LoadClients load;
        readonly RelayClient client;
        /// <summary>
        /// One buffer for all states of this client; only the timestamp in it changes, and
        /// NextStateBytes decides how much of it is sent.
        /// </summary>
        readonly byte[] state = new byte[Limits.StreamBytes];
        RelayObject? soldier;

        public RelayUser(LoadClients load, int number, int port)
        {
            this.load = load;
            client = new RelayClient(new UdpTransport(TimeProvider.System, hasThreads: false), TimeProvider.System, NullLogger.Instance)
            {
                UserId = $"{load.rooms}{number}",
                Objects = this,
                StreamRate = StatesPerSecond,
            };
            // Joining has to wait for the connection, and the soldier for the room. Clients 0 to 9
            // meet in room 0, 10 to 19 in room 1.
            client.Callback = (kind, _) =>
            {
                if (kind == RelayCallback.ConnectedToMaster)
                    client.JoinOrCreateRoom($"{load.rooms}{number / RoomSize}", new RoomOptions(), TypedLobby.Default);
                else if (kind == RelayCallback.JoinedRoom)
                    soldier = client.Instantiate("soldier", Vector3.Zero, Quaternion.Identity);
            };
            client.Connect("127.0.0.1", port, "", "");
        }

        /// <summary>
        /// The client's own soldier and those of the nine others have arrived.
        /// </summary>
        public override bool IsReady => client.AllObjects.Count == RoomSize;

        protected virtual int NextStateBytes => StateBytes;

        public override void Step()
        {
            // Until the room is joined there is no soldier and nothing to switch. Calls are made
            // before Send, so that they can leave in the same step.
            soldier?.StreamEnabled = load.IsSending;
            if (load.IsSending)
                Call();
            client.Receive();
            client.Send();
        }

        public override void Dispose() => client.Dispose();

        public object? Take(RelayObject created) => this;

        public void Return(RelayObject destroyed)
        {
        }

        public bool Call(string method, object?[] arguments, MessageInfo info)
        {
            // Only calls from others are timed; one that comes back to its own sender would
            // distort the figure.
            if (info.Sender is { IsLocal: false })
                load.Read((byte[])arguments[0]!);
            return true;
        }

        public bool WriteStream(RelayObject owned, out ReadOnlySpan<byte> update)
        {
            // Stamped when the relay client asks for the state, so the wait for the next turn to
            // send isn't part of the latency. Returning true each time sends a state even though
            // little has changed.
            load.Stamp(state);
            update = state.AsSpan(0, NextStateBytes);
            return true;
        }

        public void ReadStream(RelayObject changed, ReadOnlySpan<byte> update, double time) => load.Read(update);

        /// <summary>Makes the calls that are due.</summary>
        protected virtual void Call()
        {
        }

        /// <summary>
        /// Needs the soldier, so sending may only begin once the client has joined its room.
        /// </summary>
        protected void Call(byte[] content)
        {
            load.Stamp(content);
            client.Call(soldier!, "Hit", CallKeeping.None, content);
        }
    }

    /// <summary>Sends again and again what a player of a match has sent.</summary>
    sealed class MatchPlayer : RelayUser
    {
        readonly double length;
        readonly double begins;
        readonly int[] states;
        readonly MatchTraffic.Message[] calls;
        int nextState;
        int nextCall;
        long startedAt;

        public MatchPlayer(LoadClients load, int number, int port, MatchTraffic traffic) : base(load, number, port)
        {
            length = traffic.Seconds;
            // Room 2, for example, begins 0.74 s into the match, and its ten players all do so.
            begins = number / RoomSize * 0.37 % length;   // not all matches are at the same moment
            var messages = traffic.Of(number % RoomSize);
            // The relay adds its head again, so it is taken off here: 113 recorded bytes become
            // 100, and 15 become 8, the least that holds a timestamp.
            states = [.. messages.Where(static m => !m.IsCall).Select(static m => Math.Max(m.Bytes - StateHeadBytes, sizeof(long)))];
            calls = [.. messages.Where(static m => m.IsCall)];
            // Skips the calls before the starting moment, or they would all be due at once. This
            // relies on the calls being in order of time.
            nextCall = calls.Count(m => m.Seconds < begins);
        }

        /// <summary>
        /// The sizes go round in recorded order, at the stream's rate and not at their recorded
        /// times. The traffic needs at least one state for each player.
        /// </summary>
        protected override int NextStateBytes => states[nextState++ % states.Length];

        protected override void Call()
        {
            // The match's clock starts with the first sending step and runs on while sending is
            // off, so calls that fell due meanwhile are made together afterwards.
            if (startedAt == 0)
                startedAt = Stopwatch.GetTimestamp();
            double now = begins + Stopwatch.GetElapsedTime(startedAt).TotalSeconds;
            // The whole rounds already made are added to the recorded time. With 40 calls in a
            // match of 60 s, call 85 is number 5 of the third round and due at 120 s plus its own
            // time. A player without calls makes none.
            while (calls.Length > 0 && (nextCall / calls.Length * length) + calls[nextCall % calls.Length].Seconds <= now)
                Call(new byte[Math.Max(calls[nextCall++ % calls.Length].Bytes - CallHeadBytes, sizeof(long))]);
        }
    }

    sealed class BareUser : Client, ITransportListener
    {
        readonly LoadClients load;
        readonly UdpTransport transport = new(TimeProvider.System, hasThreads: false);

        /// <summary>
        /// As long as a relay state with its head, 263 bytes, so that the forwarder and the relay
        /// carry the same load.
        /// </summary>
        readonly byte[] message = new byte[StateBytes + StateHeadBytes];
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
                // The first state goes out at once. After that the time moves on by exactly one
                // interval instead of to the present, so the delay of up to a polling round
                // doesn't add up and lower the rate.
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
