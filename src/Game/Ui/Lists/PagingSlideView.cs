using Quorvane.Engine;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove;

/// <summary>A <see cref="SlideView{TV, TM}"/> whose items are loaded: all at once, or a page when the player first gets there.</summary>
public abstract class PagingSlideView<TV, TM> : SlideView<TV, TM>
    where TV : View
    where TM : class
{
    static readonly Logger Log = Logger.Create(typeof(PagingSlideView<TV, TM>));

    IItemSource<TM>? itemSource;
    IPagedItemSource<TM>? pageSource;
    int totalCount;
    int request;   // answers to older ones are late and count no more
    bool isLoading;
    bool isWired;

    /// <summary>Takes the grid's place while a load runs.</summary>
    public SceneObject? ProgressIndicator { get; set; }

    /// <summary>Takes the grid's place after a load that failed.</summary>
    public SceneObject? ErrorView { get; set; }

    public Button? RetryButton { get; set; }

    protected override bool HasNextPage =>
        !isLoading && (pageSource == null ? base.HasNextPage : PageSize * (Page + 1) < totalCount);

    protected override bool HasPreviousPage => !isLoading && base.HasPreviousPage;

    public override void Initialize()
    {
        base.Initialize();
        if (isWired)
            return;
        isWired = true;
        RetryButton!.Clicked += Reload;
    }

    public void SetItemSource(IItemSource<TM> source)
    {
        (itemSource, pageSource) = (source, null);
        Initialize();
    }

    public void SetPageSource(IPagedItemSource<TM> source)
    {
        (itemSource, pageSource) = (null, source);
        Initialize();
    }

    /// <summary>Drops everything and loads from the beginning, also while a load runs.</summary>
    public void Reload()
    {
        totalCount = 0;
        isLoading = false;
        SetItems([]);
        Load().Forget();
    }

    protected override void NextPage()
    {
        if (pageSource == null || PageSize * (Page + 1) < ItemCount || !HasNextPage)
        {
            base.NextPage();
            return;
        }

        Page++;
        Load().Forget();
        UpdateCounter();
    }

    /// <summary>The dots only tell where one is: most pages behind them are not loaded yet.</summary>
    protected override void ShowPage(int page)
    {
    }

    /// <summary>Pages of another size begin elsewhere.</summary>
    protected override void OnPageSizeChanged(int firstItem)
    {
        if (pageSource == null)
            base.OnPageSizeChanged(firstItem);
        else
            Reload();
    }

    protected override void UpdateCounter() => ShowCounter(pageSource == null ? ItemCount : totalCount);

    protected override void Refresh()
    {
        ShowOnly(LayoutGroup!.Owner);
        base.Refresh();
    }

    async Task Load()
    {
        int number = ++request;
        isLoading = true;
        UpdateButtons();
        ShowOnly(ProgressIndicator);
        try
        {
            TM[] loaded = pageSource == null ? await LoadAll() : await LoadPage(pageSource, number);
            if (number != request || !this.Exists())
                return;
            isLoading = false;
            AppendItems(loaded);
            Refresh();
        }
        catch (Exception e) when (number == request && this.Exists())
        {
            isLoading = false;
            if (e is OperationCanceledException)
            {
                Refresh();
                return;
            }

            if (e is FoxieException)
                Log.Warning($"Page {Page} could not be loaded: {e.Message}");
            else
                Log.Error(e);
            ShowOnly(ErrorView);
        }
    }

    Task<TM[]> LoadAll() =>
        itemSource?.LoadAll() ?? throw new InvalidOperationException($"{this} has no source of items yet.");

    async Task<TM[]> LoadPage(IPagedItemSource<TM> source, int number)
    {
        if (totalCount == 0)
        {
            int count = await source.LoadCount();
            if (number != request)
                return [];
            totalCount = count;
        }

        return await source.LoadPage(Page, PageSize);
    }

    void ShowOnly(SceneObject? shown)
    {
        foreach (SceneObject? item in (ReadOnlySpan<SceneObject?>)[ProgressIndicator, ErrorView, LayoutGroup!.Owner])
        {
            if (item.Exists())
                item.Active = item == shown;
        }

        EmptyView?.Hide();
    }
}
