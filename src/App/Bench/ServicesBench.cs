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
    const int Clients = 200;
    const int CallsOfEach = 100;
    const int AtOnce = 1000;
    static readonly TimeSpan pause = TimeSpan.FromMilliseconds(50);

    public static async Task Measure(FigureReport report)
    {
        await MeasureDoor(report);
        await ServerBench.Measure(report);
    }

    /// <summary>Each client calls, pauses, and calls again, all out of step. Returns the sorted times in milliseconds.</summary>
    public static async Task<double[]> MeasureLatency(Func<Task>[] calls)
    {
        double[][] times = await Task.WhenAll(calls.Select(async (call, client) =>
        {
            double[] own = new double[CallsOfEach];
            await Task.Delay(pause * client / calls.Length);
            for (int i = 0; i < own.Length; i++)
            {
                long start = Stopwatch.GetTimestamp();
                await call();
                own[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                await Task.Delay(pause);
            }

            return own;
        }));
        return [.. times.SelectMany(own => own).Order()];
    }

    static async Task MeasureDoor(FigureReport report)
    {
        await using var door = new RpcDoor(new RpcDoorSettings { Port = 0 }, NullLogger.Instance);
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
        await MeasureLatency(calls);
        double[] latencies = await MeasureLatency(calls);
        report.AtMost($"call with {Clients} clients, p99", latencies[latencies.Length * 99 / 100], "ms", 3);
        report.Note($"call with {Clients} clients, median", latencies[latencies.Length / 2], "ms");

        // What this machine needs at this moment for the same bytes without the services.
        double[] bare = await MeasureBareSockets();
        report.Note("the same over bare sockets, p99", bare[bare.Length * 99 / 100], "ms");
        report.Note("the same over bare sockets, median", bare[bare.Length / 2], "ms");

        long start = Stopwatch.GetTimestamp();
        int[] answers = await Task.WhenAll(Enumerable.Range(0, AtOnce).Select(number => services[0].Echo(number)));
        report.Note($"{AtOnce} calls of one client at once", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");
        report.AtMost("of them with another call's answer", answers.Where((answer, number) => answer != number).Count(), "calls", 0);

        foreach (RpcConnection connection in connections)
            await connection.Disconnect();
    }

    static async Task<double[]> MeasureBareSockets()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var sockets = new List<Socket>();
        for (int i = 0; i < Clients; i++)
        {
            var client = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            await client.ConnectAsync(listener.LocalEndpoint);
            Socket server = await listener.AcceptSocketAsync();
            server.NoDelay = true;
            sockets.Add(client);
            _ = SendBack(server);
        }

        double[] latencies = await MeasureLatency([.. sockets.Select(socket => (Func<Task>)(async () =>
        {
            byte[] message = new byte[90];
            await socket.SendAsync(message);
            await socket.ReceiveAsync(message);
        }))]);
        sockets.ForEach(socket => socket.Dispose());
        return latencies;
    }

    static async Task SendBack(Socket socket)
    {
        byte[] buffer = new byte[256];
        while (await socket.ReceiveAsync(buffer) is > 0 and int count)
            await socket.SendAsync(buffer.AsMemory(0, count));
        socket.Dispose();
    }

    [RemoteService("BenchRemoteService")]
    sealed class BenchRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
    {
        [RemoteMethod("echo")]
        public Task<int> Echo(int number) => Invoke<int>([number], default);
    }
}
