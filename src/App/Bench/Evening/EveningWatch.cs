using System.Text.Json;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.Bench.Evening;

/// <summary>
/// Plays match after match in a game that was started for it, and follows its frames. <see cref="AutoPlay"/> fights; here is what players do
/// besides: they look at the scores, write something, open the menu, and go back to it after each match.
/// </summary>
sealed class EveningWatch(int matches) : Component, IInputSource
{
    /// <summary>How a game is told to do so, with the number of matches.</summary>
    public const string Option = "evening";

    const double FrameTime = 1 / 60.0;

    /// <summary>Until whoever came into a match has seen it.</summary>
    const double SecondsToArrive = 1;

    static readonly TimeSpan Look = TimeSpan.FromSeconds(1.5);
    static readonly TimeSpan LongestMatch = TimeSpan.FromMinutes(5);
    static readonly TimeSpan LongestWay = TimeSpan.FromMinutes(1);

    /// <summary>What is done with a key, at which second, and for how long. It comes again and again.</summary>
    static readonly (double From, double To, Key Key, string Deed)[] Deeds =
    [
        (8, 9.5, Key.Tab, "scores"),
        (11, 11.1, Key.M, "chat"),
        (12.5, 12.6, Key.Enter, "chat"),
        (16, 16.1, Key.Escape, "pause"),
    ];

    const double DeedsEnd = 20, WritesAt = 12, ClosesAt = 17.5;
    const string InMatch = "of matches after their first second", InMenu = "of the menu", Between = "on the ways between them";

    readonly Dictionary<string, SlowFrames> places = [];
    readonly List<double> megabytes = [];
    IInputSource hands = null!;
    FrameCourse course = null!;
    string? place;
    double inPlaceSince;
    double lastFrame;
    double secondOfDeeds;
    bool isResting;

    public string Clipboard
    {
        get => hands.Clipboard;
        set => hands.Clipboard = value;
    }

    /// <summary>Before the bots come: they play by the rules that are known then.</summary>
    public static void Install(int matches)
    {
        foreach (string mode in GameModeNames.All)
            GameModeResources.Replace(SimulatedMode.Find(mode).Mode.With(static (ModeSettings rules) => Shorten(rules)));
        new SceneObject(nameof(EveningWatch)).With(new AutoPlay()).With(new EveningWatch(matches)).SurviveSceneChange();
    }

    public override void Start()
    {
        hands = World.Input.Source;
        World.Input.Source = this;
        course = new FrameCourse(World);
        World.AddTurn(FrameStage.Input, _ => FollowFrames());
        PlayAndTell().Forget();
    }

    public void CaptureCursor(bool captured) => hands.CaptureCursor(captured);

    public void Read(InputState state)
    {
        hands.Read(state);
        if (GameController.Instance is not { IsStateMachineRunning: true } game || GameController.LocalTeam == Team.None)
            return;
        double before = secondOfDeeds;
        secondOfDeeds = (secondOfDeeds + World.Clock.FrameTime) % DeedsEnd;
        foreach (var (from, to, key, _) in Deeds)
        {
            if (secondOfDeeds >= from && secondOfDeeds < to)
                state.SetKey(key, true);
        }

        if (before < WritesAt && secondOfDeeds >= WritesAt)
            state.Type("good luck");
        bool isOpen = game.GameView.GetView<PauseView>().IsVisible || game.GameView.GetView<ChatView>().IsVisible;
        if (isOpen && secondOfDeeds > ClosesAt && secondOfDeeds % 0.5 < 0.1)
            state.SetKey(Key.Escape, true);
    }

    static ModeSettings Shorten(ModeSettings rules) => rules switch
    {
        DeathmatchSettings deathmatch => deathmatch with { DeathMatchDuration = 35, RewardMinPlayTime = 10, RewardDuration = 4 },
        DefuseSettings defuse => defuse with { RoundRunningTime = 25, RewardMinPlayTime = 10, RewardDuration = 4 },
        _ => rules with { RewardMinPlayTime = 10, RewardDuration = 4 },
    };

