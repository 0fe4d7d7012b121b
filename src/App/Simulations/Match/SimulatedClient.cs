using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>One player's whole client, with a bot at the controls. It enters, plays and leaves as its plan says.</summary>
sealed class SimulatedClient : IDisposable
{
    const string SceneBetweenMatches = "Between simulated matches";

    /// <summary>Whoever was asked may have lost the line, which shows after 5 s, and the next one too.</summary>
    const float LongestIgnorance = 15;

    const float SecondsBetweenSideChanges = 120;
    const float SecondsBetweenVotes = 3;

    /// <summary>Long enough that two don't go over at the same time.</summary>
    const float SecondsToHelpOut = 1.5f;

    /// <summary>Whoever has had nobody to fight for so long leaves: not every match ends by the clock.</summary>
    const double LongestLoneliness = 40;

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
    Task? entering;
    MatchBot? bot;
    HostilePlayer? hostility;
    string? faultAtEnd;
    float ignorantFor;
    double? aloneSince;

    static SimulatedClient() => Scenes.Register(SceneBetweenMatches, static _ => { });

    /// <param name="userId">Nobody else at the same relay may have it.</param>
    public SimulatedClient(int number, int seed, ITransport line, World world, string? userId = null)
    {
        Number = number;
        World = world;
        log = world.Options.Log as ErrorLog;
        whims = new WorldRandom((ulong)((seed * 1000) + number));
        this.line = line as MemoryLine;
        NickName = $"Player {number}";
        using World.Scope scope = world.Enter();
        RelayNetwork.Install(new RelayClient(line, world.Clock, world.Log) { UserId = userId ?? $"user{number}" });
    }

    public int Number { get; }

    /// <summary>What the others read.</summary>
    public string NickName { get; init; }

    /// <summary>How well its bot plays: 0 as the weakest, 1 as the best, null for any.</summary>
    public float? Skill { get; init; }

    /// <summary>An encoded picture, or null.</summary>
    public byte[]? Face { get; init; }

    public World World { get; }

    /// <summary>For which it votes after a public match, or null for any.</summary>
    public string? NextLevel { get; set; }

    /// <summary>How often the exit handler ran.</summary>
    public int Exits { get; private set; }

    public bool HasEntered { get; private set; }

    /// <summary>The relay's clock as this client has it, once it has played for a second: the first answers may come late.</summary>
    public double? ServerTime
    {
        get
        {
            using World.Scope scope = World.Enter();
            RelayClient client = RelayNetwork.Client;
            return client.InRoom && GameController.Instance is { IsStateMachineRunning: true, PlayedSeconds: > 1 } && conditions.IsCalm(client.LocalPlayer.ActorNumber, 5)
                ? client.ServerTime
                : null;
        }
    }

    public bool IsDone => Exits > 0 || (!HasEntered && entering?.Exception != null);

    public bool IsLeaving => plan.Leaves == 0;

    /// <summary>What there was to see, for the summary.</summary>
    public int Kills => watches.OfType<KillWatch>().Single().AllKills;

    /// <summary>Forgets the last match.</summary>
    public void Begin(ClientPlan next, MatchConditions nextConditions)
    {
        plan = next;
        conditions = nextConditions;
        watches = MatchWatches.Create(conditions);
        hostility = plan.IsHostile ? new HostilePlayer(whims) : null;
        entering = null;
        HasEntered = false;
        aloneSince = null;
        watched = null;
        Exits = 0;
    }

