/*
 * Compares the processor time that the server spends on one friends request over RPC with the same
 * request over the websocket. Measure starts the server in a folder of its own, and LogIn gives
 * each client a pair of calls, one for each door. Ask then runs the calls of all clients side by
 * side and divides the processor time used by the number of requests. After one uncounted pass
 * over each door, the doors take turns for some rounds, and the middle values are reported.
 */
using System.Globalization;
using System.Text;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Backend.Simulation;
using Quorvane.Engine;
using Quorvane.RpcSupport;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;
using RelationshipStatus = Quorvane.Vorn.Protobuf.RelationshipStatus;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>What the same question costs the server over its two doors. The server is a process of its own, so that nobody else's work counts.</summary>
static class SocketBench
{
    const int Clients = 20;
    const int CallsOfEach = 500;
    const int Rounds = 5;
    /// <summary>
    /// A ratio and not a time, so the limit holds on slow and fast machines alike: if RPC costs 40
    /// µs, the socket may cost 80.
    /// </summary>
    const double MostTimesRpc = 2;

    public static async Task Measure(FigureReport report)
    {
        // The process id keeps two benches that run at once out of each other's folder.
        string folder = Path.Combine(Device.UserFolder("Zandrove"), $"bench socket {Environment.ProcessId}");
        try
        {
            using ServerProcess server = await ServerProcess.StartAsync(typeof(SocketBench).Assembly.Location, folder);
            Func<Task>[] overRpc = new Func<Task>[Clients], overSocket = new Func<Task>[Clients];
            for (int i = 0; i < Clients; i++)
                (overRpc[i], overSocket[i]) = await LogIn(server.ServicesPort, i);

            // The results of these two passes are dropped: they take the cost of code that runs
            // for the first time.
            await Ask(server, overRpc);
            await Ask(server, overSocket);
            var rounds = new List<(double Rpc, double Socket)>();
            for (int i = 0; i < Rounds; i++)
                rounds.Add((await Ask(server, overRpc), await Ask(server, overSocket)));

            double rpc = Middle(rounds.Select(round => round.Rpc)), socket = Middle(rounds.Select(round => round.Socket));
            report.Note("a request over the RPC door costs the server", rpc, "µs");
            report.AtMost("a request over the socket costs the server", socket, "µs", rpc * MostTimesRpc);
        }
        finally
        {
            // The server is disposed at the end of the try block, so it is gone before its folder
            // is deleted.
            Directory.Delete(folder, recursive: true);
        }

        // With 5 rounds this is index 2 of the sorted times, the third of five, so one or two
        // disturbed rounds don't move the result far. Rounds has to stay odd for a true middle.
        static double Middle(IEnumerable<double> times) => times.Order().ElementAt(Rounds / 2);
    }

    /// <returns>Microseconds of processor time for each request.</returns>
    static async Task<double> Ask(ServerProcess server, Func<Task>[] calls)
    {
        TimeSpan before = server.ProcessorTime;
        await Task.WhenAll(calls.Select(async call =>
        {
            for (int i = 0; i < CallsOfEach; i++)
                await call();
        }));

        // Each player may ask 500 times a second; nobody is to wait for that.
        TimeSpan used = server.ProcessorTime - before;
        await Task.Delay(TimeSpan.FromSeconds(1));
        // 20 clients with 500 calls each make 10,000 requests, so half a second of processor time
        // comes out as 50 µs.
        return used.TotalMicroseconds / (Clients * CallsOfEach);
    }

    /// <returns>The same question of one player, over each of the doors.</returns>
    static async Task<(Func<Task> OverRpc, Func<Task> OverSocket)> LogIn(int port, int number)
    {
        string name = $"bench{number.ToString(CultureInfo.InvariantCulture)}";
        var key = new ScramblingKey(name, TimeProvider.System);
        var socket = new ServicesSocket("127.0.0.1", port, (_, _, _, _) => false);
        await socket.Connect(default);
        var logIn = new FoxieMessage(FoxieTypes.LogIn) { ["token"] = name, ["password"] = new string('a', 64), ["version"] = Device.GameVersion };
        // Goes out as plain JSON, unlike the later requests. The key is made from the same name
        // that is sent as the token, and Read opens the reply with it.
        await socket.Send(Encoding.ASCII.GetString(logIn.ToJson()), default);
        var profile = (FoxieMessage)(await Read())["1"]!;

        var connection = new RpcConnection(NullLogger.Instance);
        await connection.Connect("127.0.0.1", port);
        // The socket has to log in first: the token that opens the RPC door comes out of the
        // profile it received.
        string? ticket = await new TestAuthRemoteService(connection).Auth("bench", "1", default, profile.FindText(ProfileKeys.SignInToken)!);
        await new HandshakeRemoteService(connection).Handshake(ticket!);
        var friends = new FriendsRemoteService(connection);
        return (() => friends.GetPlayerFriends([RelationshipStatus.RequestInitiator], 0, 10), AskOverSocket);

        async Task AskOverSocket()
        {
            var request = new FoxieMessage(FoxieTypes.GetFriends)
            {
                ["status"] = (int)RelationshipStatus.RequestInitiator,
                ["page"] = 0,
                ["pageSize"] = 10,
                [FoxieMessage.RequestIdKey] = "123456",
            };
            await socket.Send(Fudge.Scramble(request, key), default);
            // Without this check a refusal would count as a request, and a cheap one.
            if ((await Read()).FindList("list") is null)
                throw new InvalidDataException("The server didn't answer the question.");
        }

        async Task<FoxieMessage> Read()
        {
            // Takes whatever message comes next as the answer. That works because Ask awaits each
            // call of a client before it makes the next one.
            string text = (await socket.Receive(default))!;
            return Fudge.Get(Encoding.ASCII.GetBytes(text[Fudge.FrameStart.Length..^Fudge.FrameEnd.Length]), key)!;
        }
    }
}
