using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>A client with a bot at the controls, that enters, suffers and leaves as its plan says, and is looked at after each frame.</summary>
sealed class SimulatedClient : IDisposable
{
    /// <summary>Whoever was asked may have lost the line, which shows after 5 s, and the next one too.</summary>
    const float LongestIgnorance = 15;

    const float SecondsBetweenSideChanges = 120;

    readonly BotClient client;

    /// <summary>Null for a real one, which nobody can cut.</summary>
    readonly MemoryLine? line;

    /// <summary>The world's log, if its errors are faults.</summary>
    readonly ErrorLog? log;
    readonly WorldRandom whims;
    readonly MatchDigest digest = new();
    ClientPlan plan = null!;
    MatchConditions conditions = null!;
    MatchWatch[] watches = [];
    GameController? watched;
    HostilePlayer? hostility;
    string? faultAtEnd;
    float ignorantFor;

    /// <param name="userId">Nobody else at the same relay may have it.</param>
    public SimulatedClient(int number, int seed, ITransport line, World world, string? userId = null)
    {
        Number = number;
        log = world.Options.Log as ErrorLog;
        whims = new WorldRandom((ulong)((seed * 1000) + number));
        this.line = line as MemoryLine;
        client = new BotClient(world, line, userId ?? $"user{number}", whims)
        {
            NickName = $"Player {number}",
            Hands = bot => plan.HasWhimsUntil > 0 ? new CapriciousBot(bot, whims) : bot,
            Left = () => faultAtEnd = watches.Select(static watch => watch.FindFaultAtEnd()).FirstOrDefault(static fault => fault != null),
        };
    }

    public int Number { get; }

    public World World => client.World;

    /// <summary>For which it votes after a public match, or null for any.</summary>
    public string? NextLevel
    {
        get => client.NextLevel;
        set => client.NextLevel = value;
    }

    /// <summary>How often the exit handler ran.</summary>
    public int Exits => client.Exits;

    public bool HasEntered => client.HasEntered;

    /// <summary>The relay's clock as this client has it, once it has played for a second: the first answers may come late.</summary>
    public double? ServerTime
    {
        get
        {
            using World.Scope scope = World.Enter();
            RelayClient relay = RelayNetwork.Client;
            return relay.InRoom && GameController.Instance is { IsStateMachineRunning: true, PlayedSeconds: > 1 } && conditions.IsCalm(relay.LocalPlayer.ActorNumber, 5)
                ? relay.ServerTime
                : null;
        }
    }

    public bool IsDone => client.IsDone;

    /// <summary>What there was to see, for the summary.</summary>
    public int Kills => watches.OfType<KillWatch>().Single().AllKills;

    /// <summary>Forgets the last match.</summary>
    public void Begin(ClientPlan next, MatchConditions nextConditions)
    {
        plan = next;
        conditions = nextConditions;
        watches = MatchWatches.Create(conditions);
        hostility = plan.IsWild ? new HostilePlayer(whims) : null;
        watched = null;
        client.StaysAlone = plan.StaysAlone;
        client.Begin();
    }

    /// <summary>Does what the plan says for this moment.</summary>
    /// <param name="enter">Brings the client into the room.</param>
    public void Act(double time, Func<Task> enter)
    {
        using World.Scope scope = World.Enter();
        if (!client.IsUnderWay && time >= plan.Enters)
            client.Enter(enter);
        if (time >= plan.Cut && time < plan.Mended)
        {
            line?.Cut();
            conditions.NoteTrouble(RelayNetwork.Client.LocalPlayer.ActorNumber);
        }
        else
        {
            line?.Mend();
        }

        if (time >= plan.Leaves)
            client.Leave();
        client.Act();
        if (!client.IsInMatch)
            return;
        if (time < plan.HasWhimsUntil)
            ChangeSideNowAndThen();
        if (plan.IsHostile && RelayNetwork.Client.InRoom)
        {
            conditions.Cheat = RelayNetwork.Client.LocalPlayer.ActorNumber;
            conditions.NoteTrouble(conditions.Cheat);
            hostility?.Act();
        }
    }

