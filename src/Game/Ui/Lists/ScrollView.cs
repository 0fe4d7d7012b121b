using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// A list of any length that scrolls with as many rows as fit into its window: a row that leaves at one end comes back at
/// the other with another item. A subclass says how a row shows an item and what a click on it does. It stands on the
/// object of a <see cref="ScrollArea"/>; <see cref="Kit.Parts.AddList"/> makes the whole.
/// </summary>
/// <typeparam name="TV">The component of a row.</typeparam>
/// <typeparam name="TM">The items.</typeparam>
public abstract partial class ScrollView<TV, TM> : View
    where TV : Component
{
    readonly List<TM> items = [];
    string? emptyText;
    bool initialized;

    /// <summary>A row below the area's content. It is copied and never shown itself; its height is that of every row.</summary>
    public TV? RowTemplate { get; set; }

    /// <summary>Shown while there are no items.</summary>
    public TextView? EmptyView { get; set; }

    /// <summary>Called with the item after its row was clicked.</summary>
    [NotCloned]
    public Action<TM>? ItemSelected { get; set; }

    /// <summary>Called with the item when another one is selected in its place.</summary>
    [NotCloned]
    public Action<TM>? ItemDeselected { get; set; }

    public IReadOnlyList<TM> Items => items;

    /// <summary>-1 for none.</summary>
    public int SelectedIndex { get; private set; } = -1;

    public string EmptyText
    {
        get => emptyText ?? LocalizedTerms.Common.EmptyList;
        set
        {
            emptyText = value;
            RefreshEmptyView();
        }
    }

    /// <summary>The selected item's row, or null while none is selected or it is out of sight.</summary>
    protected RowSlot<TV, TM>? SelectedSlot => SelectedIndex < 0 ? null : FindSlot(SelectedIndex);

    public override void OnCreated()
    {
        Initialize();
        Localization.LanguageChanged += ShowLanguage;
    }

    public override void OnDestroyed() => Localization.LanguageChanged -= ShowLanguage;

    /// <summary>Shows other items, from the top.</summary>
    public void SetItems(IEnumerable<TM> newItems)
    {
        Replace(newItems);
        ScrollToTop();
        Refresh();
    }

    /// <summary>Shows other items and stays where the list is, if there are enough.</summary>
    public void UpdateItems(IEnumerable<TM> newItems)
    {
        Replace(newItems);
        if (firstIndex >= items.Count)
            ScrollToTop();
        Refresh();
    }

    /// <summary>Adds items at the end; the selection stays.</summary>
    public void AppendItems(IEnumerable<TM> newItems)
    {
        items.AddRange(newItems);
        Refresh();
    }

    /// <summary>Removes up to a number of items from a place on and adds others at the end. A selection before that place stays.</summary>
    public void ReplaceTail(IEnumerable<TM> newItems, int start, int count)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(start, items.Count);
        if (SelectedIndex >= start)
            ClearSelection();
        items.RemoveRange(start, Math.Min(count, items.Count - start));
        items.AddRange(newItems);
        UnbindFrom(start);
        Refresh();
    }

    public virtual void InsertItem(TM item, int index)
    {
        ClearSelection();
        items.Insert(index, item);
        UnbindFrom(index);
        Refresh();
    }

    /// <summary>Shows an item again that has changed in itself.</summary>
    public void RefreshItem(TM item)
    {
        foreach (RowSlot<TV, TM> slot in slots)
        {
            if (slot.Index >= 0 && EqualityComparer<TM>.Default.Equals(slot.Data, item))
                BindRow(slot);
        }
    }

    /// <summary>Does what a click on the item's row does, if it has one now.</summary>
    public void SelectIndex(int index)
    {
        if (FindSlot(index) is { } slot)
            Select(slot, null);
    }

    /// <summary>The rows as they stand on the screen.</summary>
    public RowSlot<TV, TM>[] GetRows()
    {
        var rows = new RowSlot<TV, TM>[slots.Length];
        for (int i = 0; i < rows.Length; i++)
            rows[i] = slots[(firstIndex + i) % slots.Length];
        return rows;
    }

    /// <summary>Shows the slot's item in its row.</summary>
    protected abstract void BindRow(RowSlot<TV, TM> slot);

    /// <summary>The row was clicked, or selected by code and then without a pointer.</summary>
    protected abstract void OnRowClicked(RowSlot<TV, TM> slot, PointerData? pointer);

    /// <summary>Takes the selected look off the row.</summary>
    protected abstract void OnRowDeselected(RowSlot<TV, TM> slot);

    void Replace(IEnumerable<TM> newItems)
    {
        TM[] fresh = [.. newItems];   // they may come out of this very list
        ClearSelection();
        items.Clear();
        items.AddRange(fresh);
        UnbindFrom(0);
    }

    void ClearSelection()
    {
        if (SelectedSlot is { } selected)
        {
            OnRowDeselected(selected);
            selected.Selected = false;
        }

        SelectedIndex = -1;
    }

    void Select(RowSlot<TV, TM> slot, PointerData? pointer)
    {
        if (SelectedSlot is { } before)
        {
            OnRowDeselected(before);
            before.Selected = false;
            ItemDeselected?.Invoke(before.Data!);
        }

        slot.Selected = true;
        SelectedIndex = slot.Index;
        OnRowClicked(slot, pointer);
        ItemSelected?.Invoke(slot.Data!);
    }

    RowSlot<TV, TM>? FindSlot(int index) =>
        index >= 0 && slots.Length > 0 && slots[index % slots.Length] is { } slot && slot.Index == index ? slot : null;

    void RefreshEmptyView()
    {
        if (EmptyView == null || !initialized)
            return;
        bool isEmpty = items.Count == 0 && !Footer.Exists();
        if (isEmpty)
            EmptyView.SetText(EmptyText);
        EmptyView.SetVisible(isEmpty);
    }

    /// <summary>Rows may hold words.</summary>
    void ShowLanguage()
    {
        foreach (RowSlot<TV, TM> slot in slots)
        {
            if (slot.Index >= 0)
                BindRow(slot);
        }

        RefreshEmptyView();
    }
}
