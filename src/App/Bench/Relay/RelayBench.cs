/*
 * Puts a UDP relay through four measurements and writes their figures into a FigureReport: two
 * clients taking turns, ten players on lossy lines, a thousand clients under steady load, and
 * whole matches added until one timed match slows down. The first two run the relay inside this
 * process. The last two start this program again as a child, so that processor time and
 * allocations can be read for the server alone. The child prints its port first, then answers each
 * line "use" with two numbers, and is ended by closing its input.
 */
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.RelayServer.Simulation;
using Quorvane.Zandrove.App.Simulations.Attack.Relay;

namespace Quorvane.Zandrove.App.Bench.Relay;

/// <summary>What the relay costs beside a program that only forwards, and how long players wait for each other.</summary>
static class RelayBench
{
    const int Clients = 1000;
    /// <summary>
    /// Length of the counted part of a load run and of the longer play on bad lines; warm-up comes
    /// on top.
    /// </summary>
    const double Seconds = 8;

    /// <summary>What a relay may add to the line before players notice it, in ms.</summary>
    const double MostDelay = 5;

    /// <summary>
    /// The step in which load is added, and so the resolution of the result: the reported number of
    /// players is a multiple of 250.
    /// </summary>
    const int PlayersAtOnce = 250;

    /// <summary>More than the test clients of one process can play.</summary>
    const int MostPlayers = 2500;

    public static async Task Measure(FigureReport report)
    {
        report.NoteLoadOfMachine();
        MeasureIdle(report);
        await MeasureBadLines(report);
        var relay = await MeasureLoad(throughRelay: true);
        var forwarder = await MeasureLoad(throughRelay: false);

        report.AtMost($"{Clients} clients: state to callback, p99", relay.P99, "ms", 25);
        report.AtMost("states lost", relay.LostPercent, "%", 0);
        // Both runs share one machine, so their ratio can have a goal where the bare microseconds
        // are only noted. With 6 µs for the relay and 5 µs for the forwarder it is 1.2, within
        // 1.5.
        report.AtMost("processor time beside a bare forwarder", relay.MicrosecondsEach / forwarder.MicrosecondsEach, "times", 1.5);
        report.AtMost("allocated for each forwarded state", relay.BytesEach, "bytes", 10);
        report.Note("state to callback, median", relay.Median, "ms");
        report.Note("processor time for each forwarded state", relay.MicrosecondsEach, "µs");
        report.Note("bare forwarder: p99", forwarder.P99, "ms");
        report.Note("bare forwarder: lost", forwarder.LostPercent, "%");
        report.Note("bare forwarder: processor time for each", forwarder.MicrosecondsEach, "µs");
        report.Note("bare forwarder: allocated for each", forwarder.BytesEach, "bytes");
        await MeasureMatches(report);
    }

    /// <summary>
    /// Whole matches, more and more of them, until the players of one match wait noticeably longer for each other than they did alone. Only
    /// they are timed: hundreds of test clients in one process keep each other waiting.
    /// </summary>
    static async Task MeasureMatches(FigureReport report)
    {
        MatchTraffic traffic = MatchTraffic.Load();
        using Process server = StartServer("relay", out int port);
        var others = new List<LoadClients>();
        try
        {
            // The timed match has its own LoadClients with one thread, so its latencies stay apart
            // from those of the others.
            using var match = new LoadClients(LoadClients.RoomSize, port, throughRelay: true, traffic, "timed", threads: 1);
            var (alone, _) = await TimeMatch();
            // Both results hold the last step that passed. If the match alone takes 2 ms, the
            // limit is 7 ms: with 3 ms beside 250 others, 6 ms beside 500 and 9 ms beside 750, the
            // loop ends with 500 players. If the first step already fails, both stay 0.
            int players = 0;
            double playersOfOneCore = 0;
            while (players < MostPlayers)
            {
                // The count is read before the new group is added, so the names begin with
                // others0-, others1- and so on. Earlier groups go on sending, which is how the
                // load adds up.
                others.Add(new LoadClients(PlayersAtOnce, port, throughRelay: true, traffic, $"others{others.Count}-", threads: 1) { IsSending = true });
                await BeReady(others[^1]);
                var (delay, cores) = await TimeMatch();
                report.Note($"a match beside {players + PlayersAtOnce} others: p99", delay, "ms");
                if (delay > alone + MostDelay)
                    break;
                players += PlayersAtOnce;
                // The ten timed players are left out of the count. 500 players at a quarter of a
                // core give 2000 for each core.
                playersOfOneCore = players / cores;
            }

            report.Note("a match alone: p99", alone, "ms");
            report.AtLeast($"players without {MostDelay} ms more delay", players, "players", 1000);
            report.AtLeast("players for each core that the relay needs for them", playersOfOneCore, "players", 1000);

            // Gives the 99th percentile of the timed match over about four seconds, and how many
            // cores the server kept busy meanwhile: 2,000,000 µs of processor time in 4,000,000 µs
            // of real time are 0.5.
            async Task<(double Delay, double Cores)> TimeMatch()
            {
                const double Length = 4;
                await BeReady(match);
                match.IsSending = true;
                await Task.Delay(1000);
                // Cleared only after a second of sending, so that the start doesn't count.
                match.Clear();
                var (before, _) = await ReadUse(server);
                long began = Stopwatch.GetTimestamp();
                await Task.Delay(TimeSpan.FromSeconds(Length));
                var (after, _) = await ReadUse(server);
                return (match.Latency.Percentile(0.99), (after - before) / Stopwatch.GetElapsedTime(began).TotalMicroseconds);
            }
        }
        finally
        {
            // The timed match is already disposed here, because its using ends with the try block.
            // The other clients go next, and the server they talk to last.
            foreach (LoadClients clients in others)
                clients.Dispose();
            End(server);
        }
    }

