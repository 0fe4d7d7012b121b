using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>
/// A whole match of ten clients in one process, over lines that lose and delay, faster than real time. The same seed gives the same
/// match. After each frame all clients are compared, and everything that <see cref="MatchWatches"/> names is looked at.
/// </summary>
sealed class SimulatedMatch : IDisposable
{
    static readonly LineQuality Quality = new(0.02, 0.06, 0.02);

    readonly float frameTime;
    readonly GameMode mode;
    readonly string level;
    readonly int seed;
    readonly float slowness;
    readonly MemoryRelay relay;
    readonly SimulatedClient[] clients;
    readonly Dictionary<(string Room, uint Message), (int Client, MatchDigest Digest)> known = [];
    MatchConditions conditions = null!;
    int matches;
    int comparisons;

    static SimulatedMatch() => GameScenes.Register();

    /// <param name="quality">Of all lines; good ones without it.</param>
    /// <param name="frameRate">Of all clients. Half the frames cost a little more than half the time.</param>
    /// <param name="wrapLine">Is given each client's number and its line, and may listen to it.</param>
    public SimulatedMatch(
        GameMode mode,
        int seed,
        IReadOnlyList<ClientPlan> plans,
        string level = "square",
        int frameRate = 60,
        LineQuality? quality = null,
        Func<int, ITransport, ITransport>? wrapLine = null)
    {
        frameTime = 1f / frameRate;
        this.mode = mode;
        this.level = level;
        this.seed = seed;
        slowness = quality == null ? 1 : (float)(quality.MaxDelaySeconds / Quality.MaxDelaySeconds);
        ErrorLog[] logs = [.. plans.Select(_ => new ErrorLog())];
        World[] worlds = [.. plans.Select((_, i) => new World(new WorldOptions { Name = $"player {i}", Seed = (ulong)((seed * 100) + i), Log = logs[i] }))];
        relay = new MemoryRelay(new RelayServerOptions(), worlds[0].Clock, seed, quality ?? Quality, logs[0]);
        clients = [.. plans.Select((_, i) => new SimulatedClient(i, seed, wrapLine == null ? relay.CreateLine() : wrapLine(i, relay.CreateLine()), worlds[i]))];
        foreach (World world in worlds)
        {
            using World.Scope scope = world.Enter();
            GameModeResources.Replace(mode);
        }

        Begin(plans);
    }

    public int Comparisons => comparisons;

    /// <summary>What befalls the master client, whoever it is then.</summary>
    public MasterFate? MasterFate { get; set; }

    /// <summary>After a public match, who is still there votes and goes on into the next one. A private one ends for everybody.</summary>
    public RoomAccess Access { get; init; } = RoomAccess.Private;

    /// <summary>Seconds by which the clients' clocks may be apart.</summary>
    public double MostClockError { get; init; } = 0.1;

    /// <summary>Of this match.</summary>
    public double Seconds { get; private set; }

    public int Kills => clients.Max(static client => client.Kills);

    public bool HasEnded => Array.TrueForAll(clients, static client => client.IsDone);

    public World WorldOf(int client) => clients[client].World;

    /// <summary>The next match of the same clients, in another room. The last one must have ended.</summary>
    public void Begin(IReadOnlyList<ClientPlan> plans)
    {
        matches++;
        Seconds = 0;
        known.Clear();
        conditions = new MatchConditions { Slowness = slowness };
        foreach (SimulatedClient client in clients)
            client.Begin(plans[client.Number], conditions);
    }

    /// <summary>From now on.</summary>
    public void CutLineOf(int client, double seconds) => clients[client].LoseLine(Seconds, seconds);

    /// <summary>At the next occasion.</summary>
    public void Leave(int client) => clients[client].Leave();

    /// <summary>On which level all players want to go on after a public match.</summary>
    public void VoteFor(string level)
    {
        foreach (SimulatedClient client in clients)
            client.NextLevel = level;
    }

