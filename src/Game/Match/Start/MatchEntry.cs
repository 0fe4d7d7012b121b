using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Match;

/// <summary>The way into a match and back out of it, for whoever asks: the menu, a program that begins with a match, a test scene.</summary>
public static class MatchEntry
{
    static readonly Logger Log = Logger.Create(typeof(MatchEntry));

    /// <summary>Who starts the program is logged in within a moment. Without services the match doesn't wait for them.</summary>
    static readonly TimeSpan TimeToLogIn = TimeSpan.FromSeconds(10);

    /// <summary>What everybody asks for who wants to play at once: who asks for something else doesn't find their rooms.</summary>
    /// <param name="level">Null for any level of the mode.</param>
    public static SearchGameOptions QuickMatch(string mode, LevelDefinition? level = null) => new(GameModeResources.Load(mode))
    {
        Levels = level == null ? [] : [level],
        SkipPlayerWait = true,
        SandboxFilter = Matchmaker.ToSandboxFilter(0),
    };

    /// <summary>Finds a match, and tells the player why if there is none. While a search runs already, another press does nothing.</summary>
    /// <returns>Whether this client is in a room now, whose match can be loaded.</returns>
    public static async Task<bool> Find(MatchmakingHelper matchmaking, SearchGameOptions wish)
    {
        ArgumentNullException.ThrowIfNull(matchmaking);
        if (matchmaking.IsBusy)
            return false;
        try
        {
            await matchmaking.Search(wish);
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

    /// <summary>The services must know the player of a room as theirs, or nobody reads what they write.</summary>
    /// <returns>Null without services.</returns>
    public static async Task<Friend?> WaitForLogIn(CancellationToken cancellation)
    {
        WorldClock clock = World.Current.Clock;
        long start = clock.GetTimestamp();
        while (FoxieVorn.Instance is { IsConnected: false, IsSignedOut: false } && clock.GetElapsedTime(start) < TimeToLogIn)
            await Task.Delay(TimeSpan.FromSeconds(0.05), clock, cancellation);
        return FoxieVorn.Instance?.GetOwnPlayer();
    }

    /// <summary>The exit handler for a match that leads back to this scene, which tells the rest with <see cref="MatchExit.Take"/>.</summary>
    public static MatchExitHandler BackTo(string scene) => (finished, error, isLost) =>
    {
        new MatchExit(finished, error, isLost).Note();
        World.Current.Scenes.Load(SceneAfterMatch(scene));
    };

    /// <summary>Somebody may have signed in as this player elsewhere meanwhile.</summary>
    public static string SceneAfterMatch(string scene) =>
        FoxieVorn.Instance is { IsSignedOut: true, SignInScene: { } signIn } ? signIn : scene;
}
