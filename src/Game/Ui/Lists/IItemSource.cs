namespace Quorvane.Zandrove;

/// <summary>Gives a <see cref="PagingSlideView{TV, TM}"/> all of its items at once.</summary>
public interface IItemSource<TM>
{
    Task<TM[]> LoadAll();
}

/// <summary>Gives a <see cref="PagingSlideView{TV, TM}"/> its items page by page.</summary>
public interface IPagedItemSource<TM>
{
    /// <summary>How many items there are in all.</summary>
    Task<int> LoadCount();

    /// <param name="page">From 0.</param>
    /// <param name="pageSize">Only the last page holds fewer.</param>
    Task<TM[]> LoadPage(int page, int pageSize);
}
