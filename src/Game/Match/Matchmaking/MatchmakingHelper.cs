using Quorvane.Engine;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>How screens start a search: it asks for a region if the player has none, and shows how the search goes.</summary>
public sealed class MatchmakingHelper : Component
{
    bool isStarting;

    public required RegionSelectDialog RegionSelectDialog { get; init; }

    public required SearchGameView SearchGameView { get; init; }

    /// <summary>For players who have not chosen one. Without it they are asked.</summary>
    public Region? FirstRegion { get; init; }

    public override void OnCreated() => RegionSelectDialog.SaveSelection = true;

    /// <summary>
    /// On success the view stays, since the caller goes on into the match. Cancelling, here or by the source, ends it with an
    /// <see cref="OperationCanceledException"/>.
    /// </summary>
    public Task<MatchmakingResult> Search(SearchGameOptions filter, CancellationTokenSource? cancellationTokenSource = null)
    {
        ArgumentNullException.ThrowIfNull(filter);
        MatchFiles.ReadAhead(filter.Levels.Count == 1 ? filter.Levels : []);
        return Run((region, progress, cancellation) => Matchmaker.Search(region, filter, progress, cancellation), cancellationTokenSource);
    }

    /// <summary>As <see cref="Search"/>, for a room of the player's own.</summary>
    public async Task<MatchmakingResult> Create(CreateGameOptions options, CancellationTokenSource? cancellationTokenSource = null)
    {
        ArgumentNullException.ThrowIfNull(options);
        try
        {
            return await Run((region, progress, cancellation) => Matchmaker.Create(region, options, progress, cancellation), cancellationTokenSource);
        }
        catch (Exception e)
        {
            AnalyticsReporter.ReportRoomError(e);
            throw;
        }
    }

    async Task<MatchmakingResult> Run(
        Func<string, MatchmakingProgressHandler, CancellationToken, Task<MatchmakingResult>> start, CancellationTokenSource? source)
    {
        // Before anything is shown: the view belongs to the first search.
        if (isStarting || Matchmaker.IsRunning)
            throw new InvalidOperationException("A search for a match is running already.");
        isStarting = true;
        try
        {
            Region region = await GetRegion();
            source ??= new CancellationTokenSource();
            SearchGameView.CancelAction = source.Cancel;
            SearchGameView.Show();
            return await start(region.Code, ShowProgress, source.Token);
        }
        catch
        {
            if (SearchGameView.Exists())
            {
                SearchGameView.CancelAction = null;
                SearchGameView.Hide();
            }

            throw;
        }
        finally
        {
            isStarting = false;
        }
    }

    async Task<Region> GetRegion()
    {
        if ((RegionCatalog.GetSelectedRegion() ?? FirstRegion) is { } selected)
            return selected;
        await CoroutineAwaiter.AwaitRoutine(RegionSelectDialog.SelectRegion());
        return RegionSelectDialog.SelectedRegion ?? throw new OperationCanceledException("No region was chosen.");
    }

    void ShowProgress(Region server, int onlinePlayers, int ping)
    {
        SearchGameView.SetOnlinePlayers(onlinePlayers * 2);
        SearchGameView.SetPing(ping);
        SearchGameView.SetRegionText(RegionCatalog.GetDisplayName(server));
    }
}
