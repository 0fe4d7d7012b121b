/*
 * Records a session of real clients on a relay in memory, then feeds damaged copies of the sent
 * messages to a relay and of the received ones to a client. Run attacks the client only if the
 * relay has passed. Simulated time moves only when this code advances it; real time serves to
 * measure how long the relay takes over a message. The random choices stem from one seed. Each
 * attack returns a text about the first failure or null, and an exception is not caught here but
 * reaches the caller of Run.
 */
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Relay;

namespace Quorvane.RelayServer.Simulation;

/// <summary>
/// Throws damaged copies of real messages at a relay and at a client, and readable nonsense at the relay. Neither may throw, no message may keep
/// the relay busy, and a bystander in the same room must not notice.
/// </summary>
public static class MessageFuzz
{
    const int ChecksEvery = 1000;
    const int FullBatchEvery = 400;
    /// <summary>
    /// A batch is filled until it has at least this length, so its last message may reach beyond.
    /// </summary>
    const int FullBatchBytes = 60 * 1024;

    /// <summary>Everybody else waits as long.</summary>
    const double LongestMilliseconds = 50;

    /// <summary>A collection of garbage may fall into one try, but not into each.</summary>
    const int TriesOfSlowMessage = 5;

    /// <summary>Where Linux tells a thread's own time on a processor. On a busy machine, the clock says nothing about a message.</summary>
    const string OwnTimeFile = "/proc/thread-self/schedstat";

    /// <returns>What went wrong, or none.</returns>
    public static string? Run(int seed, int messages)
    {
        var random = new Random(seed);
        var (sent, received) = RecordSession(random.Next());
        return AttackRelay(random, sent, messages / 2) ?? AttackClient(random, received, messages / 2);
    }

    static string? AttackRelay(Random random, Recording sent, int messages)
    {
        var time = new SteppedTime();
        var relay = new MemoryRelay(new RelayServerOptions(), time, random.Next(), LineQuality.Perfect, NullLogger.Instance);
        // The bystander has to enter before the first attacker does, because the check below
        // demands that it is the master.
        var bystander = Enter(relay, time, relay.CreateLine(), "bystander");
        var target = bystander.InstantiateRoomObject("room", Vector3.Zero, Quaternion.Identity)!;
        var host = (CountingHost)bystander.Objects!;

        var attack = new Mutation(random, sent.Messages);
        var nonsense = new HostileMessages(random, "room", honest: 1);
        var single = new WireWriter();
        var batch = new WireWriter();
        Session? attacker = null;
        for (int i = 1; i <= messages; i++)
        {
            bool isReliable = true;
            // Of 400 messages, one is a full batch, 99 are single nonsense messages and 300 are
            // damaged copies. A size of 1 means a single message, since the batch is long enough
            // after the first.
            int nonsenseBytes = i % FullBatchEvery == 0 ? FullBatchBytes : i % 4 == 0 ? 1 : 0;
            var damaged = nonsenseBytes == 0 ? attack.Next(out isReliable) : default;
            // The seed is drawn once for all tries. They write the same nonsense, and their number
            // does not shift the random choices that follow.
            if (FindSlowness(damaged, isReliable, nonsenseBytes, random.Next()) is { } slow)
                return slow;
            // A thousand messages take two simulated seconds, during which the bystander does
            // nothing. That stays below the five seconds after which Session.IsAwake turns false,
            // which matters when either number is raised.
            time.Advance(TimeSpan.FromMilliseconds(2));
            if (i % ChecksEvery != 0)
                continue;

            // The bystander is the master, so nothing that the attacker may do reaches them.
            int before = host.OwnCalls;
            bystander.Call(target, "Check", CallKeeping.None);
            // The first round sends the call, the others give it time to come back. It must arrive
            // exactly once.
            for (int frame = 0; frame < 3; frame++)
                Step(relay, time, bystander);
            if (host.OwnCalls != before + 1 || !bystander.IsMasterClient)
                return $"after {i} damaged messages to the relay, the bystander's call did not come back ({bystander.ConnectionState})";
        }

        return null;

        // Something large goes first, so that what follows finds a full table.
        ReadOnlySpan<byte> WriteNonsense(int bytes, int seed)
        {
            nonsense.Repeat(seed);
            batch.Clear();
            // Two of the twelve kinds are requests, the others deeds. The kind comes from the seed
            // as well, so a repeated try gets the same one.
            int kind = new Random(seed).Next(HostileMessages.Deeds + 2);
            while (batch.Length < bytes)
            {
                single.Clear();
                if (kind >= HostileMessages.Deeds)
                    nonsense.WriteRequest(single);
                else
                    nonsense.WriteDeed(single, bytes > 1 && batch.Length == 0 ? 0 : kind);
                // Packs each message in the form in which Recording.Split and
                // HostileMessages.ReadAnswers take a batch apart.
                batch.Bytes(single.Written);
            }

            return batch.Written;
        }

        // A message passes as soon as one try stays below the limit and fails only after five slow
        // ones. If the first takes 80 ms by the clock and the second 3 ms of the thread's own
        // time, it passes.
        string? FindSlowness(ReadOnlySpan<byte> damaged, bool isReliable, int nonsenseBytes, int seed)
        {
            double milliseconds = 0;
            for (int tries = 0; tries < TriesOfSlowMessage; tries++)
            {
                // A second try needs a fresh allowance, or the flood guard makes it short.
                if (tries > 0)
                    relay.Rules.Disconnected(attacker!);
                // The relay may also have closed the session over an earlier message. Entering
                // again happens before the clock starts, so it isn't counted.
                if (attacker == null || attacker.IsClosed)
                    attacker = Attack();
                var message = nonsenseBytes == 0 ? damaged : WriteNonsense(nonsenseBytes, seed);
                long start = Stopwatch.GetTimestamp();
                double ownStart = tries == 0 ? 0 : ReadOwnMilliseconds();
                relay.Rules.Receive(attacker, message, isReliable);
                // The clock suffices for the first try: it also counts the time in which the
                // thread had to wait, so a quick result is proof enough.
                milliseconds = tries == 0 ? Stopwatch.GetElapsedTime(start).TotalMilliseconds : ReadOwnMilliseconds() - ownStart;
                if (milliseconds < LongestMilliseconds)
                    return null;
            }

            return $"{(nonsenseBytes == 0 ? "a damaged message" : "readable nonsense")} keeps the relay busy for {milliseconds:F0} ms";
        }

        // Replays the recorded way into the room. The answers go to the DeafLink, from which the
        // nonsense learns its actor number.
        Session Attack()
        {
            var session = relay.Rules.Connect(new DeafLink(nonsense));
            foreach (byte[] message in sent.Beginning)
                relay.Rules.Receive(session, message, reliable: true);
            return session;
        }
    }

