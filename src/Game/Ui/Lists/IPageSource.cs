namespace Quorvane.Zandrove;

/// <summary>Gives a <see cref="PagingScrollView{TV, TM}"/> its items, page by page. Every call is answered once, on the main thread.</summary>
public interface IPageSource<TM>
{
    /// <param name="page">From 0.</param>
    /// <param name="pageSize">Only the last page holds fewer.</param>
    /// <param name="loaded">Takes the page.</param>
    /// <param name="failed">Takes what went wrong.</param>
    void LoadPage(int page, int pageSize, Action<TM[]> loaded, Action<Exception> failed);

    /// <summary>Reports how many items there are in all, for screens that show the number.</summary>
    void RequestCount(Action<int> counted, Action<Exception> failed);
}
