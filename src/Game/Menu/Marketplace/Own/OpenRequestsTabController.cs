/*
 * Shows the player's open sales or purchases in a grid. Reload, which runs when the kind changes,
 * loads them with a progress display; events of the services only set a flag, which the next
 * Update turns into a quiet load. Both ways end in Load, whose running number decides whether an
 * answer may still fill the grid. The events are heard only between OnShow and OnHide.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>What the player offers and asks for.</summary>
public sealed class OpenRequestsTabController : RequestsTabController<OpenRequestsTabController>
{
    static readonly Logger Log = Logger.Create(typeof(OpenRequestsTabController));

    readonly OpenRequestsSlideView grid = new();
    bool isStale;
    int load;   // answers to older ones are late and count no more

    public static OpenRequestsTabController Add(SceneObject parent, SceneObject bar)
    {
        OpenRequestsTabController screen = Add(parent, bar, new OpenRequestsTabController());
        screen.grid.Menu = screen.Owner.AddPopupMenu("Actions", new MarketplaceActionPopupMenu(), 216);
        screen.Owner.AddMarketGrid("List", screen.grid, OpenRequestItemView.Add);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        grid.Initialize();
    }

    /// <summary>Several changes come at once, and are loaded once. The player didn't ask for that, so nothing keeps them from acting.</summary>
    public override void Update(float seconds)
    {
        if (!isStale)
            return;
        // Lowered before the load starts, so that a change which arrives during the load raises it
        // again and leads to another one.
        isStale = false;
        LoadQuietly().Forget();
    }

    protected override void Reload()
    {
        grid.EmptyText = Kind == MarketplaceRequestKind.Sale ? LocalizedTerms.Marketplace.NothingOffered : LocalizedTerms.Marketplace.NothingWanted;
        UiTaskRunner.RunWithProgress(Load());
    }

    protected override void OnShow()
    {
        base.OnShow();
        if (FoxieVorn.Instance is not { } services)
            return;
        services.OwnRequestOpened.Add(NoteOpened);
        services.TransactionFinished.Add(NoteClosed);
        services.LoggedIn.Add(NoteChange);
    }

    protected override void OnHide()
    {
        if (FoxieVorn.Instance is { } services)
        {
            services.OwnRequestOpened.Remove(NoteOpened);
            services.TransactionFinished.Remove(NoteClosed);
            services.LoggedIn.Remove(NoteChange);
        }

        // Makes an answer that is still under way count as late; otherwise it would fill the grid
        // again after it was cleared here.
        load++;
        base.OnHide();
        if (grid.Exists())
            grid.Clear();
    }

    async Task Load()
    {
        // If sales are asked for as number 1 and the player switches to purchases, these become
        // number 2. The answer to 1 is then dropped, whether it comes before or after the other,
        // since 1 is no longer the value of the field.
        int number = ++load;
        OpenMarketplaceRequest[] requests = await (FoxieVorn.Instance ?? throw new FoxieException("There are no services here.")).GetOwnRequests(Kind);
        if (number == load && this.Exists())
            grid.ReplaceItems(requests);
    }

    async Task LoadQuietly()
    {
        // Load touches the grid only once it has an answer, so after a failure the former requests
        // stay visible and a warning in the log is enough.
        try
        {
            await Load();
        }
        catch (FoxieException failure)
        {
            Log.Warning($"The player's requests are as they were before: {failure.Message}");
        }
    }

    void NoteOpened(OpenMarketplaceRequest request) => isStale = true;

    void NoteClosed(ClosedMarketplaceRequest request) => isStale = true;

    void NoteChange() => isStale = true;
}
