using System.Collections.Immutable;
using Microsoft.Extensions.Logging;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.App.PlayedMatch;

/// <summary>
/// Fills this player's matches with bots, however they were found, and takes one away for each person who comes: two friends can fight side by
/// side in the town of their choice. Only those who invite each other to a private match are alone there. Each bot is a whole
/// client in a world of its own; it goes on to the next match like everybody. When several people play together, one of them brings the bots.
/// </summary>
sealed class Opponents : Component
{
    const double SecondsBetweenLooks = 1;

    /// <summary>Between two matches people arrive one by one, and bots of another player may be on their way.</summary>
    const double Patience = 8;

    /// <summary>Each loads the level.</summary>
    const double SecondsBetweenArrivals = 0.1;

    /// <summary>Until the room has heard from the bots that they go.</summary>
    const double LongestFarewell = 2;

    /// <summary>
    /// With the strength of each, which stays the same, so that people get to know them. Nobody shall take them for people. They take sides in
    /// turn, so the strength of two neighbours is the same. They have no pictures: beside the score one sees the heads of their figures.
    /// </summary>
    static readonly ImmutableArray<(string Name, float Strength)> Characters =
    [
        ("Honey", 0.1f), ("Puddle", 0.1f), ("Clover", 0.35f), ("Bamboo", 0.35f), ("Mittens", 0.6f), ("Rusty", 0.6f),
        ("Howl", 0.9f), ("Stripes", 0.9f), ("Dusk", 0.5f),
    ];

    readonly List<Opponent> bots = [];

