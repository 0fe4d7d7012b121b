/*
 * Tests matchmaking between two separate processes and a relay on this machine. Each run starts a
 * fresh relay and proxy, launches two search clients, waits until both have written a line, tells
 * both to start and compares the rooms they name. The exit code is 0 only if every pair has met.
 */
using System.Diagnostics;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RelayServer;
using Quorvane.RelayServer.Simulation;

namespace Quorvane.Zandrove.App.Simulations.Meetings;

/// <summary>
/// Two players in programs of their own press start at the same moment, over real sockets. They must end in one room, every second time over
/// lines that take 200 ms for the way and back and lose every twentieth message.
/// </summary>
static class MeetingSimulation
{
    static readonly LineQuality Bad = new(0.1, 0.1, 0.05);
    static readonly TimeSpan Limit = TimeSpan.FromSeconds(60);

    public static async Task<int> RunAsync(Options options)
    {
        int runs = options.Count("runs", 10);
        int missed = 0;
        for (int run = 0; run < runs; run++)
        {
            using var relay = new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
            using var proxy = new UdpProxy(relay.Port, Bad);
            // Even runs talk to the relay itself, odd ones through the proxy with its bad line.
            int port = run % 2 == 0 ? relay.Port : proxy.Port;
            using Process first = Start(port);
            using Process second = Start(port);
            string[] rooms;
            try
            {
                // One limit for both waits together; when it runs out, the exception ends the
                // whole simulation, after the clients have been killed.
                using var giveUp = new CancellationTokenSource(Limit);
                Process[] both = [first, second];
                // Neither may start before both are ready, or the time a process takes to come up
                // would separate the searches.
                await Task.WhenAll(both.Select(player => player.StandardOutput.ReadLineAsync(giveUp.Token).AsTask()));
                foreach (Process player in both)
                    player.StandardInput.WriteLine("start");
                // A client whose output has ended counts as "no room", which never passes as a
                // meeting, even if both say it.
                rooms = await Task.WhenAll(both.Select(async player => await player.StandardOutput.ReadLineAsync(giveUp.Token) ?? "no room"));
            }
            finally
            {
                // The clients go on stepping their worlds after naming the room and do not end by
                // themselves.
                first.Kill();
                second.Kill();
            }

            bool haveMet = rooms[0] == rooms[1] && rooms[0] != "no room";
            Console.WriteLine($"{(port == relay.Port ? "Good" : "Bad")} line: {(haveMet ? "they met" : $"they ended in {rooms[0]} and {rooms[1]}")}.");
            missed += haveMet ? 0 : 1;
        }

        Console.WriteLine($"{runs - missed} of {runs} pairs have met.");
        return missed == 0 ? 0 : 1;
    }

    static Process Start(int port) => Process.Start(
        new ProcessStartInfo("dotnet", [typeof(MeetingSimulation).Assembly.Location, SearchClientProgram.Command.Name, "--port", $"{port}"])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
}