    /// <summary>Who started the game waits for its figures, or for what went wrong.</summary>
    async Task PlayAndTell()
    {
        try
        {
            await Play();
            Console.WriteLine(JsonSerializer.Serialize(new EveningFigures(
                [.. places.Select(static place => new PlaceFigures(place.Key, place.Value.Count, place.Value.LongOnes, place.Value.Clock(0.5), place.Value.Clock(0.99), place.Value.Slowest, place.Value.Heaviest))],
                [.. megabytes])));
        }
        catch (Exception e)
        {
            Console.WriteLine(e);
        }

        World.End();
    }

    async Task Play()
    {
        for (int match = 0; match < matches; match++)
        {
            await LookAtMenu();
            await PlayMatch(match);
            await WaitForMenu();
            while (MenuWorld.Instance is { IsSeen: false })
                await Pause();
            await Pause();
            RememberMemory();
        }
    }

    async Task LookAtMenu()
    {
        await WaitForMenu();
        await MainController.Instance!.Open(InventoryController.Instance!);
        await Pause();
        await MainController.Instance.Open(PlayController.Instance!);
        await Pause();
    }

    /// <summary>All levels come in turn, and with them the modes.</summary>
    async Task PlayMatch(int number)
    {
        LevelDefinition level = LevelCatalog.All[number % LevelCatalog.All.Count];
        string mode = GameModeNames.All[number % GameModeNames.All.Length];
        if (!level.GameModes.Contains(mode))
            mode = GameModeNames.Deathmatch;
        if (!await MatchEntry.Find(MainController.Instance!.Matchmaking, MatchEntry.QuickMatch(mode, level)))
            throw new InvalidOperationException($"No match has begun on {level.Name}.");
        LobbyActions.EnterMatch();
        double start = World.Clock.RealSeconds;
        while (GameController.Instance is not { CurrentStateId: >= GameStateId.NextLevelVote } && World.Clock.RealSeconds - start < LongestMatch.TotalSeconds)
            await Pause();
        await Pause();
        GameManager.Instance.LeaveMatch();
    }

    /// <summary>A game whose server can't start tells the player so, and never gets there.</summary>
    async Task WaitForMenu()
    {
        double start = World.Clock.RealSeconds;
        do
        {
            await Pause();
            if (World.Clock.RealSeconds - start > LongestWay.TotalSeconds)
                throw new InvalidOperationException("The menu has not come. Does another game have the ports of this one?");
        }
        while (MainController.Instance == null || !MainController.WhenReady().IsCompleted);
    }

    Task Pause() => Task.Delay(Look, World.Clock);

    void RememberMemory()
    {
        isResting = true;   // nobody but this looks at it
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        megabytes.Add(Environment.WorkingSet / 1e6);
    }

    /// <summary>
    /// From one frame's beginning until its last pixel is filled. Then it rests, as before a screen that shows sixty pictures a second: bots
    /// and other programs need the processor, too.
    /// </summary>
    void FollowFrames()
    {
        World.Drawing.FinishPicture();
        string now = FindPlace();
        if (place == now && !isResting && (now != InMatch || World.Clock.RealSeconds - inPlaceSince > SecondsToArrive))
        {
            if (!places.TryGetValue(now, out SlowFrames? frames))
                places.Add(now, frames = new SlowFrames());
            if (frames.Add(course.End(), course.Work))
                frames.Remember(course.Describe(DescribeMoment()));
        }

        if (place != now)
            inPlaceSince = World.Clock.RealSeconds;
        place = now;
        isResting = false;
        double rest = FrameTime - (World.Clock.RealSeconds - lastFrame);
        if (rest > 0)
            Thread.Sleep(TimeSpan.FromSeconds(rest));
        lastFrame = World.Clock.RealSeconds;
        course.Begin();
    }

    static string FindPlace() =>
        GameController.Instance is { IsStateMachineRunning: true } ? InMatch
        : MainController.Instance != null && MainController.WhenReady().IsCompleted ? InMenu
        : Between;

    string DescribeMoment()
    {
        if (GameController.Instance is not { IsStateMachineRunning: true } game)
            return $"match {megabytes.Count + 1}, {World.Clock.RealSeconds - inPlaceSince:0.0} s";
        string deed = Array.Find(Deeds, deed => secondOfDeeds >= deed.From && secondOfDeeds < deed.To + 1).Deed ?? "";
        return $"match {megabytes.Count + 1}, {World.Clock.RealSeconds - inPlaceSince:0.0} s, {game.Level.Name}, state {game.CurrentStateId}, {(game.LocalPlayer != null ? "alive" : "dead")} {deed}";
    }
}
