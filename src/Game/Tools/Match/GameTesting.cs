using Quorvane.Engine;
using Quorvane.RpcSupport;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Starts a match without the menus. When the match is over, its scene comes again. Only here the game signs in to the services SDK, too, so
/// that statistics and reports over that line can be tried: everything else goes over <see cref="FoxieVorn"/>.
/// </summary>
public sealed class GameTesting : Component
{
    static readonly Logger Log = Logger.Create(typeof(GameTesting));

    public required MatchmakingHelper Matchmaking { get; init; }

    public required string GameMode { get; init; }

    /// <summary>Null for any level of the mode.</summary>
    public LevelDefinition? Level { get; init; }

    /// <summary>A simulated player, who takes a side without being asked.</summary>
    public bool AutoTeam { get; init; }

    public bool ConnectsToServices { get; init; }

    /// <summary>Where the player is when the match is over.</summary>
    public required MatchExitHandler Exit { get; init; }

    /// <summary>Tells the player why if there is no match.</summary>
    /// <returns>Whether a match is being loaded.</returns>
    public async Task<bool> StartGame()
    {
        if (ConnectsToServices && FoxieVorn.Instance != null && !await Connect())
            return false;
        PlayerIdentity? guest = AutoTeam || FoxieVorn.Instance == null ? PlayerIdentity.CreateRandom(simulated: AutoTeam) : null;
        bool isFound = await MatchEntry.Find(Matchmaking, MatchEntry.QuickMatch(GameMode, Level) with { PlayerName = guest?.NickName ?? "" });
        if (isFound)
            GameManager.LoadMatch(guest ?? PlayerIdentity.FindOwn(), Exit);
        return isFound;
    }

    static async Task<bool> Connect()
    {
        try
        {
            await MatchEntry.WaitForLogIn(default);
            await VornSignIn.EnsureOnline();
            Log.Info("Signed in to the services SDK.");
            return true;
        }
        catch (Exception e)
        {
            Log.Error(e);
            if (e is RpcException)
                AnalyticsReporter.ReportSignInError(CredentialType.Token);
            else
                AnalyticsReporter.ReportServicesError(e.GetType().Name);
            ServiceErrorPresenter.Show(e);
            return false;
        }
    }
}