    /// <summary>Two players alone on a relay: one calls, the other waits for it.</summary>
    static void MeasureIdle(FigureReport report)
    {
        // Port 0 lets the system pick a free port, which is then read from the relay.
        using var relay = new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
        var waiting = new Waiting();
        // The caller gets a Waiting of its own, so that only what reaches the other client can set
        // the flag the loop watches.
        using var caller = Join(relay.Port, "caller", new Waiting());
        using var called = Join(relay.Port, "called", waiting);
        var target = caller.Instantiate("soldier", Vector3.Zero, Quaternion.Identity)!;
        // The calls are made on this object, so the other client has to know it before the first
        // one.
        Run(() => called.AllObjects.Count == 1, caller, called);

        var latency = new LatencyRecord();
        for (int i = 0; i < 500; i++)
        {
            long began = Stopwatch.GetTimestamp();
            // Reset before the call goes out; otherwise the flag of the round before would end the
            // wait at once.
            waiting.HasCome = false;
            caller.Call(target, "Hit", CallKeeping.None, i);
            caller.Send();
            // Polls without sleeping, since a sleep of a millisecond or more would be as long as
            // the goal itself.
            while (!waiting.HasCome)
                called.Receive();
            latency.Add(began);
            // The remaining halves of the exchange come after the time is taken and so don't
            // count.
            caller.Receive();
            called.Send();
            Thread.Sleep(2);
        }

        report.AtMost("client to client when idle, median", latency.Percentile(0.5), "ms", 1);
    }

    /// <summary>Ten players of a match, each behind a line that loses every twentieth datagram.</summary>
    static async Task MeasureBadLines(FigureReport report)
    {
        using var relay = new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
        // Each player gets a proxy with a port of its own in front of the one relay. The delays of
        // 15 to 25 ms have the mean of 20 ms that the report names.
        UdpProxy[] lines = [.. Enumerable.Range(0, HonestPlayers.Count).Select(_ => new UdpProxy(relay.Port, new LineQuality(0.015, 0.025, 0.05)))];
        // The block disposes the players before their lines; the relay, declared outside, goes
        // last.
        using (var players = new HonestPlayers(number => lines[number].Port, _ => ""))
        {
            for (var clock = Stopwatch.StartNew(); !players.AreReady; await Task.Delay(50))
            {
                if (clock.Elapsed.TotalSeconds > 20)
                    throw new TimeoutException($"The players did not get into their room within 20 s. {players.Problem}");
            }

            await players.PlayAsync(TimeSpan.FromSeconds(2));
            await players.PlayAsync(TimeSpan.FromSeconds(Seconds));
            if (players.Problem != null)
                throw new InvalidOperationException($"On bad lines, {players.Problem}.");
            report.AtMost("bad lines (20 ms, 5 % lost): call to callback, p99", players.Latency.Percentile(0.99), "ms", 250);
            report.Note("bad lines: call to callback, median", players.Latency.Percentile(0.5), "ms");
        }

        foreach (var line in lines)
            line.Dispose();
    }

