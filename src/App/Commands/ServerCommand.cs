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
        "server [--local] [--data FOLDER] [--relay-port N] [--services-port N]",
        "runs relay and online services for players on several machines; --local: for this one only",
        RunAsync);

    static async Task<int> RunAsync(Options options)
    {
        var ended = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        try
        {
            using var server = new LocalServer(ReadOptions(options) with { LoopbackOnly = options.Has("local") }, new ConsoleLog());
            Console.WriteLine($"The relay listens on UDP port {server.RelayPort}.");
            Console.WriteLine($"The services listen on TCP port {server.ServicesPort}. Ctrl+C ends them.");
            await ended.Task;
        }
        catch (Exception e) when (e is RelayStartException or ServerStartException)
        {
            throw new UsageException(e.Message);
        }

        Console.WriteLine("The server has ended.");
        return 0;

        void End(PosixSignalContext context)
        {
            context.Cancel = true;
            ended.TrySetResult();
        }
    }

    /// <summary>The words that the game takes too.</summary>
    public static LocalServerOptions ReadOptions(Options options) => new()
    {
        DataFolder = Path.Combine(options.Text("data", Device.UserFolder("Zandrove")), "server"),
        RelayPort = options.Port("relay-port", RelayServerOptions.DefaultPort),
        ServicesPort = options.Port("services-port", RpcDoorSettings.DefaultPort),
    };
}
