/*
 * Times calls over loopback sockets and then runs the benches of the server, the market and the
 * sockets. MeasureLatency is the shared part: it takes one delegate for each client, from
 * MeasureDoor an echo through the door, from ServerBench reads of the whole server. MeasureCalls
 * times these and a plain TCP echo in the same way, and the echo's result decides which limit
 * applies.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Backend.Rpc;
using Quorvane.RpcSupport;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>How fast calls to the services are answered over real sockets: by the door alone, and by the whole server.</summary>
static class ServicesBench
{
    /// <summary>
    /// Also the number of bare sockets and the number in the report's labels, so callers of
    /// MeasureLatency should pass as many calls.
    /// </summary>
    const int Clients = 200;
    const int CallsOfEach = 40;
    /// <summary>
    /// Odd, so that there is a middle round: index 5 / 2 = 2 of five sorted values.
    /// </summary>
    const int Rounds = 5;
    const int AtOnce = 1000;
    const double MostMilliseconds = 3;
    const double MostTimesBare = 2;
    static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(50);

    public static async Task Measure(FigureReport report)
    {
        await MeasureDoor(report);
        await ServerBench.Measure(report);
        await MarketBench.Measure(report);
        await SocketBench.Measure(report);
    }

    /// <summary>
    /// How long calls take, and in turns with them the same number of bytes over bare sockets. Where this machine needs longer than the goal
    /// even for those, they are the measure. Each figure is that of the middle round, since other programs may disturb some.
    /// </summary>
    public static async Task MeasureLatency(FigureReport report, string name, Func<Task>[] calls)
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        Socket[] sockets = await OpenBareSockets(listener);
        Func<Task>[] bareCalls = Array.ConvertAll(sockets, socket => (Func<Task>)(() => Echo(socket)));
        // A first round whose times are dropped, so that cold code doesn't count.
        await MeasureCalls(calls);
        var rounds = new List<double[]>();
        var bareRounds = new List<double[]>();
        for (int i = 0; i < Rounds; i++)
        {
            rounds.Add(await MeasureCalls(calls));
            bareRounds.Add(await MeasureCalls(bareCalls));
        }

        double bare = Middle(bareRounds, 0.99);
        // If the bare p99 is 2 ms, the limit is 3 ms; if it is 4 ms, the limit is 8 ms.
        report.AtMost($"{name} with {Clients} clients, p99", Middle(rounds, 0.99), "ms", bare <= MostMilliseconds ? MostMilliseconds : bare * MostTimesBare);
        report.Note($"{name} with {Clients} clients, median", Middle(rounds, 0.5), "ms");
        report.Note("the same over bare sockets, p99", bare, "ms");
        report.Note("the same over bare sockets, median", Middle(bareRounds, 0.5), "ms");
        // Closing these ends also finishes the SendBack loops, whose next receive returns 0.
        foreach (Socket socket in sockets)
            socket.Dispose();

        // Takes the percentile within each round first, then the middle of those. It relies on
        // sorted times: 200 clients with 40 calls make 8000, and the p99 is the one at index 7920.
        static double Middle(List<double[]> rounds, double share) => rounds.Select(times => times[(int)(times.Length * share)]).Order().ElementAt(Rounds / 2);
    }

    /// <summary>Each client calls, pauses, and calls again, all out of step.</summary>
    /// <returns>The sorted times in milliseconds.</returns>
    static async Task<double[]> MeasureCalls(Func<Task>[] calls)
    {
        double[][] times = await Task.WhenAll(calls.Select(async (call, client) =>
        {
            double[] own = new double[CallsOfEach];
            // Spreads the starts over one pause: of 200 clients, number 100 begins 25 ms after the
            // first.
            await Task.Delay(Pause * client / calls.Length);
            for (int i = 0; i < own.Length; i++)
            {
                long start = Stopwatch.GetTimestamp();
                await call();
                own[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                await Task.Delay(Pause);
            }

            return own;
        }));
        return [.. times.SelectMany(own => own).Order()];
    }

    static async Task MeasureDoor(FigureReport report)
    {
        // These clients never sign in, so all their calls fall under the limit for requests before
        // it, which is therefore raised as far as it goes.
        await using var door = new RpcDoor(new RpcDoorSettings { Port = 0, MaxRequestsBeforeSignIn = int.MaxValue }, NullLogger.Instance);
        door.HandleBeforeSignIn("BenchRemoteService", "echo", (int number) => number);
        door.Start();

        var connections = new RpcConnection[Clients];
        for (int i = 0; i < Clients; i++)
        {
            connections[i] = new RpcConnection(NullLogger.Instance);
            await connections[i].Connect("127.0.0.1", door.Port);
        }

        BenchRemoteService[] services = [.. connections.Select(connection => new BenchRemoteService(connection))];
        Func<Task>[] calls = [.. services.Select((service, number) => (Func<Task>)(() => service.Echo(number)))];
        await MeasureLatency(report, "call", calls);

        long start = Stopwatch.GetTimestamp();
        // All calls go out on one connection without waiting for each other. WhenAll keeps the
        // order of the tasks, so the answer at index 7 must be 7; anything else belongs to another
        // call.
        int[] answers = await Task.WhenAll(Enumerable.Range(0, AtOnce).Select(number => services[0].Echo(number)));
        report.Note($"{AtOnce} calls of one client at once", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");
        report.AtMost("of them with another call's answer", answers.Where((answer, number) => answer != number).Count(), "calls", 0);

        foreach (RpcConnection connection in connections)
            await connection.Disconnect();
    }

    static async Task<Socket[]> OpenBareSockets(TcpListener listener)
    {
        var sockets = new Socket[Clients];
        for (int i = 0; i < Clients; i++)
        {
            // Without NoDelay, TCP may hold small messages back to join them, which would distort
            // the times.
            sockets[i] = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            await sockets[i].ConnectAsync(listener.LocalEndpoint);
            // Accepted before the next client connects, so that the connections are set up one by
            // one.
            Socket server = await listener.AcceptSocketAsync();
            server.NoDelay = true;
            _ = SendBack(server);
        }

        return sockets;
    }

    /// <summary>
    /// One exchange at a time on each socket; MeasureCalls awaits a client's call before its next.
    /// </summary>
    static async Task Echo(Socket socket)
    {
        byte[] message = new byte[90];
        await socket.SendAsync(message);
        await socket.ReceiveAsync(message);
    }

    /// <summary>
    /// Runs unawaited beside the measurement, one for each connection, and returns just the bytes
    /// received. A count of 0 means that the other end has closed, which ends the loop and frees
    /// the socket.
    /// </summary>
    static async Task SendBack(Socket socket)
    {
        byte[] buffer = new byte[256];
        while (await socket.ReceiveAsync(buffer) is > 0 and int count)
            await socket.SendAsync(buffer.AsMemory(0, count));
        socket.Dispose();
    }

    /// <summary>
    /// The service and method names must match those that MeasureDoor registers with the door.
    /// </summary>
    [RemoteService("BenchRemoteService")]
    sealed class BenchRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
    {
        [RemoteMethod("echo")]
        public Task<int> Echo(int number) => Invoke<int>([number], default);
    }
}