    /// <summary>
    /// The first number in the file is the time spent running, in nanoseconds. Elsewhere the clock
    /// has to do; its starting point is arbitrary, so only the difference of two readings means
    /// something.
    /// </summary>
    static double ReadOwnMilliseconds() => File.Exists(OwnTimeFile)
        ? long.Parse(File.ReadAllText(OwnTimeFile).Split(' ')[0], CultureInfo.InvariantCulture) / 1e6
        : Stopwatch.GetElapsedTime(0).TotalMilliseconds;

    static string? AttackClient(Random random, Recording received, int messages)
    {
        var time = new SteppedTime();
        var attack = new Mutation(random, received.Messages);
        RelayClient? client = null;
        for (int i = 0; i < messages; i++)
        {
            // True for null too, so the first round builds the client in the same way as a later
            // one replaces a client that has lost its connection.
            if (client is not { IsConnected: true })
            {
                // The line does nothing, so this code plays its part and calls the listener
                // itself. The first recorded message comes before the request to join and the
                // others after it, as in Enter, which joins only once the client is connected.
                client = new RelayClient(new DeadLine(), time, NullLogger.Instance) { Objects = new CountingHost() };
                client.Connect("", 0, "", "");
                ((ITransportListener)client).OnConnected();
                ((ITransportListener)client).OnMessage(received.Beginning[0], true, 0);
                client.JoinOrCreateRoom("room", new RoomOptions(), TypedLobby.Default);
                foreach (byte[] message in received.Beginning.Skip(1))
                    ((ITransportListener)client).OnMessage(message, true, 0);
                // Without this test, the attack might only ever reach a client outside of any
                // room.
                if (!client.InRoom)
                    return "the client did not get into the room before the attack";
            }

            ((ITransportListener)client).OnMessage(attack.Next(out bool isReliable), isReliable, 0);
        }

        return null;
    }

    /// <summary>Two clients do everything that there is a message for.</summary>
    static (Recording Sent, Recording Received) RecordSession(int seed)
    {
        var time = new SteppedTime();
        var relay = new MemoryRelay(new RelayServerOptions(), time, seed, LineQuality.Perfect, NullLogger.Instance);
        var first = Enter(relay, time, relay.CreateLine(), "first");
        // Only the second client's line is recorded. The others are there so that it has something
        // to hear.
        var line = new RecordingLine(relay.CreateLine());
        var second = Enter(relay, time, line, "second");
        // Must be counted right after Enter: the reliable messages up to here are those that
        // Recording.Beginning replays.
        int sentAtFirst = line.Sent.Count(m => m.IsReliable);
        int receivedAtFirst = line.Received.Count(m => m.IsReliable);

        int[] numbers = [4, 5];
        foreach (var client in new[] { first, second })
        {
            var own = client.Instantiate("own", Vector3.One, Quaternion.Identity, [1, "two", 3.0])!;
            own.StreamEnabled = true;
            // The arguments are of many types, so that damaged copies reach the reading of each.
            client.Call(own, "Add", CallKeeping.WithObject, (byte)1, 2, 3f, numbers, "six", Vector3.One, client.LocalPlayer, new byte[7]);
            client.LocalPlayer.SetCustomProperties(new PropertyTable { ["a"] = 1, ["b"] = new PropertyTable { [2] = true } });
            client.SetInterestGroups([1], [2, 3]);
        }

        var third = Enter(relay, time, relay.CreateLine(), "third");
        first.Room!.SetCustomProperties(new PropertyTable { ["state"] = (byte)3 });
        first.Room.SetVisible(false);
        third.LeaveRoom();
        // Fifty steps are one simulated second, in which the queued messages go out and the
        // objects stream.
        for (int i = 0; i < 50; i++)
            Step(relay, time, first, second, third);
        first.RemoveKeptCalls(first.AllObjects[0]);
        second.Destroy(second.AllObjects[^1]);
        // The first client goes while the second still listens, so its departure is recorded too.
        first.Disconnect();
        for (int i = 0; i < 5; i++)
            Step(relay, time, first, second, third);
        second.LeaveRoom();
        Step(relay, time, second);
        return (new Recording(line.Sent, sentAtFirst), new Recording(line.Received, receivedAtFirst));
    }