    /// <summary>Few, since the player's picture needs the processor too, also while all bots load.</summary>
    readonly TaskScheduler threads = new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Math.Clamp(Environment.ProcessorCount / 3, 1, 4)).ConcurrentScheduler;

    readonly Func<Task> enterRoom;
    string? roomName;
    double nextLook;
    double? shortSince;
    double? leavingSince;
    GameManager? match;

    /// <summary>The player is on the way out of <see cref="match"/>.</summary>
    bool isPlayerLeaving;

    /// <summary>See <see cref="LeftOutForChoice"/>. No other player's bot is on its way then.</summary>
    bool isOneLeftOut;

    /// <summary>Bots ask in every frame for their way into the room, so it is made once.</summary>
    public Opponents() => enterRoom = () => RelayTasks.JoinRoom(roomName!, null, isMessageQueueRunning: false);

    /// <summary>People and bots.</summary>
    public required int Players { get; init; }

    /// <summary>In place of a relay in the network.</summary>
    public MemoryRelay? MemoryRelay { get; init; }

    /// <summary>For all matches in the current world.</summary>
    /// <param name="players">See <see cref="Players"/>. 1 for nobody but people, who still find the matches of others.</param>
    /// <param name="memoryRelay">See <see cref="MemoryRelay"/>.</param>
    public static void Install(int players, MemoryRelay? memoryRelay = null)
    {
        foreach (string mode in GameModeNames.All)
            GameModeResources.Replace(MakeRoomFor(mode));
        var stage = new SceneObject(nameof(Opponents));
        stage.SurviveSceneChange();
        stage.Add(new Opponents { Players = players, MemoryRelay = memoryRelay });
    }

    /// <summary>
    /// The mode with a place that stays free of bots. Rooms are found by their places, so on one machine all windows must ask for it; on a
    /// server for people there is none.
    /// </summary>
    public static GameMode MakeRoomFor(string mode)
    {
        GameMode usual = GameModeResources.Load(mode);
        return usual with { Settings = usual.Settings with { PlacesForNewcomers = 1 } };
    }

    public override void Update(float seconds)
    {
        if (GameManager.HasInstance && GameManager.Instance != match)
        {
            match = GameManager.Instance;
            match.AddExitRoutine(SendAllAway);
            isPlayerLeaving = false;
        }

        if (!GameManager.IsInMatch || isPlayerLeaving || leavingSince != null)
            SendNextAway();
        if (MemoryRelay != null && PlayerControls.Instance is { Simulator: not MatchBot } controls)
            controls.Simulator = controls.Owner.Add(new MatchBot(new WorldRandom(World.Options.Seed)));
        if (leavingSince == null && !isPlayerLeaving && World.Clock.Time >= nextLook && GameManager.HasInstance
            && RelayNetwork.Client is { InRoom: true, Room: { } room } && room.GetRoomAccess() != RoomAccess.Private)
        {
            nextLook = World.Clock.Time + SecondsBetweenLooks;
            Look(room);
        }

        foreach (Opponent bot in bots)
            bot.Step(World.Clock.Time, seconds);

        MemoryRelay?.Step();
    }

    public override void OnDestroyed()
    {
        foreach (Opponent bot in bots)
            bot.Dispose();
    }

    /// <summary>
    /// Before the menu comes: the memory of a match is cleared up with its first picture, and what bots still held then was carried from one
    /// place to another, in a frame of 200 ms, and stayed with the process.
    /// </summary>
    IEnumerator<Wait> SendAllAway()
    {
        isPlayerLeaving = true;
        while (bots.Count > 0)
            yield return Wait.Frame;
    }

    /// <summary>
    /// The player leaves the match, and the bots leave it, too: the room would hold the places of those that only vanished. Each has a whole
    /// level to clear away, so one goes in a frame.
    /// </summary>
    void SendNextAway()
    {
        roomName = null;
        shortSince = null;
        if (bots.Count == 0)
        {
            leavingSince = null;
            return;
        }

        if (leavingSince == null)
        {
            foreach (Opponent bot in bots)
                bot.Leave();
            leavingSince = World.Clock.Time;
        }

        bool isLate = (GameManager.IsInMatch && !isPlayerLeaving) || World.Clock.Time - leavingSince > LongestFarewell;
        if (bots.FindLast(bot => isLate || bot.IsDone) is { } next)
        {
            next.Dispose();
            bots.Remove(next);
        }
    }

    void Look(RelayRoom room)
    {
        for (int i = bots.Count - 1; i >= 0; i--)
        {
            if (!bots[i].IsDone)
                continue;
            bots[i].Dispose();
            bots.RemoveAt(i);
        }

        bool isOpened = roomName == null && room.Players.Count == 1;
        roomName = room.Name;
        int onTheirWay = bots.Count(bot => !room.Players.Any(player => player.UserId == bot.UserId));
        int leftOut = LeftOutForChoice(room);
        int missing = Players - leftOut - room.Players.Count(static player => !player.IsInactive) - onTheirWay;
        bool hasChosen = isOneLeftOut && leftOut == 0 && missing > 0;
        isOneLeftOut = leftOut > 0;
        shortSince = missing > 0 ? shortSince ?? World.Clock.Time : null;
        if (missing < 0)
            MakeRoomForNewcomer(room);
        else if (isOpened || ((hasChosen || World.Clock.Time - shortSince > Patience) && BringsBots(room)))
            Invite(missing, GameModeResources.Load(room.GetGameMode()));
        else
            EvenOutSides(room);
    }

    /// <summary>
    /// Sides of bots are equal until everybody has chosen, so that no bot has to go over whatever people choose: one comes then, in time for the
    /// first round.
    /// </summary>
    int LeftOutForChoice(RelayRoom room)
    {
        int choosing = room.Players.Count(player => !player.IsInactive && player.GetTeam() == Team.None && !IsBot(player));
        return choosing > 0 ? (Players - choosing) % 2 : 0;
    }

    /// <summary>The room hears only from a loaded bot that it is one.</summary>
    bool IsBot(RelayPlayer player) => player.IsSimulated() || bots.Exists(bot => bot.UserId == player.UserId);

    /// <summary>Of all people in the room, the first one does.</summary>
    static bool BringsBots(RelayRoom room) =>
        room.Players.Where(static player => player.IsLocal || (!player.IsInactive && !player.IsSimulated())).MinBy(static player => player.ActorNumber)!.IsLocal;

    void Invite(int count, GameMode mode)
    {
        for (int number = 1; count > 0; number++)
        {
            if (bots.Exists(bot => bot.Number == number))
                continue;
            double arrival = World.Clock.Time + (SecondsBetweenArrivals * count--);
            bots.Add(new Opponent(number, UserIdOf(number), Create(number, mode), arrival, MemoryRelay == null ? threads : null, enterRoom));
        }
    }

    BotClient Create(int number, GameMode mode)
    {
        string worldName = $"bot {number}";
        var world = new World(World.Options with
        {
            Name = worldName, Seed = World.Options.Seed + (ulong)number, DataFolder = null, Log = new TaggedLog(worldName, World.Options.Log, LogLevel.Warning),
            IsWatched = false,
        });
        Region region = RegionCatalog.Regions[0];
        string userId = UserIdOf(number);
        var (name, strength) = Characters[(number - 1) % Characters.Length];
        using World.Scope scope = world.Enter();
        RegionCatalog.UseServer(region.Address, region.Port);
        GameModeResources.Replace(mode);
        return new BotClient(world, MemoryRelay?.CreateLine() ?? (ITransport)new UdpTransport(world.Clock), userId, new WorldRandom((ulong)(1000 + number)))
        {
            NickName = name,
            Skill = strength,
        };
    }

    /// <summary>The same few for each player, in all of their matches.</summary>
    static string UserIdOf(int number) => $"{RelayNetwork.Client.UserId}-bot{number}";

    void MakeRoomForNewcomer(RelayRoom room)
    {
        if (!bots.Exists(static bot => bot.IsLeaving))
            (FindBot(room, LargerSide(room)) ?? bots.LastOrDefault())?.Leave();
    }

    /// <summary>After some have left, a bot goes over when its side has two more. Rounds are played with the sides of their beginning.</summary>
    void EvenOutSides(RelayRoom room)
    {
        if (Math.Abs(room.Players.CountOfTeam(Team.Ct) - room.Players.CountOfTeam(Team.Tr)) < 2 || FindBot(room, LargerSide(room)) is not { } bot)
            return;
        bot.World.MainThread.Post(static () =>
        {
            if (GameController.Instance is { IsDecided: false, IsStateMachineRunning: true } game && (game is not DefuseController || game.CurrentStateId <= GameStateId.RoundStarting))
                game.SelectTeam(GameController.LocalTeam.Opposite());
        });
    }

    static Team LargerSide(RelayRoom room) => room.Players.CountOfTeam(Team.Ct) > room.Players.CountOfTeam(Team.Tr) ? Team.Ct : Team.Tr;

    Opponent? FindBot(RelayRoom room, Team side) => bots.Find(bot => room.Players.Any(player => player.UserId == bot.UserId && player.GetTeam() == side));
}