    /// <summary>What was known of rooms that everybody has left.</summary>
    public void ForgetRoom(string name)
    {
        foreach (var key in known.Keys.Where(key => key.Room == name).ToArray())
            known.Remove(key);
    }

    /// <summary>Plays to the end.</summary>
    /// <param name="limit">In seconds. A match that takes longer is a fault.</param>
    /// <returns>The first fault, or null.</returns>
    public string? Run(double limit)
    {
        while (!HasEnded)
        {
            if (Seconds > limit)
                return $"The match has not ended after {limit} s: {string.Join("; ", clients.Select(Describe))}.";
            if (Step() is { } fault)
                return fault;
        }

        return FindFaultAtEnd();
    }

    /// <summary>A frame of all clients.</summary>
    /// <param name="measure">Is given each client's number and its frame to run.</param>
    /// <returns>The first fault, or null.</returns>
    public string? Step(Action<int, Action>? measure = null)
    {
        foreach (SimulatedClient client in clients)
        {
            client.Act(Seconds, () => EnterRoom(client.Number));
            if (measure == null)
                client.World.Step(frameTime);
            else
                measure(client.Number, () => client.World.Step(frameTime));
        }

        relay.Step();
        Seconds += frameTime;
        conditions.Time = Seconds;
        StrikeMaster();
        foreach (SimulatedClient client in clients)
        {
            if (client.FindFault(frameTime, known, ref comparisons) is { } fault)
                return $"After {Seconds:0.00} s, client {client.Number}: {fault}";
        }

        return CompareClocks();
    }

    public void Dispose()
    {
        foreach (SimulatedClient client in clients)
            client.Dispose();
    }

    async Task EnterRoom(int client)
    {
        string room = $"match {seed}, {matches}";
        if (client != 0)
        {
            await RelayTasks.JoinRoom(room, null, isMessageQueueRunning: false);
            return;
        }

        var properties = new PropertyTable
        {
            [RoomProperties.GameModeKey] = mode.Name,
            [RoomProperties.LevelKey] = level,
            [RoomProperties.StateIdKey] = GameStateId.NoState,
            [RoomProperties.AccessKey] = (int)Access,
            [RoomProperties.RegionKey] = RegionCatalog.Regions[0].Code,
        };
        var options = new RoomOptions { MaxPlayers = (byte)mode.Settings.MaxPlayers, PublishUserId = true, CustomRoomProperties = properties };
        await RelayTasks.CreateRoom(room, options, TypedLobby.Default, null);
        RelayNetwork.Client.IsMessageQueueRunning = false;
    }

    void StrikeMaster()
    {
        if (MasterFate is not { } fate)
            return;
        foreach (SimulatedClient client in clients)
        {
            if (client.LeadsMatchIn(fate.State) is not { } since || since < fate.Delay)
                continue;
            client.Suffer(Seconds, fate);
            MasterFate = null;
            return;
        }
    }

    /// <summary>All players see the same time on their screens.</summary>
    string? CompareClocks()
    {
        double first = double.PositiveInfinity, last = double.NegativeInfinity;
        foreach (SimulatedClient client in clients)
        {
            if (client.ServerTime is not { } time)
                continue;
            first = Math.Min(first, time);
            last = Math.Max(last, time);
        }

        return last - first > MostClockError ? $"After {Seconds:0.00} s the clients' clocks are {last - first:0.000} s apart." : null;
    }

    string? FindFaultAtEnd()
    {
        foreach (SimulatedClient client in clients.Where(static client => client.HasEntered))
        {
            if (client.Exits != 1)
                return $"The exit handler of client {client.Number} ran {client.Exits} times.";
        }

        return null;
    }

    static string Describe(SimulatedClient client)
    {
        using World.Scope scope = client.World.Enter();
        RelayClient relay = RelayNetwork.Client;
        return $"client {client.Number} is {relay.ConnectionState}, state {GameController.Instance?.CurrentStateId}, room {relay.Room?.GetStateId()}, master {relay.Room?.MasterClientId}, left {client.Exits}";
    }
}
