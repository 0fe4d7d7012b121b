using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>
/// How screens start a search: it asks for a region if there are several and the player has none, waits until they are logged in, and knows how
/// the search goes, for all who show it. A search ends with the scene of its helper.
/// </summary>
public sealed class MatchmakingHelper : Component
{
    /// <summary>From the beginning of a search until it has failed, also while the player still chooses a region.</summary>
    CancellationTokenSource? current;

    public required RegionSelectDialog RegionSelectDialog { get; init; }

    /// <summary>Appears while a search runs, if there is one.</summary>
    public SearchGameView? SearchGameView { get; set; }

    /// <summary>For players who have not chosen one. Without it they are asked.</summary>
    public Region? FirstRegion { get; init; }

    /// <summary>A search starts, runs, or has found a match: another one has to wait.</summary>
    public bool IsBusy => current != null || SearchingSince != null || Matchmaker.IsRunning;

    /// <summary>
    /// On the world's <see cref="WorldClock.RealSeconds"/>; null at rest, and while the player chooses a region. After a success it stays,
    /// since the caller goes on into the match.
    /// </summary>
    public double? SearchingSince { get; private set; }

    /// <summary>The search has not begun yet: the player is still being logged in.</summary>
    public bool IsLoggingIn { get; private set; }

    /// <summary>Where it searches; null at rest.</summary>
    public Region? Region { get; private set; }

    /// <summary>Null until the region has answered, as for <see cref="Ping"/>.</summary>
    public int? OnlinePlayers { get; private set; }

    /// <summary>Milliseconds to the region and back.</summary>
    public int? Ping { get; private set; }

    public override void OnCreated() => RegionSelectDialog.SaveSelection = true;

    public override void OnDestroyed() => current?.Cancel();

    /// <summary>
    /// On success the view stays, since the caller goes on into the match. Cancelling, here or by the source, ends it with an
    /// <see cref="OperationCanceledException"/>.
    /// </summary>
    public Task<MatchmakingResult> Search(SearchGameOptions filter, CancellationTokenSource? cancellationTokenSource = null)
    {
        ArgumentNullException.ThrowIfNull(filter);
        MatchFiles.ReadPreviewsAhead(filter.Levels, filter.GameMode);
        MatchFiles.ReadAhead(filter.Levels.Count == 1 ? filter.Levels : []);
        return Run((region, own, progress, cancellation) => Matchmaker.Search(region, Introduce(filter, own), progress, cancellation), cancellationTokenSource);
    }

    /// <summary>As <see cref="Search"/>, for a room of the player's own.</summary>
    public async Task<MatchmakingResult> Create(CreateGameOptions options, CancellationTokenSource? cancellationTokenSource = null)
    {
        ArgumentNullException.ThrowIfNull(options);
        try
        {
            return await Run((region, own, progress, cancellation) => Matchmaker.Create(region, Introduce(options, own), progress, cancellation), cancellationTokenSource);
        }
        catch (Exception e)
        {
            AnalyticsReporter.ReportRoomError(e);
            throw;
        }
    }

    /// <summary>Ends the search that runs, if there is one.</summary>
    public void Cancel() => current?.Cancel();

    /// <summary>Back to rest, for a caller who doesn't go on into the match that was found.</summary>
    public void Finish()
    {
        (SearchingSince, Region, OnlinePlayers, Ping) = (null, null, null, null);
        IsLoggingIn = false;
        if (!SearchGameView.Exists())
            return;
        SearchGameView.CancelAction = null;
        SearchGameView.Hide();
    }

    async Task<MatchmakingResult> Run(
        Func<string, Friend?, MatchmakingProgressHandler, CancellationToken, Task<MatchmakingResult>> start, CancellationTokenSource? source)
    {
        // Before anything is shown: the view belongs to the first search.
        if (IsBusy)
            throw new InvalidOperationException("A search for a match is running already.");
        CancellationTokenSource search = current = source ?? new CancellationTokenSource();
        try
        {
            Region region = await GetRegion();
            search.Token.ThrowIfCancellationRequested();
            BeginShowing(region);
            IsLoggingIn = true;
            Friend? own = await MatchEntry.WaitForLogIn(search.Token);
            IsLoggingIn = false;
            return await start(region.Code, own, ShowProgress, search.Token);
        }
        catch
        {
            Finish();
            throw;
        }
        finally
        {
            current = null;
        }
    }

    /// <summary>Whoever asks for a match is the player who is logged in, unless they say who else.</summary>
    static T Introduce<T>(T request, Friend? own)
        where T : GameSearchRequest
    {
        GameSearchRequest asked = request;
        return own == null || asked.UserId.Length > 0 ? request : (T)(asked with { UserId = own.Id, PlayerName = own.Name });
    }

    async Task<Region> GetRegion()
    {
        if ((RegionCatalog.GetSelectedRegion() ?? FirstRegion ?? RegionCatalog.GetOnlyRegion()) is { } region)
            return region;
        await CoroutineAwaiter.AwaitRoutine(RegionSelectDialog.SelectRegion());
        return RegionSelectDialog.SelectedRegion ?? throw new OperationCanceledException("No region was chosen.");
    }

    void BeginShowing(Region region)
    {
        Region = region;
        SearchingSince = World.Clock.RealSeconds;
        if (!SearchGameView.Exists())
            return;
        SearchGameView.CancelAction = Cancel;
        SearchGameView.Show();
    }

    void ShowProgress(Region server, int onlinePlayers, int ping)
    {
        (OnlinePlayers, Ping) = (onlinePlayers * 2, ping);
        if (!SearchGameView.Exists())
            return;
        SearchGameView.SetOnlinePlayers(onlinePlayers * 2);
        SearchGameView.SetPing(ping);
        SearchGameView.SetRegionText(RegionCatalog.GetDisplayName(server));
    }
}
