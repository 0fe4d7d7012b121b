using System.Runtime.InteropServices;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.Server;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Runs the servers without a game, until they are told to end.</summary>
static class ServerCommand
{
    public static readonly Command Command = new(
        "server",
        "server [--relay-port N]",
        "runs the relay for players on several machines",
        RunAsync);

    static async Task<int> RunAsync(Options options)
    {
        var ended = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        try
        {
            using var server = new LocalServer(new RelayServerOptions { Port = options.Whole("relay-port", RelayServerOptions.DefaultPort) }, new ConsoleLog());
            Console.WriteLine($"The relay listens on UDP port {server.RelayPort}. Ctrl+C ends it.");
            await ended.Task;
        }
        catch (RelayStartException e)
        {
            throw new UsageException(e.Message);
        }

        Console.WriteLine("The relay has ended.");
        return 0;

        void End(PosixSignalContext context)
        {
            context.Cancel = true;
            ended.TrySetResult();
        }
    }
}
