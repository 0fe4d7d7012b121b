using System.Diagnostics;
using System.Globalization;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RpcSupport;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.App.Simulations.Attack.Services;

/// <summary>
/// The hostile players, in a process of their own. It answers the first line, the ids of the players to bother, when they have begun, and each
/// further one with the number of requests and connections so far.
/// </summary>
static class ServicesAttackers
{
    public static readonly Command Command = new("services-attackers", "services-attackers PORT SEED", "", RunAsync);

    public const int Players = 8;

    public static string TokenOf(int number) => $"hostile {number}";

    static async Task<int> RunAsync(Options options)
    {
        int port = int.Parse(options.Plain[0], CultureInfo.InvariantCulture);
        int seed = int.Parse(options.Plain[1], CultureInfo.InvariantCulture);
        using (var own = Process.GetCurrentProcess())
            own.PriorityClass = ProcessPriorityClass.BelowNormal;   // others are to wait for the server, not for the processor
        var requests = new HostileRequests(Console.ReadLine()!.Split(' '));
        var players = new HostileClient[Players];
        for (int i = 0; i < Players; i++)
            players[i] = new HostileClient(port, await SignInAsync(port, TokenOf(i)), requests, new Random(seed * Players + i));

        HostileSocket[] sockets = [.. Enumerable.Range(0, Players).Select(i => new HostileSocket(port, $"hostile-{i}", new Random(seed * Players - i)))];
        foreach (Func<Task> attack in players.Select(player => (Func<Task>)player.AttackAsync).Concat(sockets.Select(socket => (Func<Task>)socket.AttackAsync)))
            _ = Task.Run(attack);
        Console.WriteLine(Players);
        while (Console.ReadLine() != null)
        {
            long sent = players.Sum(player => player.Sent) + sockets.Sum(socket => socket.Sent);
            Console.WriteLine($"{sent} {players.Sum(player => player.Connections) + sockets.Sum(socket => socket.Connections)}");
        }

        return 0;
    }

    static async Task<string> SignInAsync(int port, string token)
    {
        var connection = new RpcConnection(NullLogger.Instance);
        await connection.Connect("127.0.0.1", port);
        string ticket = (await new TestAuthRemoteService(connection).Auth("attack", "1", default, token))!;
        await connection.Disconnect();
        return ticket;
    }
}
