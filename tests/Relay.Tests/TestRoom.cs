using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RelayServer;
using Xunit;

namespace Quorvane.Relay.Tests;

/// <summary>
/// Clients over lines in memory, on a clock that the test moves. The rules and the encoder are the real ones. What a client's handler
/// throws, an assertion for instance, ends the test.
/// </summary>
sealed class TestRoom
{
    public const string Name = "room";

    static readonly TimeSpan Frame = TimeSpan.FromMilliseconds(10);

    readonly MemoryRelay relay;
    readonly List<RelayClient> clients = [];
    readonly Dictionary<RelayClient, MemoryLine> lines = [];
    readonly byte[]? key;

    public TestRoom(RelayServerOptions? options = null, LineQuality? quality = null)
    {
        key = options?.TicketKey;
        relay = new MemoryRelay(options ?? new RelayServerOptions(), Time, 1, quality ?? new LineQuality(0.01, 0.03, 0.02), NullLogger.Instance);
    }

    public SteppedTime Time { get; } = new();

    public RoomServer Rules => relay.Rules;

    /// <summary>The last code with which the relay refused something.</summary>
    public RoomErrorCode Refusal { get; private set; }

    /// <summary>Bytes, over all frames so far.</summary>
    public long AllocatedByClients { get; private set; }

    public List<string> Heard { get; } = [];

    /// <summary>Clients whose games stand still. Their lines live on.</summary>
    public HashSet<RelayClient> Hung { get; } = [];

    /// <summary>What all clients have logged.</summary>
    public List<string> Log { get; } = [];

    public MemoryLine LineOf(RelayClient client) => lines[client];

    /// <summary>A client that has begun to connect, with a good ticket if the relay wants one and no other is given.</summary>
    public RelayClient Open(string userId, string? ticket = null)
    {
        ticket ??= key == null ? "" : RelayTicket.Sign(userId, Time.GetUtcNow().AddHours(1), key);
        var line = relay.CreateLine();
        var client = new RelayClient(line, Time, new ListLogger(Log)) { UserId = userId, PlayerName = userId, Ticket = ticket, Objects = new RecordingHost() };
        lines.Add(client, line);
        clients.Add(client);
        client.Callback = (kind, values) =>
        {
            Heard.Add($"{userId}: {kind}");
            if (values is [short code, string])
                Refusal = (RoomErrorCode)code;
        };
        client.HandlerFailed = static e => throw e;
        client.Connect("relay", 0, "", "1");
        return client;
    }

    public RelayClient Connect(string userId)
    {
        var client = Open(userId);
        RunUntil(() => client.IsConnected);
        return client;
    }

    public RelayClient Join(string userId, RoomOptions? options = null)
    {
        var client = Connect(userId);
        Assert.True(client.JoinOrCreateRoom(Name, options ?? new RoomOptions { PublishUserId = true }, TypedLobby.Default));
        RunUntil(() => client.InRoom);
        return client;
    }

    /// <summary>Asks for something and waits for the answer.</summary>
    public RoomErrorCode Ask(RelayClient client, Func<RelayClient, bool> request)
    {
        Refusal = RoomErrorCode.Ok;
        Assert.True(request(client));
        RunUntil(() => client.InRoom || Refusal != RoomErrorCode.Ok);
        return Refusal;
    }

    public void Run(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += Frame.TotalSeconds)
            Step();
    }

    public void RunUntil(Func<bool> condition, double seconds = 10)
    {
        for (double passed = 0; !condition(); passed += Frame.TotalSeconds)
        {
            Assert.True(passed < seconds, $"Not within {seconds} s. Heard: {string.Join(", ", Heard.TakeLast(10))}");
            Step();
        }
    }

    void Step()
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        foreach (var client in clients)
        {
            if (Hung.Contains(client))
                continue;
            client.Receive();
            client.Send();
        }

        AllocatedByClients += GC.GetAllocatedBytesForCurrentThread() - before;

        relay.Step();
        Time.Advance(Frame);
    }
}
