namespace Quorvane.Zandrove;

/// <summary>A row of dots, one for each page.</summary>
public sealed class PaginationLayout : View
{
    ViewPool<PaginationElement>? dots;

    public PaginationElement? Prefab { get; set; }

    /// <summary>Pages beyond have no dot.</summary>
    public int MaxPageCount { get; set; } = 30;

    /// <summary>Called with the page, from 0, whose dot was clicked.</summary>
    public Action<int>? PageSelected { get; set; }

    public void SetPages(int pageCount, int currentPage)
    {
        PaginationElement[] shown = (dots ??= MakeDots()).Take(Math.Min(pageCount, MaxPageCount));
        for (int i = 0; i < shown.Length; i++)
            shown[i].Selected = i == currentPage;
    }

    ViewPool<PaginationElement> MakeDots()
    {
        var pool = new ViewPool<PaginationElement>(Prefab!, MaxPageCount);
        PaginationElement[] all = pool.Take(MaxPageCount);
        for (int i = 0; i < all.Length; i++)
        {
            int page = i;
            all[i].Clicked = () => PageSelected?.Invoke(page);
        }

        return pool;
    }
}