    /// <summary>Does what the plan says for this moment.</summary>
    /// <param name="enter">Brings the client into the room.</param>
    public void Act(double time, Func<Task> enter)
    {
        using World.Scope scope = World.Enter();
        if (entering == null && time >= plan.Enters)
            entering = Enter(enter);
        if (time >= plan.Cut && time < plan.Mended)
        {
            line?.Cut();
            conditions.NoteTrouble(RelayNetwork.Client.LocalPlayer.ActorNumber);
        }
        else
        {
            line?.Mend();
        }

        if (!HasEntered || Exits > 0 || !GameManager.HasInstance)
            return;
        aloneSince = HasOpponent() ? null : aloneSince ?? time;
        if (time >= plan.Leaves || time - aloneSince > LongestLoneliness)
            GameManager.Instance.Leave(finished: false);
        HelpOutEmptySide();
        if (PlayerControls.Instance is { } controls && bot.Exists() == false)
        {
            bot = controls.Owner.Add(new MatchBot(whims, Skill));
            controls.Simulator = plan.HasWhimsUntil > 0 ? new CapriciousBot(bot, whims) : bot;
        }

        if (time < plan.HasWhimsUntil)
            ChangeSideNowAndThen();
        if (hostility != null && RelayNetwork.Client.InRoom)
        {
            conditions.Cheat = RelayNetwork.Client.LocalPlayer.ActorNumber;
            conditions.NoteTrouble(conditions.Cheat);
            hostility.Act();
        }

        if (GameController.Instance is { CurrentStateId: GameStateId.NextLevelVote })
            VoteAtSomeTime();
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
    public void Suffer(double time, MasterFate fate) => plan = fate.Outage is { } seconds
        ? plan with { Cut = time, Mended = time + seconds }
        : plan with { Leaves = time };

    /// <summary>At the next occasion.</summary>
    public void Leave() => plan = plan with { Leaves = 0 };

    /// <summary>Looks for what is wrong on this client.</summary>
    /// <param name="known">What other clients know, by the rooms' numbers.</param>
    public string? FindFault(float seconds, Dictionary<(string Room, uint Message), (int Client, MatchDigest Digest)> known, ref int comparisons)
    {
        if (log is { Errors.Count: > 0 } && log.Errors.FirstOrDefault(IsFault) is { } error)
            return $"the log has an error. {error}";
        if (faultAtEnd != null)
            return faultAtEnd;
        using World.Scope scope = World.Enter();
        RelayClient client = RelayNetwork.Client;
        if (GameController.Instance is not { Owner.Active: true } || !client.InRoom || !client.IsMessageQueueRunning || !GameRpcHelper.Exists)
            return null;
        if (GameController.Instance != watched)
            WatchNextMatch(GameController.Instance);
        ignorantFor = VitalsLog.Instance.IsCatchingUp && conditions.IsCalm(client.LocalPlayer.ActorNumber, 1) ? ignorantFor + seconds : 0;
        if (ignorantFor > LongestIgnorance)
            return $"nobody has told this client the players' vitals for {LongestIgnorance} s.";
        if (VitalsLog.Instance.IsCatchingUp)
            return null;

        digest.Clear();
        foreach (MatchWatch watch in watches)
            watch.Describe(digest);
        var message = (client.Room!.Name, client.RoomSequence);
        if (!known.TryGetValue(message, out var other))
            known.Add(message, (Number, digest.Copy()));
        else if (other.Digest.Hash != digest.Hash)
            return $"at message {client.RoomSequence} of the room: {digest.DifferenceFrom(other.Digest)} (client {other.Client}).";
        else
            comparisons++;

        // Without a line, the others stand still here.
        if (hostility != null || GameController.Instance is not { IsStateMachineRunning: true } || !conditions.IsCalm(client.LocalPlayer.ActorNumber, 1))
            return null;
        foreach (MatchWatch watch in watches)
        {
            if (watch.FindFault(seconds) is { } fault)
                return fault;
        }

        return null;
    }

    public void Dispose() => World.Dispose();

    /// <summary>After a public match the next one begins without a word.</summary>
    void WatchNextMatch(GameController match)
    {
        if (watched != null)
            watches = MatchWatches.Create(conditions);
        watched = match;
    }

    bool IsFault(string error) => hostility == null && !(conditions.Cheat > 0 && error.Contains($"Player {conditions.Cheat} ", StringComparison.Ordinal));

    void VoteAtSomeTime()
    {
        if (RelayNetwork.Client.Room?.GetCandidates() is { Length: > 0 } levels && NextLevelVoteRpcHelper.Exists && whims.Chance(World.Clock.FrameTime / SecondsBetweenVotes))
            NextLevelVoteRpcHelper.Instance.SendVote(NextLevel ?? levels[whims.Range(0, levels.Length)]);
    }

    static bool HasOpponent() => RelayNetwork.Client.Room is not { } room
        || room.Players.Any(static player => !player.IsInactive && player.HasTeam() && player.GetTeam() != GameController.LocalTeam);

    /// <summary>Also twice in a row, before a body has come.</summary>
    void ChangeSideNowAndThen()
    {
        if (!whims.Chance(World.Clock.FrameTime / SecondsBetweenSideChanges) || GameController.Instance is not { IsStateMachineRunning: true } game || GameController.LocalTeam == Team.None)
            return;
        game.SelectTeam(GameController.LocalTeam.Opposite());
        if (whims.Chance(0.3f))
            game.SelectTeam(GameController.LocalTeam.Opposite());
    }

    /// <summary>Nobody fights or begins a round without players on both sides, and nobody else comes to a simulated match.</summary>
    void HelpOutEmptySide()
    {
        if (GameController.Instance is not { CurrentStateId: GameStateId.RoundStarting or GameStateId.Running, IsStateMachineRunning: true } game || GameController.LocalTeam == Team.None)
            return;
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room!.Players;
        if (players.CountOfTeam(GameController.LocalTeam.Opposite()) == 0 && players.CountOfTeam(GameController.LocalTeam) > 1 && whims.Chance(World.Clock.FrameTime / SecondsToHelpOut))
            game.SelectTeam(GameController.LocalTeam.Opposite());
    }

    async Task Enter(Func<Task> enter)
    {
        Region region = RegionCatalog.Regions[0];
        await RelayTasks.Connect(region.Address, region.Port, "", Device.GameVersion);
        RelayNetwork.Client.PlayerName = NickName;   // the others read it when they hear who has come
        await enter();
        HasEntered = true;
        var identity = new PlayerIdentity(RelayNetwork.Client.UserId, NickName, Face, IsSimulated: true);
        GameManager.LoadMatch(identity, (_, _, _) =>
        {
            Exits++;
            faultAtEnd = watches.Select(static watch => watch.FindFaultAtEnd()).FirstOrDefault(static fault => fault != null);
            World.Scenes.Load(SceneBetweenMatches);
        });
    }
}