    static RelayClient Enter(MemoryRelay relay, SteppedTime time, ITransport line, string name)
    {
        var client = new RelayClient(line, time, NullLogger.Instance) { UserId = name, PlayerName = name, Objects = new CountingHost() };
        client.Connect("", 0, "", "");
        while (!client.IsConnected)
            Step(relay, time, client);
        client.JoinOrCreateRoom("room", new RoomOptions { PlayerTimeToLiveMilliseconds = 0 }, TypedLobby.Default);
        while (!client.InRoom)
            Step(relay, time, client);
        return client;
    }

    /// <summary>
    /// The clients go before the relay, so the answer to what they send can be read in the next
    /// step at the earliest.
    /// </summary>
    static void Step(MemoryRelay relay, SteppedTime time, params ReadOnlySpan<RelayClient> clients)
    {
        foreach (var client in clients)
        {
            client.Receive();
            client.Send();
        }

        relay.Step();
        time.Advance(TimeSpan.FromMilliseconds(20));
    }

    /// <summary>The transport messages with which a client gets into the room, and all messages one by one.</summary>
    sealed class Recording(List<(byte[] Message, bool IsReliable)> messages, int beginning)
    {
        /// <summary>
        /// These stay whole batches, because they are handed to the relay or the client just as the
        /// transport delivered them.
        /// </summary>
        public byte[][] Beginning { get; } = [.. messages.Where(m => m.IsReliable).Take(beginning).Select(m => m.Message)];

        /// <summary>
        /// Reliable messages are batches and are taken apart; the others hold one message each and
        /// stay as they are.
        /// </summary>
        public byte[][] Messages { get; } = [.. messages.SelectMany(m => m.IsReliable ? Split(m.Message) : [m.Message])];

        static List<byte[]> Split(byte[] batch)
        {
            var single = new List<byte[]>();
            var reader = new WireReader(batch);
            // No message can be longer than its batch, so the batch's length serves as the limit.
            while (reader.Left > 0)
                single.Add(reader.Bytes(batch.Length).ToArray());
            return single;
        }
    }

    /// <summary>
    /// Plays the game for a client: it accepts each object and call, but counts only the calls that
    /// the client itself has sent.
    /// </summary>
    sealed class CountingHost : IObjectHost
    {
        public int OwnCalls { get; private set; }

        public object? Take(RelayObject created) => this;

        public void Return(RelayObject destroyed)
        {
        }

        public bool Call(string method, object?[] arguments, MessageInfo info)
        {
            if (info.Sender?.IsLocal == true)
                OwnCalls++;
            return true;
        }

        public bool WriteStream(RelayObject owned, out ReadOnlySpan<byte> update)
        {
            // There is always an update to send, so objects with streaming enabled yield stream
            // messages for the recording.
            update = new byte[1500];
            return true;
        }

        public void ReadStream(RelayObject changed, ReadOnlySpan<byte> update, double time)
        {
        }
    }

    /// <summary>Reads no more of the answers than an attack needs.</summary>
    sealed class DeafLink(HostileMessages attack) : IClientLink
    {
        /// <summary>
        /// Claims that nothing waits to be sent, so the attacker never looks like a slow reader.
        /// </summary>
        public int Backlog => 0;

        public void Send(ReadOnlySpan<byte> message, bool reliable)
        {
            // Only reliable messages are batches, which is what ReadAnswers expects.
            if (reliable)
                attack.ReadAnswers(message);
        }

        public void Close(DisconnectCause cause)
        {
        }
    }

    sealed class DeadLine : ITransport
    {
        public void Connect(string address, int port)
        {
        }

        public void Send(ReadOnlySpan<byte> message, bool reliable)
        {
        }

        public void Flush()
        {
        }

        public void Poll(ITransportListener listener)
        {
        }

        public void Disconnect()
        {
        }

        public void Dispose()
        {
        }
    }
}
