using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Starts a match without the menus: the matchmaker finds one, or opens one that others find. When the match is over, its scene comes again,
/// and says so if something went wrong.
/// </summary>
public sealed class GameTesting : Component
{
    static readonly Logger Log = Logger.Create(typeof(GameTesting));

    /// <summary>Who starts the program is logged in within a moment. Without services the match doesn't wait for them.</summary>
    static readonly TimeSpan TimeToLogIn = TimeSpan.FromSeconds(10);

    public required MatchmakingHelper Matchmaking { get; init; }

    public required string GameMode { get; init; }

    /// <summary>Null for any level of the mode.</summary>
    public LevelDefinition? Level { get; init; }

    /// <summary>A simulated player, who takes a side without being asked.</summary>
    public bool AutoTeam { get; init; }

    /// <summary>Where the player is when the match is over.</summary>
    public required MatchExitHandler Exit { get; init; }

    /// <summary>The search has not begun yet: the player is still being logged in.</summary>
    public bool IsLoggingIn { get; private set; }

    /// <summary>Tells the player why if there is no match.</summary>
    /// <returns>Whether a match is being loaded.</returns>
    public async Task<bool> StartGame()
    {
        if (Matchmaker.IsRunning)
            return true;
        try
        {
            Friend? own = await Connect();
            PlayerIdentity identity = AutoTeam ? PlayerIdentity.CreateRandom(simulated: true) : await PlayerIdentity.LoadOwn();
            await Matchmaking.Search(new SearchGameOptions(GameModeResources.Load(GameMode))
            {
                Levels = Level == null ? [] : [Level],
                UserId = own?.Id ?? "",
                PlayerName = identity.NickName,
                SkipPlayerWait = true,
            });
            GameManager.LoadMatch(identity, Exit);
            return true;
        }
        catch (Exception e)
        {
            if (e is not OperationCanceledException)
                Log.Warning($"No match has begun: {e}");
            ServiceErrorPresenter.Show(e);
            return false;
        }
    }

    /// <summary>The services must know the player of the room as theirs, or nobody reads what they write.</summary>
    async Task<Friend?> Connect()
    {
        long start = World.Clock.GetTimestamp();
        IsLoggingIn = true;
        while (FoxieVorn.Instance is { IsConnected: false } && World.Clock.GetElapsedTime(start) < TimeToLogIn)
            await Task.Delay(TimeSpan.FromSeconds(0.05), World.Clock);
        IsLoggingIn = false;
        return FoxieVorn.Instance?.GetOwnPlayer();
    }
}
