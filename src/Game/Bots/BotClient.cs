using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Bots;

/// <summary>
/// A whole client in a world of its own, with a <see cref="MatchBot"/> at the controls. It comes into a room, plays, votes for the next level
/// and goes on there, until somebody sends it away or nobody is left to fight.
/// </summary>
public sealed class BotClient : IDisposable
{
    const string SceneBetweenMatches = "Between matches of bots";

    const float SecondsBetweenVotes = 3;

    /// <summary>Long enough that two don't go over at the same time.</summary>
    const float SecondsToHelpOut = 1.5f;

    /// <summary>Whoever has had nobody to fight for so long leaves: not every match ends by the clock.</summary>
    const double LongestLoneliness = 40;

    readonly WorldRandom whims;
    Task? entering;
    MatchBot? bot;
    double? aloneSince;

    static BotClient() => Scenes.Register(SceneBetweenMatches, static _ => { });

    /// <param name="line">To the relay.</param>
    /// <param name="userId">Nobody else at the same relay may have it.</param>
    /// <param name="whims">Not the world's own, so that they don't change what the client does.</param>
    public BotClient(World world, ITransport line, string userId, WorldRandom whims)
    {
        World = world;
        this.whims = whims;
        using World.Scope scope = world.Enter();
        RelayNetwork.Install(new RelayClient(line, world.Clock, world.Log) { UserId = userId });
    }

    public World World { get; }

    /// <summary>What the others read.</summary>
    public required string NickName { get; init; }

    /// <summary>How well it plays: 0 as the weakest, 1 as the best, null for any.</summary>
    public float? Skill { get; init; }

    /// <summary>What the bot's wishes go through before they reach the controls, if anything.</summary>
    public Func<MatchBot, IInputSimulator>? Hands { get; init; }

    /// <summary>Runs at the end of the match, while its scene is still there.</summary>
    public Action? Left { get; init; }

    /// <summary>For which it votes after a public match, or null for any.</summary>
    public string? NextLevel { get; set; }

    /// <summary>It neither leaves a fight without opponents nor goes over to their side. People rarely do.</summary>
    public bool StaysAlone { get; set; }

    /// <summary>How often the exit handler ran.</summary>
    public int Exits { get; private set; }

    /// <summary>Also when it didn't get there.</summary>
    public bool IsUnderWay => entering != null;

    public bool HasEntered { get; private set; }

    /// <summary>The match is there, or is being loaded.</summary>
    public bool IsInMatch
    {
        get
        {
            using World.Scope scope = World.Enter();
            return HasEntered && Exits == 0 && GameManager.HasInstance;
        }
    }

    public bool IsLeaving { get; private set; }

    public bool IsDone => Exits > 0 || (!HasEntered && entering?.Exception != null);

    /// <summary>Forgets the last match.</summary>
    public void Begin()
    {
        entering = null;
        HasEntered = IsLeaving = false;
        aloneSince = null;
        Exits = 0;
    }

    /// <param name="enterRoom">Brings the client into the room, once it is connected.</param>
    public void Enter(Func<Task> enterRoom)
    {
        using World.Scope scope = World.Enter();
        entering = EnterMatch(enterRoom);
    }

    /// <summary>At the next occasion.</summary>
    public void Leave() => IsLeaving = true;

    /// <summary>Before each frame of its world: whatever players do beside fighting.</summary>
    public void Act()
    {
        if (!IsInMatch)
            return;
        using World.Scope scope = World.Enter();
        aloneSince = HasOpponent() || (StaysAlone && GameController.Instance?.CurrentStateId == GameStateId.Running) ? null : aloneSince ?? World.Clock.Time;
        if (IsLeaving || World.Clock.Time - aloneSince > LongestLoneliness)
            GameManager.Instance.Leave(finished: false);
        if (!StaysAlone)
            HelpOutEmptySide();
        if (PlayerControls.Instance is { } controls && bot.Exists() == false)
        {
            bot = controls.Owner.Add(new MatchBot(whims, Skill));
            controls.Simulator = Hands == null ? bot : Hands(bot);
        }

        if (GameController.Instance is { CurrentStateId: GameStateId.NextLevelVote } && !IsPersonThere())
            VoteAtSomeTime();
    }

    /// <summary>Leaves for good: the room would hold the place, and show the name there while the next bot of this name plays already.</summary>
    public void Dispose()
    {
        using (World.Enter())
        {
            RelayNetwork.Client.LeaveRoom();
            RelayNetwork.Client.Disconnect();
        }

        World.Dispose();
    }

    static bool HasOpponent() => RelayNetwork.Client.Room is not { } room
        || room.Players.Any(static player => !player.IsInactive && player.HasTeam() && player.GetTeam() != GameController.LocalTeam);

    /// <summary>Then the vote is theirs.</summary>
    static bool IsPersonThere() => RelayNetwork.Client.Room?.Players.Any(static player => !player.IsInactive && !player.IsSimulated()) == true;

    /// <summary>Nobody fights or begins a round without players on both sides, and nobody else may come.</summary>
    void HelpOutEmptySide()
    {
        if (GameController.Instance is not { CurrentStateId: GameStateId.RoundStarting or GameStateId.Running, IsStateMachineRunning: true } game || GameController.LocalTeam == Team.None)
            return;
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room!.Players;
        if (players.CountOfTeam(GameController.LocalTeam.Opposite()) == 0 && players.CountOfTeam(GameController.LocalTeam) > 1 && whims.Chance(World.Clock.FrameTime / SecondsToHelpOut))
            game.SelectTeam(GameController.LocalTeam.Opposite());
    }

    void VoteAtSomeTime()
    {
        if (RelayNetwork.Client.Room?.GetCandidates() is { Length: > 0 } levels && NextLevelVoteRpcHelper.Exists && whims.Chance(World.Clock.FrameTime / SecondsBetweenVotes))
            NextLevelVoteRpcHelper.Instance.SendVote(NextLevel ?? levels[whims.Range(0, levels.Length)]);
    }

    async Task EnterMatch(Func<Task> enterRoom)
    {
        Region region = RegionCatalog.Regions[0];
        await RelayTasks.Connect(region.Address, region.Port, "", Device.GameVersion);
        RelayNetwork.Client.PlayerName = NickName;   // the others read it when they hear who has come
        await enterRoom();
        HasEntered = true;
        var identity = new PlayerIdentity(RelayNetwork.Client.UserId, NickName, IsSimulated: true);
        GameManager.LoadMatch(identity, (_, _, _) =>
        {
            Exits++;
            Left?.Invoke();
            World.Scenes.Load(SceneBetweenMatches);
        });
    }
}
