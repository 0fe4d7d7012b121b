using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// A grid that shows one page of items at a time: as many as fit, also when the window changes. A subclass says how a cell
/// shows an item and what a click on it does. <see cref="Kit.Parts.AddSlides"/> makes the whole.
/// </summary>
/// <typeparam name="TV">The component of a cell.</typeparam>
/// <typeparam name="TM">The items.</typeparam>
public abstract class SlideView<TV, TM> : View
    where TV : View
    where TM : class
{
    readonly List<TM> items = [];
    readonly Dictionary<TV, SlideCellView> cells = [];
    ViewPool<TV>? pool;
    Vector2 shownSize;
    string? emptyText;

    public GridLayout? LayoutGroup { get; set; }

    /// <summary>A cell below the grid. It is copied and never shown itself.</summary>
    public TV? Prefab { get; set; }

    public Text? ItemsCounter { get; set; }

    public Button? NextButton { get; set; }

    public Button? PreviousButton { get; set; }

    public PaginationLayout? PaginationLayout { get; set; }

    /// <summary>Shown while there are no items.</summary>
    public TextView? EmptyView { get; set; }

    /// <summary>Called after the subclass has seen the click.</summary>
    [NotCloned]
    public Action<TV, TM, PointerData>? ItemClicked { get; set; }

    public string EmptyText
    {
        get => emptyText ?? LocalizedTerms.Common.EmptyList;
        set
        {
            emptyText = value;
            UpdateEmptyView();
        }
    }

    /// <summary>Cells of a page.</summary>
    public int PageSize { get; private set; }

    public int ItemCount => items.Count;

    /// <summary>The page that is shown, from 0.</summary>
    protected int Page { get; set; }

    protected virtual bool HasNextPage => PageSize * (Page + 1) < items.Count;

    protected virtual bool HasPreviousPage => Page > 0;

    public override void OnCreated() => Localization.LanguageChanged += ShowLanguage;

    public override void OnDestroyed() => Localization.LanguageChanged -= ShowLanguage;

    /// <summary>Makes the cells. To be called before anything else; a second call changes nothing.</summary>
    public virtual void Initialize()
    {
        if (pool != null)
            return;
        MakeCells();
        NextButton!.Clicked += NextPage;
        PreviousButton!.Clicked += PreviousPage;
        PaginationLayout!.PageSelected = ShowPage;
        Refresh();
    }

    public override void LateUpdate(float seconds)
    {
        if (pool == null || LayoutGroup!.Rectangle.Size == shownSize)
            return;
        int before = PageSize;
        MakeCells();
        if (PageSize != before)
            OnPageSizeChanged(Page * before);
    }

    /// <summary>Shows other items, from the first page.</summary>
    public virtual void SetItems(IEnumerable<TM> newItems)
    {
        TM[] fresh = [.. newItems];
        items.Clear();
        items.AddRange(fresh);
        Page = 0;
        Refresh();
    }

    /// <summary>Shows other items, and stays on the page if there still is one.</summary>
    public void ReplaceItems(IReadOnlyCollection<TM> newItems)
    {
        items.Clear();
        items.AddRange(newItems);
        Refresh();
    }

    public void Clear() => SetItems([]);

    /// <summary>Puts an item in the place of the first that matches, if there is one.</summary>
    public void ReplaceItem(TM item, Predicate<TM> match)
    {
        int index = items.FindIndex(match);
        if (index < 0)
            return;
        TM before = items[index];
        items[index] = item;
        foreach (var (view, cell) in cells)
        {
            if (!view.IsVisible || !ReferenceEquals(cell.Data, before))
                continue;
            cell.Data = item;
            RebindItem(view, item);
        }
    }

    /// <summary>The window has changed. The item that stood first stays on the page.</summary>
    protected virtual void OnPageSizeChanged(int firstItem)
    {
        Page = firstItem / PageSize;
        Refresh();
    }

    protected abstract void BindItem(TV view, TM item);

    protected abstract void OnItemClicked(TV view, TM item, PointerData pointer);

    /// <summary>Shows an item that took another's place.</summary>
    protected virtual void RebindItem(TV view, TM item) => BindItem(view, item);

    /// <summary>Adds items at the end and shows nothing yet.</summary>
    protected void AppendItems(IEnumerable<TM> newItems) => items.AddRange(newItems);

    protected virtual void NextPage()
    {
        if (!HasNextPage)
            throw new InvalidOperationException($"Page {Page} is the last one of {this}.");
        Page++;
        Refresh();
    }

    protected virtual void PreviousPage()
    {
        if (!HasPreviousPage)
            throw new InvalidOperationException($"{this} shows its first page.");
        Page--;
        Refresh();
    }

    /// <summary>A page past the end becomes the last one.</summary>
    protected virtual void ShowPage(int page)
    {
        Page = page;
        Refresh();
    }

    /// <summary>Shows the current page.</summary>
    protected virtual void Refresh()
    {
        Page = Math.Clamp(Page, 0, Math.Max(0, (items.Count - 1) / PageSize));
        UpdateCounter();
        pool!.Reset();
        for (int i = Page * PageSize; i < Math.Min(items.Count, (Page + 1) * PageSize); i++)
        {
            TV view = pool.Next();
            cells[view].Data = items[i];
            BindItem(view, items[i]);
        }

        pool.HideRest();
        UpdateButtons();
        UpdateEmptyView();
    }

    protected virtual void UpdateCounter() => ShowCounter(items.Count);

    protected void ShowCounter(int count)
    {
        PaginationLayout!.SetPages((count + PageSize - 1) / PageSize, Page);
        ItemsCounter!.Value = LocalizedTerms.Inventory.ItemCount.With(count);
    }

    protected void UpdateButtons()
    {
        NextButton!.Interactable = HasNextPage;
        PreviousButton!.Interactable = HasPreviousPage;
    }

    protected void UpdateEmptyView()
    {
        if (EmptyView == null)
            return;
        if (items.Count == 0)
            EmptyView.SetText(EmptyText);
        EmptyView.SetVisible(items.Count == 0);
    }

    /// <summary>At least one. What is left over goes above and below, in equal parts.</summary>
    protected virtual int CountRowsThatFit()
    {
        GridLayout grid = LayoutGroup!;
        float step = grid.CellSize.Y + grid.Spacing.Y;
        float room = grid.Rectangle.Height + grid.Spacing.Y;
        int rows = Math.Max(1, CountThatFit(room, step));
        grid.Padding = grid.Padding with { Top = MathF.Max(0, MathF.Floor((room - (rows * step)) / 2)) };
        return rows;
    }

    /// <summary>Full rows stand in the middle, and a row with fewer items begins where they do.</summary>
    int CountColumnsThatFit()
    {
        GridLayout grid = LayoutGroup!;
        float step = grid.CellSize.X + grid.Spacing.X;
        float room = grid.Rectangle.Width + grid.Spacing.X;
        int columns = grid.Columns > 0 ? grid.Columns : Math.Max(1, CountThatFit(room, step));
        grid.Padding = grid.Padding with { Left = MathF.Max(0, MathF.Floor((room - (columns * step)) / 2)) };
        return columns;
    }

    /// <summary>Sizes of canvases are rounded: what fits exactly must fit on every screen.</summary>
    static int CountThatFit(float room, float step)
    {
        const float rounding = 0.01f;
        return (int)((room / step) + rounding);
    }

    void MakeCells()
    {
        shownSize = LayoutGroup!.Rectangle.Size;
        PageSize = CountRowsThatFit() * CountColumnsThatFit();
        if (pool?.Capacity == PageSize)
            return;
        foreach (TV old in cells.Keys)
            World.Destroy(old.Owner);
        cells.Clear();
        pool = new ViewPool<TV>(Prefab!, PageSize);
        foreach (TV view in pool.Take(PageSize))
        {
            SlideCellView cell = view.Owner.Add(new SlideCellView());
            cell.Clicked = (pointer, data) => Click(view, (TM)data!, pointer);
            cells.Add(view, cell);
        }

        pool.HideAll();
    }

    void Click(TV view, TM item, PointerData pointer)
    {
        OnItemClicked(view, item, pointer);
        ItemClicked?.Invoke(view, item, pointer);
    }

    void ShowLanguage()
    {
        if (pool == null)
            return;
        UpdateCounter();
        UpdateEmptyView();
        foreach (var (view, cell) in cells)
        {
            if (view.IsVisible)
                BindItem(view, (TM)cell.Data!);
        }
    }
}
