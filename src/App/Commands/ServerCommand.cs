/*
 * Runs relay and services in one LocalServer until the console or the system asks them to end.
 * RunAsync starts the server, prints its ports and waits on a task that the signal handler
 * completes; only then does it say goodbye and dispose of the server. ReadOptions also serves
 * PlayCommand, so both read the same words for folder and ports.
 */
using System.Runtime.InteropServices;
using Quorvane.Backend.Rpc;
using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.Server;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Runs the servers without a game, until they are told to end.</summary>
static class ServerCommand
{
    public static readonly Command Command = new(
        "server",
        "server [--local] [--data FOLDER] [--relay-port N] [--services-port N] [--ping MILLISECONDS] [--loss PERCENT]",
        "runs relay and online services for players on several machines; --local: for this one only; --ping 80 --loss 3: over a bad line",
        RunAsync);

    static async Task<int> RunAsync(Options options)
    {
        // The handler completes this on a signal thread. Without the flag, the goodbye and all
        // that follows could run inside the handler.
        var ended = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        LocalServerOptions serving = ReadOptions(options) with { LoopbackOnly = options.Has("local"), Line = ReadLine(options) };
        using (var server = new LocalServer(serving, new ConsoleLog()))
        {
            OwnPorts.Note(serving with { RelayPort = server.RelayPort, ServicesPort = server.ServicesPort });
            Console.WriteLine($"The relay listens on UDP port {server.RelayPort}.");
            Console.WriteLine($"The services listen on TCP port {server.ServicesPort}. Ctrl+C ends them.");
            await ended.Task;
            await server.SayGoodbyeAsync();
        }

        Console.WriteLine("The server has ended.");
        return 0;

        void End(PosixSignalContext context)
        {
            // Uncancelled, the signal would end the process before the goodbye. The registrations
            // last until the method returns, so a second Ctrl+C doesn't cut it short either.
            context.Cancel = true;
            // A repeated signal finds the task completed, where SetResult would throw.
            ended.TrySetResult();
        }
    }

    /// <summary>Half of the ping goes each way, a quarter more or less.</summary>
    static LineQuality? ReadLine(Options options)
    {
        double ping = options.Number("ping", 0), loss = options.Number("loss", 0);
        if (ping is < 0 or > 5000 || loss is < 0 or > 90)
            throw new UsageException("--ping takes up to 5000 milliseconds, --loss up to 90 percent.");
        // Halved for one way and turned into seconds: a ping of 80 gives 0.04, so the line takes
        // 0.03 to 0.05.
        double way = ping / 2000;
        return ping > 0 || loss > 0 ? new LineQuality(way * 0.75, way * 1.25, loss / 100) : null;
    }

    /// <summary>The words that the game takes too.</summary>
    public static LocalServerOptions ReadOptions(Options options) => new()
    {
        DataFolder = Path.Combine(options.Text("data", Device.UserFolder("Zandrove")), "server"),
        RelayPort = options.Port("relay-port", RelayServerOptions.DefaultPort),
        ServicesPort = options.Port("services-port", RpcDoorSettings.DefaultPort),
    };
}