    /// <summary>
    /// Runs the same load against either kind of server and returns comparable figures. Use is read
    /// twice, around the counted sending, and the difference is divided by the states that arrived,
    /// not by those sent.
    /// </summary>
    static async Task<Result> MeasureLoad(bool throughRelay)
    {
        using Process server = StartServer(throughRelay ? "relay" : "forwarder", out int port);
        try
        {
            using var clients = new LoadClients(Clients, port, throughRelay);
            await BeReady(clients);

            // The first states find cold code.
            clients.IsSending = true;
            await Task.Delay(3000);
            clients.IsSending = false;
            // Lets states still under way arrive before the figures are cleared. Otherwise they
            // would count as arrived without counting as sent, and hide losses.
            await Task.Delay(500);
            clients.Clear();
            var (timeBefore, bytesBefore) = await ReadUse(server);
            clients.IsSending = true;
            await Task.Delay(TimeSpan.FromSeconds(Seconds));
            clients.IsSending = false;
            // Gives the last states time to arrive, since what is missing afterwards counts as
            // lost.
            await Task.Delay(500);
            var (time, bytes) = await ReadUse(server);

            // Each state should reach everybody in the room but its sender. In rooms of ten, 1000
            // sent states make 9000 expected; if 8991 arrive, 0.1 % are lost.
            double expected = clients.Sent * (LoadClients.RoomSize - 1.0);
            int arrived = clients.Latency.Count;
            return new Result(
                clients.Latency.Percentile(0.5),
                clients.Latency.Percentile(0.99),
                100 * (1 - arrived / expected),
                (time - timeBefore) / arrived,
                (bytes - bytesBefore) / arrived);
        }
        finally
        {
            End(server);
        }
    }

    /// <summary>
    /// Blocks until the child has printed its port, so the server can be addressed as soon as this
    /// returns. The caller owns the process and must call End as well, because disposing a Process
    /// doesn't stop it.
    /// </summary>
    static Process StartServer(string kind, out int port)
    {
        Process server = Process.Start(new ProcessStartInfo(Environment.ProcessPath!)
        {
            ArgumentList = { typeof(RelayBench).Assembly.Location, "bench-server", kind },
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
        port = int.Parse(server.StandardOutput.ReadLine()!, CultureInfo.InvariantCulture);
        return server;
    }

    static void End(Process server)
    {
        // The closed input is the sign to stop; a child that is still there after five seconds is
        // killed.
        server.StandardInput.Close();
        if (!server.WaitForExit(5000))
            server.Kill();
    }

    static async Task BeReady(LoadClients clients)
    {
        for (var clock = Stopwatch.StartNew(); !clients.AreReady; await Task.Delay(50))
        {
            if (clock.Elapsed.TotalSeconds > 60)
                throw new TimeoutException("The clients did not get into their rooms within 60 s.");
        }
    }

    /// <summary>
    /// One question, one answer line: calls for the same server must not overlap, or answers could
    /// be mixed up. Callers subtract two readings to get the use between them.
    /// </summary>
    static async Task<(double Microseconds, double Bytes)> ReadUse(Process server)
    {
        await server.StandardInput.WriteLineAsync("use");
        string[] use = (await server.StandardOutput.ReadLineAsync())!.Split(' ');
        return (double.Parse(use[0], CultureInfo.InvariantCulture), double.Parse(use[1], CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// Connects and then enters the room, waiting for each step before the next. Both clients name
    /// the same room, so the first creates it and the second joins.
    /// </summary>
    static RelayClient Join(int port, string name, IObjectHost host)
    {
        var client = new RelayClient(new UdpTransport(TimeProvider.System), TimeProvider.System, NullLogger.Instance) { UserId = name, Objects = host };
        client.Connect("127.0.0.1", port, "", "");
        Run(() => client.IsConnected, client);
        client.JoinOrCreateRoom("room", new RoomOptions(), TypedLobby.Default);
        Run(() => client.InRoom, client);
        return client;
    }

    /// <summary>
    /// The clients here have no loop of their own, so this one receives and sends for them until
    /// the condition holds. It is checked first: if it holds already, nothing is sent or received.
    /// </summary>
    static void Run(Func<bool> condition, params ReadOnlySpan<RelayClient> clients)
    {
        for (var clock = Stopwatch.StartNew(); !condition(); Thread.Sleep(1))
        {
            if (clock.Elapsed.TotalSeconds > 20)
                throw new TimeoutException("The relay did not answer within 20 s.");
            foreach (var client in clients)
            {
                client.Receive();
                client.Send();
            }
        }
    }

    sealed record Result(double Median, double P99, double LostPercent, double MicrosecondsEach, double BytesEach);

    /// <summary>
    /// Stands in for the game's objects on a client and only notes that a call has come. It has no
    /// state to write and ignores what it could read.
    /// </summary>
    sealed class Waiting : IObjectHost
    {
        public bool HasCome { get; set; }

        public object? Take(RelayObject created) => this;

        public void Return(RelayObject destroyed)
        {
        }

        /// <summary>
        /// The assignment is also the result, so each call sets the flag and returns true.
        /// </summary>
        public bool Call(string method, object?[] arguments, MessageInfo info) => HasCome = true;

        public bool WriteStream(RelayObject owned, out ReadOnlySpan<byte> update)
        {
            update = default;
            return false;
        }

        public void ReadStream(RelayObject changed, ReadOnlySpan<byte> update, double time)
        {
        }
    }
}
