using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>A list whose items come page by page: the first with <see cref="Reload"/>, the others as the player gets to the end.</summary>
public abstract class PagingScrollView<TV, TM> : ScrollView<TV, TM>
    where TV : Component
{
    static readonly Logger Log = Logger.Create(typeof(PagingScrollView<TV, TM>));

    int pageSize;
    int nextPage;
    int request;   // answers to older ones are late and count no more
    bool isLoading;
    bool hasFailed;
    bool isWired;

    /// <summary>Below the area's content; shown while a page is on its way.</summary>
    public SceneObject? ProgressIndicator { get; set; }

    /// <summary>Below the area's content; shown after a page that failed.</summary>
    public SceneObject? ErrorView { get; set; }

    public Button? RetryButton { get; set; }

    public IPageSource<TM>? PageSource { get; private set; }

    /// <summary>Switched off, no page is asked for, and <see cref="Reload"/> only empties the list.</summary>
    public bool PagingEnabled { get; set; } = true;

    /// <summary>True once the last page has come.</summary>
    public bool EndReached { get; private set; }

    public override void Initialize()
    {
        base.Initialize();
        if (isWired || RetryButton == null)
            return;
        isWired = true;
        RetryButton.Clicked += LoadNextPage;
    }

    /// <summary>Says where the items come from. Nothing is loaded yet.</summary>
    public virtual void SetPageSource(IPageSource<TM> source, int pageSize)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(pageSize);
        PageSource = source;
        this.pageSize = pageSize;
        Initialize();
    }

    /// <summary>Empties the list and begins with the first page.</summary>
    public virtual void Reload()
    {
        request++;
        nextPage = 0;
        isLoading = hasFailed = EndReached = false;
        SetFooter(null);
        SetItems([]);
        LoadNextPage();
    }

    /// <summary>Asks for the next page as the end comes near, and also when the last one didn't even fill the window.</summary>
    public override void LateUpdate(float seconds)
    {
        base.LateUpdate(seconds);
        if (nextPage > 0 && !hasFailed && IsEndBound)
            LoadNextPage();
    }

    void LoadNextPage()
    {
        if (!PagingEnabled || EndReached || isLoading)
            return;
        IPageSource<TM> source = PageSource ?? throw new InvalidOperationException($"{this} has no source of pages yet.");
        isLoading = true;
        hasFailed = false;
        int number = ++request;
        SetFooter(ProgressIndicator);
        try
        {
            source.LoadPage(nextPage, pageSize, page => Answer(number, () => OnPageLoaded(page)), e => Answer(number, () => OnPageFailed(e)));
        }
        catch (Exception e)
        {
            Answer(number, () => OnPageFailed(e));
        }
    }

    void Answer(int number, Action take)
    {
        if (number != request || !isLoading || !this.Exists())
            return;
        isLoading = false;
        take();
    }

    void OnPageLoaded(TM[] page)
    {
        SetFooter(null);
        TakePage(page, Math.Min(nextPage * pageSize, Items.Count));
        if (page.Length == pageSize)
            nextPage++;
        else
            EndReached = true;
    }

    /// <summary>Puts a page into the list. What stood at its place before is the same page, loaded earlier.</summary>
    protected virtual void TakePage(TM[] page, int start) => ReplaceTail(page, start, pageSize);

    void OnPageFailed(Exception e)
    {
        hasFailed = true;
        if (e is OperationCanceledException)
        {
            // The screen gave up on it, mostly because it was closed; it reloads when it is shown again.
            SetFooter(null);
            return;
        }

        Log.Warning($"Page {nextPage} could not be loaded: {e.Message}");
        SetFooter(ErrorView);
    }
}