    /// <summary>For how many seconds the match has been in a state, if this client leads it.</summary>
    public double? LeadsMatchIn(byte state)
    {
        using World.Scope scope = World.Enter();
        if (Exits > 0 || !RelayNetwork.Client.IsMasterClient || GameController.Instance?.CurrentStateId != state)
            return null;
        return state == GameStateId.WaitingForPlayers ? double.PositiveInfinity : GameRpcHelper.GetStateElapsedTime();
    }

    /// <summary>What was planned for this client gives way to what befalls the master client.</summary>
    public void Suffer(double time, MasterFate fate)
    {
        if (fate.Outage is { } seconds)
            LoseLine(time, seconds);
        else
            plan = plan with { Leaves = time };
    }

    public void LoseLine(double time, double seconds) => plan = plan with { Cut = time, Mended = time + seconds };

    /// <summary>At the next occasion.</summary>
    public void Leave() => client.Leave();

    /// <summary>Looks for what is wrong on this client.</summary>
    /// <param name="known">What other clients know, by the rooms' numbers.</param>
    public string? FindFault(float seconds, Dictionary<(string Room, uint Message), (int Client, MatchDigest Digest)> known, ref int comparisons)
    {
        if (log is { Errors.Count: > 0 } && log.Errors.FirstOrDefault(IsFault) is { } error)
            return $"the log has an error. {error}";
        if (faultAtEnd != null)
            return faultAtEnd;
        using World.Scope scope = World.Enter();
        RelayClient relay = RelayNetwork.Client;
        if (GameController.Instance is not { Owner.Active: true } || !relay.InRoom || !relay.IsMessageQueueRunning || !GameRpcHelper.Exists)
            return null;
        if (GameController.Instance != watched)
            WatchNextMatch(GameController.Instance);
        ignorantFor = VitalsLog.Instance.IsCatchingUp && conditions.IsCalm(relay.LocalPlayer.ActorNumber, 1) ? ignorantFor + seconds : 0;
        if (ignorantFor > LongestIgnorance)
            return $"nobody has told this client the players' vitals for {LongestIgnorance} s.";
        if (VitalsLog.Instance.IsCatchingUp || plan.IsHostile)
            return null;

        digest.Clear();
        foreach (MatchWatch watch in watches)
            watch.Describe(digest);
        var message = (relay.Room!.Name, relay.RoomSequence);
        if (!known.TryGetValue(message, out var other))
            known.Add(message, (Number, digest.Copy()));
        else if (other.Digest.Hash != digest.Hash)
            return $"at message {relay.RoomSequence} of the room: {digest.DifferenceFrom(other.Digest)} (client {other.Client}).";
        else
            comparisons++;

        // Without a line, the others stand still here.
        if (GameController.Instance is not { IsStateMachineRunning: true } || !conditions.IsCalm(relay.LocalPlayer.ActorNumber, 1))
            return null;
        foreach (MatchWatch watch in watches)
        {
            if (watch.FindFault(seconds / conditions.Slowness) is { } fault)
                return fault;
        }

        return null;
    }

    public void Dispose() => client.Dispose();

    /// <summary>After a public match the next one begins without a word.</summary>
    void WatchNextMatch(GameController match)
    {
        if (watched != null)
            watches = MatchWatches.Create(conditions);
        watched = match;
    }

    bool IsFault(string error) => !plan.IsHostile && !(conditions.Cheat > 0 && error.Contains($"Player {conditions.Cheat} ", StringComparison.Ordinal));

    /// <summary>Also twice in a row, before a body has come.</summary>
    void ChangeSideNowAndThen()
    {
        if (!whims.Chance(World.Clock.FrameTime / SecondsBetweenSideChanges) || GameController.Instance is not { IsStateMachineRunning: true } game || GameController.LocalTeam == Team.None)
            return;
        game.SelectTeam(GameController.LocalTeam.Opposite());
        if (whims.Chance(0.3f))
            game.SelectTeam(GameController.LocalTeam.Opposite());
    }
}
