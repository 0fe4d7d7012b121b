using System.Diagnostics;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RelayServer;

namespace Quorvane.Zandrove.App.Simulations.Attack.Relay;

/// <summary>
/// The relay that is attacked, in a process of its own. It answers the first line, its key, with its port, and each further one with its
/// memory in bytes, its processor time in milliseconds, and for how many milliseconds the machine has held it up at most since the last line.
/// </summary>
static class AttackedRelay
{
    public static readonly Command Command = new("attacked-relay", "attacked-relay", "", Run);

    static Task<int> Run(Options options)
    {
        byte[] key = Convert.FromHexString(Console.ReadLine()!);
        using var relay = new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true, TicketKey = key }, NullLogger.Instance);
        using var process = Process.GetCurrentProcess();
        var heartbeat = new Heartbeat();
        Console.WriteLine(relay.Port);
        while (Console.ReadLine() != null)
        {
            process.Refresh();
            Console.WriteLine($"{process.WorkingSet64} {(long)process.TotalProcessorTime.TotalMilliseconds} {heartbeat.TakeLongest()}");
        }

        return Task.FromResult(0);
    }
}
